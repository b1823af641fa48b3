#pragma once

#include "framework/core/services/ICoreService.h"

namespace Nembrio::Store {

// Purchases: `Core::Store()`.
class IStoreService : public virtual ICoreService {};

} // namespace Nembrio::Store
