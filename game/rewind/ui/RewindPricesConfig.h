#pragma once

#include "framework/core/config/ConfigNode.h"

namespace Lotmark {

// What one rewind costs.
struct RewindPrice {
    std::string currency;
    int amount = 0;
};

// What the rewinds of a level cost, one after the other. `useCount` is the number of those that are paid.
struct RewindPrices {
    std::vector<RewindPrice> price; // at least one
    int increment = 0;              // for each beyond the last of them

    int GetPrice(int useCount) const;
    const std::string& GetCurrency(int useCount) const;
};

// The prices for one kind of mission.
class RewindPricesConfig final : public Nembrio::Config::ConfigNode {
    DESCRIBED(RewindPricesConfig)

public:
    std::string key;
    std::string Key() const override { return key; }

    std::vector<RewindPrices> prices; // by the number of career missions won; beyond them the last one holds
    bool videoAsPrice = false;        // where one is available
    float timeGainAfterVideoRewind = 0; // seconds that a video takes off the clock
    std::string videoKey;

    // The same as the columns of a sheet. The game does not read them.
    std::vector<std::string> RewindPriceCurrency_1, RewindPriceCurrency_2, RewindPriceCurrency_3,
        RewindPriceCurrency_4;
    std::vector<int> RewindPriceAmount_1, RewindPriceAmount_2, RewindPriceAmount_3, RewindPriceAmount_4;
    std::vector<int> RewindPriceIncrease;

    std::optional<RewindPrice> PriceOf(int completedMissions, int useCount) const; // none without a table
};

} // namespace Lotmark
