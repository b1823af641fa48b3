#pragma once

#include <string>

namespace Lotmark::Analytics {

// What events say of the kind and rarity of an item.
class ExponeaHelper {
public:
    static void ReadConfiguration(); // the reporter calls it when it starts

    // "vehicle", "crafting_part_" and the part's type, "currency", "currency_pack" or "unrecognized".
    static std::string GetStoreItemType(const std::string& itemId);
    static std::string GetStoreItemRarity(const std::string& itemId); // "no_rarity" for all but parts
};

} // namespace Lotmark::Analytics
