#pragma once

#include "framework/core/services/ICoreService.h"

namespace Nembrio::Native {

// A platform's own shop window. No platform that the game runs on has one.
class INativeStoreService : public virtual ICoreService {};

} // namespace Nembrio::Native
