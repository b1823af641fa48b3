/*
 * Sells a drop of crates, for the store's price or for a finished video, and tells the room about
 * it. A click first checks that crates can fall at all, then takes one of two ways of paying. Both
 * end in DropCrates, which adds the reward, places the order with CrateOrders, raises
 * OnCratesSpawned and messages the other players. The video's offer also has a wait, whose end is
 * stored as text and measured against server time, while OnFrame redraws the countdown about once
 * a second.
 */
#include "game/progression/crates/drops/DropLootCratesButton.h"

#include "engine/base/Clock.h"
#include "engine/base/Number.h"
#include "engine/ui/Selectable.h"
#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/networking/Networking.h"
#include "game/common/analytics/ExponeaReporterModule.h"
#include "game/common/util/AppTime.h"
#include "game/common/util/MultiplayerMessageType.h"
#include "game/common/util/MultiplayerUtils.h"
#include "game/progression/crates/drops/CrateOrders.h"
#include "game/progression/crates/drops/DropLootCrates.h"
#include "game/progression/crates/drops/UISpawnCratesWindow.h"
#include "game/store/StoreUtils.h"
#include "game/ui/windows/UIPopup.h"
#include "game/ui/windows/UIWindowsManager.h"
#include "game/world/map/worldmap/MapWindow.h"

