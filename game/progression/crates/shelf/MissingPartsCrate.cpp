/*
 * An offer of missing parts is priced when SetCrate is called, kept in the component, and shown as
 * a button while it costs at least one Diamond. A click opens a popup that leads either to payment
 * or to a video. Both ways end in AddMissingParts, which turns the parts into loot, shows it and
 * then calls the stored callback. From the click onwards the offer travels as a copy, so a later
 * SetCrate cannot change what is paid for or handed over.
 */
#include "game/progression/crates/shelf/MissingPartsCrate.h"

#include "engine/base/Number.h"
#include "framework/core/Core.h"
#include "framework/core/services/IStoreService.h"
#include "game/common/analytics/ExponeaReporterModule.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/common/util/MultiplayerUtils.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/progression/crates/UILootOpenWindow.h"
#include "game/store/StoreUtils.h"
#include "game/ui/windows/UIPopup.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MissingPartsCrate) {
    c.Base<Component>().FIELD(button).FIELD(crateID).FIELD(isSocial).METHOD(OnClick);
}

void MissingPartsCrate::SetCrate(const std::string& carId, Callback updateMethod, bool forceHide) {
    // This returns before SetOffer, so the former offer and callback stay stored and the new
    // callback is dropped.
    if (forceHide) return button->SetActive(false);
    SetOffer(Garage::CarStateManager::IsVehicleBought(carId)
                 ? MissingPartsCratesHelper::GetDiamondsCostForUpgrade(carId)
                 : MissingPartsCratesHelper::GetDiamondsCostForCrafting(carId),
             std::move(updateMethod));
}

void MissingPartsCrate::SetCrate(const Garage::CustomizePartInfo& part, Callback updateMethod,
                                 bool forceHide) {
    if (forceHide) return button->SetActive(false);
    SetOffer(MissingPartsCratesHelper::GetDiamondsCostForCustomization(part), std::move(updateMethod));
}

void MissingPartsCrate::SetOffer(Offer made, Callback updateMethod) {
    offer = std::move(made);
    OnMissingPartsAdded = std::move(updateMethod);
    // With no priced part missing the sum is 0, which hides the button.
    button->SetActive(offer.diamonds >= 1);
}

// The popup's buttons keep the offer that it names, whatever the window beneath shows by then.
void MissingPartsCrate::OnClick() {
    // The threshold itself still qualifies: at 8, an offer of 8 Diamonds may show a video and one
    // of 9 may not.
    bool hasVideo = offer.diamonds <= MissingPartsCratesHelper::GetVideoThreshold(isSocial) &&
                    MissingPartsCratesHelper::IsVideoAvailable();
    std::string popup = isSocial ? "MissingPartsCrateSocial" : "MissingPartsCrateCargo";
    UIPopup::Show(hasVideo ? popup + "Ad" : popup, true,
                  {this, [this, shown = offer] { TryBuyForDiamonds(shown); }}, nullptr,
                  {this, [this, shown = offer] { WatchAddForMissingParts(shown); }});
    UIPopup::Button1Label().SetTextDirectly(ToText(offer.diamonds));
}

void MissingPartsCrate::TryBuyForDiamonds(const Offer& shown) {
    // The price is taken before the parts are given, so a failed payment hands over nothing.
    if (!Core::Store()->TryReduceCurrency(MiscConfigNode::DiamondsCurrencyName, shown.diamonds))
        return Shop::StoreUtils::ShowNoDiamondsPopup();
    AddMissingParts(shown);
}

void MissingPartsCrate::WatchAddForMissingParts(const Offer& shown) {
    Analytics::ExponeaReporterModule::Current().adData.enumSource = Analytics::AdSource::missing_parts_crate;
    // The video's callback does not hand over the parts itself. It passes this one to
    // onceConnected, with the offer captured by value.
    Callback handOver = {this, [this, shown] { AddMissingParts(shown); }};
    if (!Shop::StoreUtils::TryBuyingForVideo(MissingPartsCratesHelper::GetVideoVariantKey(),
                                             {this, [this, handOver] { onceConnected.Do(handOver); }}))
        return Shop::StoreUtils::ShowNoVideoPopup();
    Multiplayer::MultiplayerUtils::ChangeReconnectText("Processing rewards");
}

void MissingPartsCrate::AddMissingParts(const Offer& shown) {
    LootItems items;
    for (const Garage::CraftingCost& part : shown.missingParts)
        items.emplace_back(Make<LootItem>(part.currencyId, part.currencyValue), part.currencyValue);
    UILootOpenWindow::ShowItems(items, crateID);
    if (Callback added = OnMissingPartsAdded) added(); // a copy, as it sets the next one
}

} // namespace Lotmark
