/*
 * The kinds of daily mission defined here supply what their base leaves open: which events count,
 * whether the mission can be done at present, and where the player is led to do it. The base calls
 * OnEnabled after it has dropped the former listeners, so each subscription is made anew whenever
 * a mission starts or resumes. Driven distance is the exception to plain counting: it is read from
 * a meter on each update, and the difference is passed on.
 */
#include "game/progression/daily/DailyMissionKinds.h"

#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/ITarselHostService.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/common/catalogues/VehicleInfo.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/common/util/AppTime.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/cars/GarageCarList.h"
#include "game/garage/scene/GarageInfo.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/player/offers/IdleBonusTimer.h"
#include "game/player/profile/DistanceMeter.h"
#include "game/progression/crates/LootHandler.h"
#include "game/progression/crates/drops/DropCrate.h"
#include "game/progression/crates/shelf/LootWindow.h"
#include "game/progression/daily/DailyMissions.h"
#include "game/progression/daily/DailyMissionsWindow.h"
#include "game/progression/goals/CountedMissions.h"
#include "game/ui/windows/UIWindowsManager.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/world/map/worldmap/ShowMap.h"

namespace DailyMissions {

using namespace engine;
using namespace Lotmark;
using Garage::CarStateManager;

// In these descriptions a class must name its direct base. The described class name also serves as
// the mission's key in the config and in the save.
DESCRIBE(DailyMissionOnMap) {
    c.Base<BaseDailyMission>();
}
DESCRIBE(DailyCrateMission) {
    c.Base<BaseDailyMission>();
}
DESCRIBE(DailyFinishAllDailyMissions) {
    c.Base<BaseDailyMission>();
}
DESCRIBE(DailyCollectIdleIncomes) {
    c.Base<BaseDailyMission>();
}
DESCRIBE(DailyGrabCrates) {
    c.Base<BaseDailyMission>();
}
DESCRIBE(DailyOpenCrates) {
    c.Base<DailyCrateMission>();
}
DESCRIBE(DailyOpenFreeCrates) {
    c.Base<DailyCrateMission>();
}
DESCRIBE(DailyOpenCargoCrates) {
    c.Base<DailyCrateMission>();
}
DESCRIBE(DailyOpenSocialCrates) {
    c.Base<DailyCrateMission>();
}
DESCRIBE(DailyPlayMissions) {
    c.Base<DailyMissionOnMap>();
}
DESCRIBE(DailyPlayMultiplayerMissions) {
    c.Base<DailyMissionOnMap>();
}
DESCRIBE(DailyCompleteMissions) {
    c.Base<DailyMissionOnMap>();
}
DESCRIBE(DailyCompleteSingleplayerMissions) {
    c.Base<DailyMissionOnMap>();
}
DESCRIBE(DailyWinMultiplayerMissions) {
    c.Base<DailyMissionOnMap>();
}
DESCRIBE(DailyPlayForMinutes) {
    c.Base<BaseDailyMission>();
}
DESCRIBE(DailyUpgradeCar) {
    c.Base<BaseDailyMission>();
}
DESCRIBE(DailyDriveDistance) {
    c.Base<BaseDailyMission>();
}
DESCRIBE(DailyGreetAllFriends) {
    c.Base<BaseDailyMission>();
}
DESCRIBE(DailyModifyMultiplayerMissions) {
    c.Base<DailyMissionOnMap>();
}

namespace {

constexpr const char* mainGarage = "MainGarage";

void GoToGarage(const std::string& id) {
    // An id without garage info opens nothing.
    if (auto garage = Garage::GarageModule::GetGarageInfo(id)) Garage::GarageUtils::OpenGarage(*garage);
}

} // namespace

// The missions are returned bare. Init has to be called on each before its progress is read or it
// is started, as the saved properties are fetched there.
std::vector<Ref<BaseDailyMission>> MakeOneOfEachKind() {
    return {Make<DailyFinishAllDailyMissions>(),
            Make<DailyCollectIdleIncomes>(),
            Make<DailyGrabCrates>(),
            Make<DailyOpenCrates>(),
            Make<DailyOpenFreeCrates>(),
            Make<DailyOpenCargoCrates>(),
            Make<DailyOpenSocialCrates>(),
            Make<DailyPlayMissions>(),
            Make<DailyPlayMultiplayerMissions>(),
            Make<DailyCompleteMissions>(),
            Make<DailyCompleteSingleplayerMissions>(),
            Make<DailyWinMultiplayerMissions>(),
            Make<DailyPlayForMinutes>(),
            Make<DailyUpgradeCar>(),
            Make<DailyDriveDistance>(),
            Make<DailyGreetAllFriends>(),
            Make<DailyModifyMultiplayerMissions>()};
}

// Kinds derived from this one inherit the map as their place, as those derived from
// DailyCrateMission inherit the crate window.
void DailyMissionOnMap::OpenPlace() const {
    ShowMap::ShowInstance();
}

void DailyCrateMission::OpenPlace() const {
    UIWindowsManager::ShowWindow<LootWindow>();
}

void DailyFinishAllDailyMissions::OnEnabled() {
    Count(DailyMissions::DailyMissionCompleted);
}

int DailyFinishAllDailyMissions::GetAllObjectivesAmount() const {
    // One is taken off for this mission itself, so 4 active missions make an objective of 3. The
    // number is saved at the start, and missions that become active later do not raise it.
    return int(DailyMissions::GetActiveMissions().size()) - 1;
}

void DailyCollectIdleIncomes::OnEnabled() {
    Count(IdleBonusTimer::IdleBonusCollected);
}

bool DailyCollectIdleIncomes::RequirementsMet() const {
    // Either source of idle income is enough. With neither, StartMission refuses the mission, as
    // there would be nothing to collect.
    return CarStateManager::IsAnyCarMaxUpgraded() || MiscConfigNode::GetBaseIdleIncome() > 0;
}

void DailyCollectIdleIncomes::OpenPlace() const {
    GoToGarage(mainGarage);
}

void DailyGrabCrates::OnEnabled() {
    Count(DropCrate::OnCrateClaimed);
}

// The missions for opening crates differ only in the event they count. Each keeps its own progress
// under its own name.
void DailyOpenCrates::OnEnabled() {
    Count(LootHandler::CrateOpened);
}

void DailyOpenFreeCrates::OnEnabled() {
    Count(LootHandler::FreeCrateOpened);
}

void DailyOpenCargoCrates::OnEnabled() {
    Count(LootHandler::CargoCrateOpened);
}

void DailyOpenSocialCrates::OnEnabled() {
    Count(LootHandler::SocialCrateOpened);
}

// The missions played on the map go through CountMissions, and the category passed to it is all
// that sets them apart here.
void DailyPlayMissions::OnEnabled() {
    CountMissions(CountedMissions::Played);
}

void DailyPlayMultiplayerMissions::OnEnabled() {
    CountMissions(CountedMissions::PlayedTogether);
}

void DailyCompleteMissions::OnEnabled() {
    CountMissions(CountedMissions::Won);
}

void DailyCompleteSingleplayerMissions::OnEnabled() {
    CountMissions(CountedMissions::WonQuickJob);
}

void DailyWinMultiplayerMissions::OnEnabled() {
    CountMissions(CountedMissions::WonTogether);
}

void DailyPlayForMinutes::OnEnabled() {
    Listen(Misc::AppTime::OnGameplayMinutePassed, [this] {
        // A minute is dropped whole if the car is paused or a garage list exists at the moment the
        // event comes. Time before that moment is not looked at.
        if (Moment::isCarPaused || Garage::GarageCarList::Instance())
            return; // it asks for minutes at the wheel
        IncreaseObjectiveDone(1);
        Handle<DailyMissionsWindow> window = DailyMissionsWindow::Instance();
        // An open window is refreshed after the count has gone up, so that it shows the new
        // minute. A hidden one is left alone.
        if (window && !window->IsHidden()) window->Refresh();
    });
}

void DailyUpgradeCar::OnEnabled() {
    Count(CarStateManager::VehicleUpgraded);
}

bool DailyUpgradeCar::RequirementsMet() const {
    // With every car fully upgraded the mission could not be finished, so it is not started.
    return !CarStateManager::IsAllCarsMaxUpgraded();
}

void DailyUpgradeCar::OpenPlace() const {
    // The player is led to the garage of the car best suited for an upgrade, or to the main one if
    // no info is found for it.
    Ref<VehicleInfo> car = CarStateManager::GetVehicleInfo(CarStateManager::GetBestCarToUpgrade());
    GoToGarage(car ? car->garage : mainGarage);
}

void DailyDriveDistance::OnEnabled() {
    // A car may already be on the road when the mission starts or resumes, and waiting for the
    // next VehicleLoaded would miss it. The listener then takes over for cars that follow.
    StartRecording();
    Listen(GameplayEvents::VehicleLoaded, [this] { StartRecording(); });
    Listen(GameplayEvents::VehicleDestroyed, [this] { DropCarriedMetres(); });
    Listen(Core::TarselHost()->Update, [this] { UpdateDistance(); });
}

void DailyDriveDistance::StartRecording() {
    Handle<CompoundVehicle> car = PlayersCar::Vehicle();
    // Without a car nothing is changed here, and the next VehicleLoaded tries again.
    if (!car) return;
    distanceMeter = car->Object().GetBelow<DistanceMeter>();
    if (!distanceMeter) return Nembrio::Log::ErrorFormat("Cannot track DailyMission of type {0}", Name());
    // The present reading becomes the starting point, so what was driven before does not count: a
    // meter at 1200 that later shows 1250 yields 50.
    lastDistance = distanceMeter->Driven();
}

void DailyDriveDistance::UpdateDistance() {
    if (!distanceMeter) return;
    double now = distanceMeter->Driven();
    // The exchange stores the new reading and gives back the old one, so no stretch counts twice:
    // 1200 and then 1203.5 pass on 3.5. The difference is taken in double and only then narrowed,
    // as a float could lose small steps of a long distance.
    CountMetres(float(now - std::exchange(lastDistance, now)));
}

} // namespace DailyMissions