namespace Lotmark {

using namespace engine;
using Analytics::ExponeaReporterModule;
namespace Networking = Nembrio::Networking;

DESCRIBE(DropLootCratesButton) {
    c.Base<Component>().FIELD(textToShowOnSpawn).FIELD(cratesTextKey).FIELD(avaibleInTextKey);
    c.FIELD(priceCount).FIELD(rewardCount).FIELD(cratesLabel).FIELD(topLabel).FIELD(topLabelAvaible);
    c.FIELD(isAdButton).FIELD(button).METHOD(OnClick);
}

namespace {

// The default lies in the past, so with nothing stored the end is already over.
Ref<Nembrio::SmartProperty<std::string>> EndOfVideoWait() {
    return Core::Data()->GetProperty<std::string>("videoSpawnCrateEndTimeProperty", "01/01/2018 01:01:01",
                                                  Core::Data()->DefaultLocalContainerKey());
}

void RefuseDrop(std::string_view reasonKey) {
    UIPopup::Show("NoCrateDrop");
    UIPopup::Message().SetText(reasonKey);
}

void LeaveMapForShop() {
    UIWindowsManager::HideWindow<UISpawnCratesWindow>();
    UIWindowsManager::HideWindow<MapWindow>();
    Shop::StoreUtils::ShowShop(Shop::StorePanelToShow::Diamonds);
}

} // namespace

void DropLootCratesButton::SetEndTime(float minutes) {
    EndOfVideoWait()->SetValue(ToText(Misc::AppTime::ServerTime() + TimeSpan::FromMinutes(minutes)));
}

// Zero or negative once the wait is over. A stored text that can't be parsed counts as the
// earliest date. If EndOfWait gives back anything but the stored end, a full wait starts from now,
// which is why the property is read a second time for the result.
TimeSpan DropLootCratesButton::RemainingTime() {
    const int length = DropLootCrates::Config()->timeBetweenVideosInMinutes;
    const engine::DateTime end = ParseDateTime(EndOfVideoWait()->Value()).value_or(engine::DateTime::Min());
    if (Misc::AppTime::EndOfWait(end, TimeSpan::FromMinutes(length)) != end) SetEndTime(float(length));
    return ParseDateTime(EndOfVideoWait()->Value()).value_or(engine::DateTime::Min()) -
           Misc::AppTime::ServerTime();
}

void DropLootCratesButton::FillContent() {
    Ref<DropLootCrateConfigNode> config = DropLootCrates::Config();
    // The video's offer has a countdown in place of a price.
    if (isAdButton)
        ShowCoolDown();
    else if (priceCount)
        priceCount->SetContent(
            int(Core::Store()->GetItemCurrencyCost(config->itemID, config->requiredCurrency)));
    if (cratesLabel)
        cratesLabel->SetText(cratesTextKey, ToText(DropLootCrates::GetNumberOfCratesToDrop(isAdButton)));
    if (rewardCount) rewardCount->SetContent(DropLootCrates::GetSocialPointsReward(isAdButton));
}

void DropLootCratesButton::OnFrame() {
    timeCounter += Clock::UnscaledFrameTime();
    if (isAdButton && timeCounter >= 1) ShowCoolDown();
}

// For the video's offer, where button and both top labels have to be set, as they are used here
// without a check.
void DropLootCratesButton::ShowCoolDown() {
    timeCounter = 0;
    // Rounded up, so 0.4 seconds left count as 1: the text reads 00:00:01 and the button stays
    // off. Rounded down, it would come on while BuyForVideo still refuses.
    double seconds = std::ceil(RemainingTime().TotalSeconds());
    button->SetInteractable(seconds <= 0);
    topLabel->Object().SetActive(seconds <= 0);
    topLabelAvaible->Object().SetActive(seconds > 0);
    if (seconds > 0)
        topLabelAvaible->SetText(avaibleInTextKey, ToText(TimeSpan::FromSeconds(seconds), R"(hh\:mm\:ss)"));
}

// For a video the answer is the button's state as ShowCoolDown last left it, so FillContent has to
// run first.
bool DropLootCratesButton::CanBeHad() const {
    if (isAdButton) return button->IsInteractableSelf();
    Ref<DropLootCrateConfigNode> config = DropLootCrates::Config();
    return Core::Store()->GetCurrencyCount(config->requiredCurrency) >=
           Core::Store()->GetItemCurrencyCost(config->itemID, config->requiredCurrency);
}

void DropLootCratesButton::OnClick() {
    // Both refusals come before any payment, so neither Diamonds nor a video are spent on a drop
    // that can't fall.
    if (!DropLootCrates::CanDrop() || !Networking::myPlayer()) return RefuseDrop("drop.nowhere");
    if (DropLootCrates::IsFull()) return RefuseDrop("drop.full");
    isAdButton ? BuyForVideo() : BuyForDiamonds();
}

void DropLootCratesButton::BuyForVideo() {
    // Asked again, since the button's state may be about a second old.
    if (RemainingTime() > TimeSpan()) return ShowCoolDown();
    ExponeaReporterModule::Current().adData.enumSource = Analytics::AdSource::spawn_crate;
    auto finished = [this] {
        // The wait begins as soon as the video is finished, while the drop goes through
        // onceConnected. Its price is 0, as no currency was spent.
        SetEndTime(float(DropLootCrates::Config()->timeBetweenVideosInMinutes));
        ShowCoolDown();
        onceConnected.Do({this, [this] { DropCrates(0); }});
    };
    if (!Shop::StoreUtils::TryBuyingForVideo(DropLootCrates::GetVideoVariantKey(), {this, finished}))
        return RefuseDrop("shop.noVideo");
    Multiplayer::MultiplayerUtils::ChangeReconnectText("Generating crate");
}

void DropLootCratesButton::BuyForDiamonds() {
    Ref<DropLootCrateConfigNode> config = DropLootCrates::Config();
    ExponeaReporterModule::ExpectStorePurchase("crate", config->itemID, config->requiredCurrency);
    // Read before the purchase, and handed on to the order.
    const auto price = int(Core::Store()->GetItemCurrencyCost(config->itemID, config->requiredCurrency));
    if (Core::Store()->TryItemPurchaseForCurrency(config->itemID, config->requiredCurrency)) {
        ExponeaReporterModule::Current().dropCrateData.currency = config->requiredCurrency;
        return DropCrates(price);
    }
    ExponeaReporterModule::ReportRunOutOfMoney(config->requiredCurrency, config->itemID);
    UIPopup::Show("NotEnoughDiamonds", true, &LeaveMapForShop);
}

// Expects that the drop has been paid for; it checks nothing itself.
void DropLootCratesButton::DropCrates(int price) {
    using Multiplayer::MultiplayerMessageType;
    constexpr auto others = Networking::NetworkTargets::Others;
    Core::Store()->AddCurrency(DropLootCrates::Config()->rewardCurrency,
                               DropLootCrates::GetSocialPointsReward(isAdButton));
    DropLootCrates::Paths paths;
    for (int i = 0; i < DropLootCrates::GetNumberOfCratesToDrop(isAdButton); ++i)
        paths.push_back(DropLootCrates::GetDropTemplatePath());

    CrateOrders::Place(paths, price);
    ExponeaReporterModule::Current().dropCrateData.cratesNumber = int(paths.size());
    ExponeaReporterModule::Current().dropCrateData.paths = paths;
    // Comes after the reward and the order, and for a video after the wait has begun, so listeners
    // that compare the offers see the new state.
    OnCratesSpawned.Raise();
    Networking::SendMessage(others, true, MultiplayerMessageType::BoxesSpawnedMessage, Networking::myID(),
                            textToShowOnSpawn);
    // Last, so that the reward added above is part of what is saved.
    Core::Data()->SaveAllImmediately();
}

} // namespace Lotmark
