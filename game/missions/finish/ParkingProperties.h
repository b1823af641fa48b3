#pragma once

#include "framework/core/properties/SmartProperty.h"

// The state of parking, as temporary properties that bays, their subconditions and the HUD share.
namespace Lotmark::ParkingProperties {

constexpr float defaultRequiredPrecision = 0.7f;

engine::Ref<Nembrio::SmartProperty<float>> Precision(); // 0 to 1
engine::Ref<Nembrio::SmartProperty<float>> RequiredPrecision();
engine::Ref<Nembrio::SmartProperty<bool>> IsPreciseEnough(); // the indicator's colour
engine::Ref<Nembrio::SmartProperty<bool>> ShowIndicator();
engine::Ref<Nembrio::SmartProperty<bool>> IncludeAngle();
engine::Ref<Nembrio::SmartProperty<bool>> IsCorrectApproachAngle();
engine::Ref<Nembrio::SmartProperty<bool>> ParkingActive(); // the bay's stage has come

} // namespace Lotmark::ParkingProperties
