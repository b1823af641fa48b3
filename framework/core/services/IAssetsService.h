#pragma once

#include "framework/core/services/ICoreService.h"

namespace Nembrio::Assets {

// Files that are loaded on demand: `Core::Assets()`. No class of the program is one; the configuration may
// name one.
class IAssetsService : public virtual ICoreService {};

} // namespace Nembrio::Assets
