#pragma once

#include <optional>
#include <string>
#include <vector>

namespace Lotmark {

// What it costs to skip so many minutes.
struct LootTimeSkip {
    float time = 0;
    std::string priceCurrency; // for the record; a skip is always paid in Diamonds
    int priceAmount = 0;
};

// The price of unlocking a crate at once: straight lines between points, of which the outer ones go on.
struct LootTimeSkipFunction {
    struct Line {
        float slope;
        float intercept;
    };

    std::vector<LootTimeSkip> functionPoints; // by rising time

    static Line FunctionFromTwoPoints(const LootTimeSkip& first, const LootTimeSkip& second);
    std::optional<int> CalculateCost(int minutes) const; // at least 1; none with fewer than two points
};

} // namespace Lotmark
