#pragma once

#include "framework/core/config/ConfigNode.h"
#include "game/store/offers/OfferedItem.h"

namespace Shop {

// One outcome of the draw for a free part.
struct FreePartsSettings {
    std::string rarity;
    float probability = 0; // 0 to 1
    int amount = 0;
};

// All that the shop may offer.
class StoreOffersConfigNode final : public Nembrio::Config::ConfigNode {
    DESCRIBED(StoreOffersConfigNode)

public:
    static constexpr const char* configKey = "lotmark_StoreOffers";
    std::string Key() const override { return configKey; }

    using Parts = std::vector<engine::Ref<OfferedPart>>;

    std::string defaultDiamondsImagePath;
    std::string defaultGoldImagePath;
    std::string defaultSocialPointsImagePath;
    std::string defaultCrateImagePath;
    std::string defaultPartImagePath;

    std::vector<engine::Ref<OfferedDiamonds>> DiamondsOffers;
    std::vector<engine::Ref<OfferedGold>> GoldOffers;
    std::vector<engine::Ref<OfferedCrate>> CratesOffers;
    std::vector<engine::Ref<OfferedSpecialItem>> SpecialOffers;
    std::vector<engine::Ref<OfferedItem>> FreeItemsOffers; // in the order of the free tab's tiles
    std::vector<FreePartsSettings> freePartsSettings;

    // A renewal draws two of each common list, and one of each other.
    Parts CommonPartsOffers, RarePartsOffers, LegendaryPartsOffers;
    Parts CommonSocialPartsOffers, RareSocialPartsOffers, LegendarySocialPartsOffers;
    std::vector<int> changeHours; // 0 to 23; parts and gifts renew at these, and with each new day

    // A configuration may set these; nothing depends on them.
    bool updateExistingOffers = true;
    std::string defaultGoldOfferName;
    std::string defaultDiamondsOfferName;

    void ResetAvailablePartsOffers(); // every part may be drawn again
    static void ResetAvailableParts(const Parts& parts);

    // Saved, and -1 at first. The renewal keeps dates of its own.
    static int LastChangeHour();
    static void SetLastChangeHour(int hour);
    static int LastChangeDay();
    static void SetLastChangeDay(int day);
};

// Offers as the columns of a spreadsheet. A configuration may hold them; the shop doesn't read them.
class StoreOffersDataConfigNode final : public Nembrio::Config::ConfigNode {
    DESCRIBED(StoreOffersDataConfigNode)

public:
    static constexpr const char* configKey = "lotmark_StoreOffersData";
    std::string Key() const override { return configKey; }

    std::vector<std::string> Name, ShopTabGold, ShopTabDiamonds, ShopTabCrates, ShopTabParts;
    std::vector<std::string> PriceCurrency, PriceAmount;
    std::vector<std::string> MarketingTextTopID, MarketingTextTopNumber, MarketingTextBottomID;
    std::vector<std::string> Item1Name, Item1Quantity, Item2Name, Item2Quantity, Item3Name, Item3Quantity;
    std::vector<std::string> Item1Limit, StoreID;
};

} // namespace Shop
