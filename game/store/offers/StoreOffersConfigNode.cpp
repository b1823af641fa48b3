/*
 * Lists the fields that a configuration of offers can fill, clears the marks of drawn parts, and
 * keeps the hour and day of the last change. The marks live in the offers themselves, while hour
 * and day go through the data service, which is why their accessors need no node.
 */
#include "game/store/offers/StoreOffersConfigNode.h"

#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"

namespace Shop {

using namespace engine;

DESCRIBE(FreePartsSettings) {
    c.FIELD(rarity).FIELD(probability).FIELD(amount);
}

DESCRIBE(StoreOffersConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(updateExistingOffers);
    c.FIELD(defaultDiamondsImagePath).FIELD(defaultGoldImagePath).FIELD(defaultSocialPointsImagePath);
    c.FIELD(defaultCrateImagePath).FIELD(defaultPartImagePath);
    c.FIELD(defaultGoldOfferName).FIELD(defaultDiamondsOfferName);
    c.FIELD(DiamondsOffers).FIELD(GoldOffers).FIELD(CratesOffers);
    c.FIELD(CommonPartsOffers).FIELD(RarePartsOffers).FIELD(LegendaryPartsOffers);
    c.FIELD(CommonSocialPartsOffers).FIELD(RareSocialPartsOffers).FIELD(LegendarySocialPartsOffers);
    c.FIELD(SpecialOffers).FIELD(FreeItemsOffers).FIELD(freePartsSettings).FIELD(changeHours);
}

DESCRIBE(StoreOffersDataConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(Name);
    c.FIELD(ShopTabGold).FIELD(ShopTabDiamonds).FIELD(ShopTabCrates).FIELD(ShopTabParts);
    c.FIELD(PriceCurrency).FIELD(PriceAmount);
    c.FIELD(MarketingTextTopID).FIELD(MarketingTextTopNumber).FIELD(MarketingTextBottomID);
    c.FIELD(Item1Name).FIELD(Item1Quantity).FIELD(Item2Name).FIELD(Item2Quantity);
    c.FIELD(Item3Name).FIELD(Item3Quantity).FIELD(Item1Limit).FIELD(StoreID);
}

namespace {

// The text is the key of the saved value, so another one would start again from -1. That default
// can't be taken for an hour, since midnight is 0.
Ref<Nembrio::SmartProperty<int>> SavedChangeHour() {
    return Core::Data()->GetProperty<int>("LastChangeHour", -1);
}

Ref<Nembrio::SmartProperty<int>> SavedChangeDay() {
    return Core::Data()->GetProperty<int>("LastChangeDay", -1);
}

} // namespace

void StoreOffersConfigNode::ResetAvailablePartsOffers() {
    // Pointers, because an initializer list can't hold references and would copy each list. A
    // further list of parts has to be added here too, or its parts would keep their marks from the
    // last draw.
    for (const Parts* parts : {&CommonPartsOffers, &RarePartsOffers, &LegendaryPartsOffers,
                               &CommonSocialPartsOffers, &RareSocialPartsOffers, &LegendarySocialPartsOffers})
        ResetAvailableParts(*parts);
}

void StoreOffersConfigNode::ResetAvailableParts(const Parts& parts) {
    // The const covers the list and its references, not the parts behind them, so the marks can be
    // changed here. Empty entries are skipped.
    for (const Ref<OfferedPart>& part : parts) {
        if (part) part->isAvailable = false;
    }
}

int StoreOffersConfigNode::LastChangeHour() {
    return SavedChangeHour()->Value();
}

void StoreOffersConfigNode::SetLastChangeHour(int hour) {
    // Hour and day are separate values: recording a change of both takes both setters.
    SavedChangeHour()->SetValue(hour);
}

int StoreOffersConfigNode::LastChangeDay() {
    return SavedChangeDay()->Value();
}

void StoreOffersConfigNode::SetLastChangeDay(int day) {
    SavedChangeDay()->SetValue(day);
}

} // namespace Shop
