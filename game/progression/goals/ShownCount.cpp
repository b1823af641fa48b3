/*
 * Converts a goal's progress into the numbers and unit that the player reads.
 */
#include "game/progression/goals/ShownCount.h"

#include "framework/core/Core.h"
#include "framework/core/services/ILocalizationService.h"
#include "game/world/roads/SpeedUnitSettings.h"

#include <cmath>

namespace Lotmark {

ShownCount ShownCount::Of(float done, float all, bool isDistance) {
    if (!isDistance) return {done, all};
    if (TrafficSystem::SpeedUnitSettings::IsMphUnit()->Value()) return CalculateMiles(done, all);
    return {done, all, Core::Localization()->GetString("DistanceKilometers")};
}

ShownCount ShownCount::CalculateMiles(float kmDone, float kmAll) {
    constexpr float milesPerKm = 0.62f;
    float milesAll = std::nearbyint(kmAll * milesPerKm * 2) / 2;
    return {kmAll > 0 ? kmDone / kmAll * milesAll : 0, milesAll,
            Core::Localization()->GetString("DistanceMiles")};
}

} // namespace Lotmark
