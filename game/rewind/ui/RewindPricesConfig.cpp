/*
 * Turns a count of paid rewinds into a price. PriceOf picks a row by the missions won, and the row
 * picks a tier by useCount; it turns away an empty table or row first, because the row's own
 * methods need at least one tier.
 */
#include "game/rewind/ui/RewindPricesConfig.h"

namespace Lotmark {

DESCRIBE(RewindPrice) {
    c.FIELD(currency).FIELD(amount);
}

DESCRIBE(RewindPrices) {
    c.FIELD(price).FIELD(increment);
}

DESCRIBE(RewindPricesConfig) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(key).FIELD(prices);
    c.FIELD(videoAsPrice).FIELD(timeGainAfterVideoRewind).FIELD(videoKey);
    c.FIELD(RewindPriceCurrency_1).FIELD(RewindPriceCurrency_2);
    c.FIELD(RewindPriceCurrency_3).FIELD(RewindPriceCurrency_4);
    c.FIELD(RewindPriceAmount_1).FIELD(RewindPriceAmount_2);
    c.FIELD(RewindPriceAmount_3).FIELD(RewindPriceAmount_4).FIELD(RewindPriceIncrease);
}

int RewindPrices::GetPrice(int useCount) const {
    // With amounts 10 and 20 and an increment of 5, counts 0 and 1 cost 10 and 20; count 3 stays
    // on tier 1 and costs 20 + 5 * 2 = 30.
    int tier = std::min(useCount, int(price.size()) - 1);
    return price.at(std::size_t(tier)).amount + increment * (useCount - tier);
}

const std::string& RewindPrices::GetCurrency(int useCount) const {
    return price.at(std::size_t(std::min(useCount, int(price.size()) - 1))).currency;
}

std::optional<RewindPrice> RewindPricesConfig::PriceOf(int completedMissions, int useCount) const {
    if (prices.empty()) return std::nullopt;
    const RewindPrices& row = prices[std::min(std::size_t(completedMissions), prices.size() - 1)];
    if (row.price.empty()) return std::nullopt;
    return RewindPrice{row.GetCurrency(useCount), row.GetPrice(useCount)};
}

} // namespace Lotmark
