#pragma once

#include "engine/base/JsonValue.h"

// Makes of the "CustomizationTable" the three lists that must name the same parts in the same order:
// "CompatibilePartsConfigKey", "CustomizeConfig" and the `availableParts` of each vehicle.
engine::JsonValue WithCustomization(engine::JsonValue config);
