#pragma once

#include "engine/base/JsonValue.h"

// The levels that an "UpgradeTable" describes for the cars of these profiles: "UpgradesConfig" with their
// costs, "VehicleUpgradesConfig" with their sets of parts, and those parts in "VehiclePartsConfig". Throws
// for a car without a profile and for a level without parts.
engine::JsonValue UpgradeLevels(const engine::JsonValue& table, const engine::JsonValue& profiles);
