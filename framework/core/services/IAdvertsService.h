#pragma once

#include "framework/core/services/ICoreService.h"

namespace Nembrio::Advertisements {

// Adverts: `Core::Adverts()`.
class IAdvertsService : public virtual ICoreService {};

} // namespace Nembrio::Advertisements
