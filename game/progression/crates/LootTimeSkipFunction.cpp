/*
 * Turns a wait in minutes into a price by choosing the two points around it and reading the value
 * off the line through them.
 */
#include "game/progression/crates/LootTimeSkipFunction.h"

#include "engine/base/Number.h"
#include "engine/reflect/Describe.h"

#include <cmath>

namespace Lotmark {

using namespace engine;

DESCRIBE(LootTimeSkip) {
    c.FIELD(time).FIELD(priceCurrency).FIELD(priceAmount);
}
DESCRIBE(LootTimeSkipFunction) {
    c.FIELD(functionPoints);
}

// The slope keeps three decimals and the intercept four.
LootTimeSkipFunction::Line LootTimeSkipFunction::FunctionFromTwoPoints(const LootTimeSkip& first,
                                                                       const LootTimeSkip& second) {
    float span = second.time - first.time;
    float exact = span != 0 ? float(second.priceAmount - first.priceAmount) / span : 0;
    // From 5 at 10 minutes to 15 at 40 the slope is 0.3333, cut to 0.333, and the intercept is 5 -
    // 3.33 = 1.67.
    float slope = float(std::trunc(RoundToEven(exact * 10000.0) / 10)) / 1000;
    return {slope, float(RoundToEven(float(first.priceAmount) - first.time * slope, 4))};
}

std::optional<int> LootTimeSkipFunction::CalculateCost(int minutes) const {
    if (functionPoints.size() < 2) return std::nullopt;
    std::size_t upper = 1;
    while (upper + 1 < functionPoints.size() && functionPoints[upper].time < float(minutes)) ++upper;
    // Past the last point, the last pair is used.
    Line line = FunctionFromTwoPoints(functionPoints[upper - 1], functionPoints[upper]);
    return std::max(ToInt(std::trunc(std::ceil(line.slope * float(minutes)) + line.intercept)), 1);
}

} // namespace Lotmark
