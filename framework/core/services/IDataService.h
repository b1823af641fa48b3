#pragma once

#include "framework/core/services/ICoreService.h"

namespace Nembrio::Data {

// The saved values of the game: `Core::Data()`.
class IDataService : public virtual ICoreService {};

} // namespace Nembrio::Data
