#pragma once

#include "engine/base/Culture.h"

namespace Nembrio::Localization {

// How the active language writes numbers: `Format(PlayersCulture(), "{0:N2} km", way)`. Without a language it
// is the machine's way.
engine::Culture PlayersCulture();

} // namespace Nembrio::Localization
