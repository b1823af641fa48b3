#pragma once

#include "framework/core/services/ICoreService.h"

namespace Nembrio {

// Another source of date and time; none unless the configuration names one.
class IDateTimeProviderService : public virtual ICoreService {};

} // namespace Nembrio
