#pragma once

#include "framework/core/startup/CoreServiceInitializer.h"

namespace Nembrio {

class PropertyTree;

// Finds the services of the program and puts each behind those it needs. None, after logging why, when a
// service lacks one that it requires or when services need each other.
std::optional<std::vector<CoreServiceInitializer>> PlanServices(PropertyTree& config);

} // namespace Nembrio
