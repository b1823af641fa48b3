/*
 * Hands out the parking state from the data service by string key, so that its users share values
 * without holding each other.
 */
#include "game/missions/finish/ParkingProperties.h"

#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"

namespace Lotmark::ParkingProperties {

using namespace engine;
using Nembrio::SmartProperty;

Ref<SmartProperty<float>> Precision() {
    return Core::Data()->GetTemporaryProperty<float>("parkingPrecision");
}

Ref<SmartProperty<float>> RequiredPrecision() {
    // PrecisionParking and PrecisionParkingController also write this default, which undoes a
    // requirement set earlier.
    return Core::Data()->GetTemporaryProperty<float>("requiredParkingPrecision", defaultRequiredPrecision);
}

Ref<SmartProperty<bool>> IsPreciseEnough() {
    // The key differs from the function's name, and whatever looks the property up by key needs
    // this string.
    return Core::Data()->GetTemporaryProperty<bool>("parkingIndicatorFillColor");
}

Ref<SmartProperty<bool>> ShowIndicator() {
    return Core::Data()->GetTemporaryProperty<bool>("showParkingIndicator");
}

// ApproachAngle sets this when it is created and clears it when destroyed; PrecisionParking reads
// it.
Ref<SmartProperty<bool>> IncludeAngle() {
    return Core::Data()->GetTemporaryProperty<bool>("includeAngleInCalculation");
}

Ref<SmartProperty<bool>> IsCorrectApproachAngle() {
    return Core::Data()->GetTemporaryProperty<bool>("isCorrectApproachAngle");
}

Ref<SmartProperty<bool>> ParkingActive() {
    return Core::Data()->GetTemporaryProperty<bool>("parkingActive");
}

} // namespace Lotmark::ParkingProperties
