#pragma once

#include "framework/core/services/ICoreService.h"

namespace Nembrio {

// Blocks the game while something outside it is pending: `Core::Activity()`.
class IActivityService : public virtual ICoreService {};

} // namespace Nembrio
