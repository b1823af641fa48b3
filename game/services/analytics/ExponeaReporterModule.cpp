/*
 * Turns events of the game into analytics events. Initialize subscribes to cars, tutorials,
 * crates, levels, the store and videos; the handlers complete a pending record, which is sent and
 * in most cases reset. Everything goes out through Send, which passes it to Firebase, remembers it
 * in a short list and tells the listeners of EventSent. Besides this, Mirror copies records into
 * tempParameters, so that their state can be looked at even after they are reset.
 */
#include "game/services/analytics/ExponeaReporterModule.h"

#include "engine/base/Guarded.h"
#include "framework/core/Core.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/missions/MissionsService.h"
#include "framework/plugins/adverts/IVideos.h"
#include "framework/plugins/firebase/IFirebaseService.h"
#include "framework/plugins/interfaces/IAds.h"
#include "game/common/catalogues/VehicleInfo.h"
#include "game/common/properties/PropertyManager.h"
#include "game/flow/states/GameplayState.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/progression/crates/drops/DropLootCratesButton.h"
#include "game/progression/tutorials/TutorialsHandler.h"

namespace Lotmark::Analytics {

using namespace engine;
using Garage::CarStateManager;

DESCRIBE(ExponeaReporterModule) {
    // Initialize subscribes to the store and the adverts at once, so both have to be there before
    // it.
    c.Base<Nembrio::CoreService>().With(
        Nembrio::RequiredServices{ClassOf<Nembrio::Missions::MissionsService>(), ClassOf<PropertyManager>(),
                                  ClassOf<TutorialsHandler>(), ClassOf<Nembrio::Store::IStoreService>(),
                                  ClassOf<Nembrio::Advertisements::IAdvertsService>()});
}

namespace {

const char* CauseOfTicket(bool isPedestrian) {
    return isPedestrian ? "pedestrian" : "points";
}

const char* VipMode(bool isVip) {
    return isVip ? "active" : "inactive";
}

} // namespace

void ExponeaReporterModule::Initialize() {
    // Comes before the subscriptions, since their handlers may ask for the type of an item.
    ExponeaHelper::ReadConfiguration();
    // Fills tempParameters with the starting values, so that these records show there before their
    // first event.
    Mirror(changeVehicleData, levelStartData, levelEndData, upgradeCarData, rewardData,
           virtualCurrencyPurchaseData, lastPurchaseData, runOutOfMoneyData, realMoneyPurchaseData,
           levelOpenData, levelCloseData);

    // The subscriptions are kept so that Deinitialize can end them. Some handlers hold this and
    // must not be called after the module has ended.
    auto follow = [this](auto& event, auto handler) { followingGame.push_back(event.Add(handler)); };
    FollowVideos();
    follow(CarStateManager::VehicleInfoUpgraded, &VehicleUpgraded);
    follow(TutorialsHandler::onTutorialStart, &ReportTutorialStep);
    follow(DropLootCratesButton::OnCratesSpawned, [this] { Report(dropCrateData); });
    // Ahead of every level's own handlers, so that the outcome is noted before the finish controller reports
    // it.
    follow(GameplayState::LevelLoaded, [this] { GameplayStateLevelLoaded(); });
    follow(GameplayState::VehicleInfoLoaded, &OnVehicleChanged);
    follow(Core::Store()->InAppItemPurchaseSuccess, &StoreItemPaid);
    follow(Core::Store()->ItemPurchaseSuccess, &StoreItemPurchaseSuccess);
    follow(Core::Store()->CurrencyCountChangedFrom, &StoreCurrencyCountChangedFrom);
}

void ExponeaReporterModule::Deinitialize() {
    followingGame.clear();
    followingMission.clear();
}

// Sending

void ExponeaReporterModule::Send(Text eventName, const Parameters& parameters) {
    // Only the call to Firebase is guarded. The list and EventSent come after it, so testers see
    // the event even if the service is absent or fails.
    Guarded("an analytics event", [&] {
        if (auto bridge = Core::GetService<Nembrio::Firebase::IFirebaseService>())
            bridge->LogEvent(eventName, parameters);
    });
    Current().lastEventsWithParameters.emplace_back(eventName, parameters);
    // The oldest event goes as soon as there are 15, so at most 14 remain.
    if (Current().lastEventsWithParameters.size() >= maxEventsToRemember)
        Current().lastEventsWithParameters.pop_front();
    EventSent.Raise(eventName, parameters);
}

std::string ExponeaReporterModule::GetTempParameters() {
    std::string lines;
    for (const auto& [key, value] : Current().tempParameters) lines += key + ":" + value.ToText() + "\n";
    return lines;
}

// Adverts

void ExponeaReporterModule::FollowVideos() {
    // The three endings share one handler and differ only in the result it captures. The source of
    // the advert is not set here: it must have been written to adData before the video ends. The
    // provider is replaced only if the last video names one.
    auto reportAs = [this](Event<Text>& end, AdResult result) {
        followingGame.push_back(end.Add([this, result](Text) {
            adData.enumResult = result;
            auto shown = Core::Plugins()->Ads().Video().LastShown();
            if (shown && !shown->ProviderId().empty()) adData.provider = shown->ProviderId();
            ReportAd();
        }));
    };
    Nembrio::Advertisements::IVideos& videos = Core::Adverts()->Videos();
    reportAs(videos.PlaybackFinished, AdResult::End);
    reportAs(videos.PlaybackCancelled, AdResult::Cancel);
    reportAs(videos.PlaybackFailed, AdResult::PlaybackFail);
}

void ExponeaReporterModule::ReportAd() {
    Report(Current().adData);
}

void ExponeaReporterModule::ReportInterstitial(AdSource source) {
    // Type and source are written and sent within one call; the reset in Report then gives the
    // next advert a fresh record.
    Current().adData.enumType = AdType::Interstitial;
    Current().adData.enumSource = source;
    ReportAd();
}

// Tickets

void ExponeaReporterModule::TicketReceived(bool isPedestrian, bool isVip) {
    Current().ticketReceivedData.cause = CauseOfTicket(isPedestrian);
    Current().ticketReceivedData.vipMode = VipMode(isVip);
    Report(Current().ticketReceivedData);
}

void ExponeaReporterModule::TicketPaid(int price, Text type, Text boughtVip, bool isPedestrian, bool isVip) {
    Current().ticketPaidData.price = price;
    Current().ticketPaidData.type = type;
    Current().ticketPaidData.vipModeBought = boughtVip;
    Current().ticketPaidData.cause = CauseOfTicket(isPedestrian);
    Current().ticketPaidData.vipMode = VipMode(isVip);
    Report(Current().ticketPaidData);
}

// Cars and tutorials

void ExponeaReporterModule::OnVehicleChanged(const Ref<VehicleInfo>& vehicle) {
    // The same car can be loaded again, and only a real change is an event. The name kept in the
    // record is what the new id is compared with.
    if (!vehicle || vehicle->id == Current().changeVehicleData.name) return;
    // Stores the new id and moves the old one to previousName in one step: after car A, loading B
    // leaves the name B and the previous name A.
    Current().changeVehicleData.previousName = std::exchange(Current().changeVehicleData.name, vehicle->id);
    Current().changeVehicleData.type = vehicle->garage;
    Current().changeVehicleData.stars = CarStateManager::GetVehicleUpgradeNumber(vehicle->id);
    Mirror(Current().changeVehicleData);
    // Sent directly and not through Report, which would clear the name and make the next load of
    // the same car look like a change.
    Send(ChangeVehicleData::eventName, Current().changeVehicleData.GetDictionary());
}

void ExponeaReporterModule::VehicleUpgraded(const Ref<VehicleInfo>& vehicle) {
    if (!vehicle) return;
    int stars = CarStateManager::GetVehicleUpgradeNumber(vehicle->id);
    // The record is replaced as a whole, so nothing from an earlier upgrade can slip in. The costs
    // are asked for the same number of upgrades that is sent as stars.
    Current().upgradeCarData = {vehicle->garage, vehicle->id, stars,
                                CarStateManager::GetVehicleUpgradeAllCurrencyCosts(vehicle->id, stars)};
    // The mirror is written before sending, because Report resets the record.
    MirrorAndReport(Current().upgradeCarData);
}

void ExponeaReporterModule::ReportTutorialStep(Text stepName, int order) {
    // Steps count from 0 in the game and from 1 in the event, so the first is sent as 1.
    Current().tutorialsData = {stepName, order + 1};
    Send(TutorialsData::eventName, Current().tutorialsData.GetDictionary());
}

} // namespace Lotmark::Analytics
