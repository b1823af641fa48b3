#pragma once

#include "game/common/analytics/EventData.h"

#include <array>

namespace Nembrio::Store {
class IStoreItem;
}

namespace Lotmark::Analytics {

// What the player last bought with each of the game's three currencies. It is never sent itself.
class LastPurchaseData {
public:
    static constexpr std::array<std::string_view, 3> currencies = {"Gold", "Diamonds", "SocialPoints"};

    [[nodiscard]] bool NoteSpend(std::string_view currencyID, int amount); // false for any other currency
    // The item counts as bought with each currency whose last spend is its price. No spend counts twice.
    void NoteItem(const std::string& itemID, const Nembrio::Store::IStoreItem& item);
    std::string GetLastItem(std::string_view currencyID) const; // empty for any other currency

    void UpdateDictionary(Parameters& mirror) const;
    void ClearToDefault() { *this = {}; }

private:
    struct Spend {
        std::string item = defaultString;
        int cost = defaultInt;
    };

    std::array<Spend, currencies.size()> last;
};

} // namespace Lotmark::Analytics
