/*
 * Ties each kind of milestone to the game events that move it forward and to the moment its window
 * is asked for. BaseMilestone calls OnActivated when counting begins; there a kind subscribes
 * first and then, where it can, takes in what the player has already done. Once the claim opens,
 * OnClaimRequestOpened asks for the window at once or on later events. Driving is the special
 * case, as it measures distance from the recorded samples of the car.
 */
#include "game/progression/milestones/MilestoneKinds.h"

#include "framework/core/Core.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/core/services/IStoreService.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/common/util/AppTime.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/crafting/CraftingCarInfo.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/player/offers/IdleBonusTimer.h"
#include "game/player/profile/ExperienceModule.h"
#include "game/progression/crates/LootHandler.h"
#include "game/progression/crates/UILootOpenWindow.h"
#include "game/progression/crates/drops/DropCrate.h"
#include "game/progression/crates/drops/DropLootCratesButton.h"
#include "game/progression/daily/DailyMissionPanel.h"
#include "game/progression/daily/DailyMissions.h"
#include "game/progression/goals/CountedMissions.h"
#include "game/rewind/recorders/KordynStateRecorder.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Milestones {

using namespace engine;
using namespace Lotmark;
using DailyMissions::DailyMissionPanel;
using Garage::CarStateManager;

// None of the kinds adds a setting, so each description only names its base. What varies, such as
// objectiveParameter, comes from BaseMilestone.
DESCRIBE(MilestoneShownAtOnce) {
    c.Base<BaseMilestone>();
}
DESCRIBE(MilestoneShownAfterLoot) {
    c.Base<BaseMilestone>();
}
DESCRIBE(MilestoneShownInTown) {
    c.Base<BaseMilestone>();
}
DESCRIBE(MilestoneBuyCars) {
    c.Base<MilestoneShownAtOnce>();
}
DESCRIBE(MilestoneBuySpecificCar) {
    c.Base<MilestoneShownAtOnce>();
}
DESCRIBE(MilestoneCollectIdleIncomes) {
    c.Base<MilestoneShownAtOnce>();
}
DESCRIBE(MilestoneCompleteDailyMissions) {
    c.Base<BaseMilestone>();
}
DESCRIBE(MilestoneCraftCustomizations) {
    c.Base<MilestoneShownAtOnce>();
}
DESCRIBE(MilestoneDaysInGame) {
    c.Base<MilestoneShownAtOnce>();
}
DESCRIBE(MilestoneDriveDistance) {
    c.Base<MilestoneShownInTown>();
}
DESCRIBE(MilestoneGainCurrency) {
    c.Base<BaseMilestone>();
}
DESCRIBE(MilestoneGrabCrates) {
    c.Base<MilestoneShownAfterLoot>();
}
DESCRIBE(MilestoneGreetAllFriends) {
    c.Base<BaseMilestone>();
}
DESCRIBE(MilestoneOpenCargoCrates) {
    c.Base<MilestoneShownAfterLoot>();
}
DESCRIBE(MilestoneOpenCrates) {
    c.Base<MilestoneShownAfterLoot>();
}
DESCRIBE(MilestoneOpenFreeCrates) {
    c.Base<MilestoneShownAfterLoot>();
}
DESCRIBE(MilestoneOpenSocialCrates) {
    c.Base<MilestoneShownAfterLoot>();
}
DESCRIBE(MilestonePlayMissions) {
    c.Base<MilestoneShownInTown>();
}
DESCRIBE(MilestoneSpawnCrates) {
    c.Base<MilestoneShownAtOnce>();
}
DESCRIBE(MilestoneUpgradeCars) {
    c.Base<MilestoneShownAtOnce>();
}
DESCRIBE(MilestoneUpgradeCarsToMax) {
    c.Base<MilestoneShownAtOnce>();
}
DESCRIBE(MilestoneUpgradeSpecificCarToMax) {
    c.Base<MilestoneShownAtOnce>();
}
DESCRIBE(MilestoneWinMultiplayerMissions) {
    c.Base<MilestoneShownInTown>();
}
DESCRIBE(MilestoneWinSingleplayerGenMission) {
    c.Base<MilestoneShownInTown>();
}
DESCRIBE(MilestoneWinSingleplayerStandardMission) {
    c.Base<MilestoneShownInTown>();
}

namespace {

std::string NameOfCar(const std::string& id) {
    Ref<Garage::CraftingCarInfo> car = CarStateManager::GetCraftingCarInfo(id);
    // An unknown car is shown by its id.
    return car ? Core::Localization()->GetString(car->DisplayNameKey()) : id;
}

} // namespace

void MilestoneShownAtOnce::OnClaimRequestOpened() {
    // The prompt still waits for a free screen, so the window does not cut into a transition.
    RequestShowWindow();
}

void MilestoneShownAfterLoot::OnClaimRequestOpened() {
    // Each claimed loot asks again, until the milestone is claimed or put off.
    ShowWindowOn(UILootOpenWindow::LootClaimed);
}

void MilestoneShownInTown::OnClaimRequestOpened() {
    ShowWindowOn(GameplayEvents::ReturnedFromMission);
}

void MilestoneBuyCars::OnActivated() {
    Count(CarStateManager::VehicleInfoCrafted);
    // The history comes after the subscription because it may finish the milestone on the spot.
    // Finishing stops the listening, and a subscription made after that would stay behind.
    CountHistory(float(CarStateManager::CraftedCarsTotalCount()));
}

void MilestoneBuySpecificCar::OnActivated() {
    auto isOwned = [this] { return Garage::GarageUtils::IsCarAvailable(objectiveParameter); };
    // The event comes for any crafted car, so ownership of the wanted one is looked up each time.
    Listen(CarStateManager::VehicleInfoCrafted, [this, isOwned](const Ref<VehicleInfo>&) {
        if (isOwned()) IncreaseObjectiveDone(1);
    });
    // Unlike CountHistory, this applies even if the milestone was not active at the start, since a
    // car already owned could not be bought again.
    if (isOwned()) RaiseObjectiveDoneTo(1);
}

std::string MilestoneBuySpecificCar::ProgressText() const {
    return NameOfCar(objectiveParameter);
}

// No history is taken in, so only bonuses collected while it is active count.
void MilestoneCollectIdleIncomes::OnActivated() {
    Count(IdleBonusTimer::IdleBonusCollected);
}

void MilestoneCompleteDailyMissions::OnActivated() {
    Count(DailyMissions::DailyMissions::DailyMissionCompleted);
}

// Daily missions can be completed in the course of play, so either a claimed reward or the return
// from a mission may bring up the window.
void MilestoneCompleteDailyMissions::OnClaimRequestOpened() {
    ShowWindowOn(DailyMissionPanel::RewardClaimed);
    ShowWindowOn(GameplayEvents::ReturnedFromMission);
}

void MilestoneCraftCustomizations::OnActivated() {
    Count(CarStateManager::CustomizationCrafted);
    CountHistory(float(CarStateManager::CraftedCustomizationsTotalCount()));
}

void MilestoneDaysInGame::OnActivated() {
    Count(Misc::AppTime::OnDayEnded);
}

void MilestoneDriveDistance::OnActivated() {
    // The car may be there already, in which case no VehicleLoaded event would start the
    // recording.
    StartRecording();
    Listen(GameplayEvents::VehicleLoaded, [this] { StartRecording(); });
    Listen(GameplayEvents::VehicleDestroyed, [this] { StopRecording(); });
    // The total is brought to kilometres, the unit of the goal: 12500 becomes 12.5.
    CountHistory(ExperienceModule::TotalDistance() / 1000);
}

void MilestoneDriveDistance::StartRecording() {
    // Ends the earlier subscription and forgets its last sample, so that the gap between two cars
    // is not counted as driven.
    StopRecording();
    Handle<CompoundVehicle> car = PlayersCar::Vehicle();
    if (!car) return;
    recorder = car->Get<KordynStateRecorder>();
    // The recorder is shared with whatever else uses it on the car, and is added only if there is
    // none.
    if (!recorder) recorder = car->Object().Add<KordynStateRecorder>();
    samples = recorder->ObjectStateSet.Add({this, &MilestoneDriveDistance::UpdateDistance});
}

void MilestoneDriveDistance::StopRecording() {
    samples.End();
    lastRecord.reset();
    DropCarriedMetres();
}

void MilestoneDriveDistance::UpdateDistance(const KordynStateRecord& record) {
    // Forgetting the last sample here keeps the way back during a rewind, or a pause in recording,
    // from counting. The next sample only sets a new starting point.
    if (!recorder->isRecording || Moment::isRewinding) return lastRecord.reset();
    Passage now{record.body.position, record.body.velocity.Length(), record.frameTime};
    // The new sample is kept even if its step is rejected below, so after a jump the distance is
    // measured from the new place.
    std::optional<Passage> last = std::exchange(lastRecord, now);
    if (!last) return;
    // A car that got further than its speed can have taken it was put there.
    float reach = 1 + 1.5f * std::max(last->speed, now.speed) * (now.time - last->time);
    float metres = (now.position - last->position).Length();
    if (metres <= reach) CountMetres(metres);
}

void MilestoneGainCurrency::OnActivated() {
    Listen(Core::Store()->CurrencyCountChanged, [this](const std::string& currency, std::int64_t count) {
        // The balance replaces the amount and is not added to it, so spending takes progress back:
        // with a goal of 1000, going from 800 to 300 shows 300.
        if (currency == objectiveParameter) SetObjectiveDone(float(count));
    });
    // The present balance counts at once, whether or not the milestone was active at the start.
    SetObjectiveDone(float(Core::Store()->GetCurrencyCount(objectiveParameter)));
}

// Currency can come from several sources, so any of these three moments may bring up the window.
void MilestoneGainCurrency::OnClaimRequestOpened() {
    ShowWindowOn(DailyMissionPanel::RewardClaimed);
    ShowWindowOn(UILootOpenWindow::LootClaimed);
    ShowWindowOn(GameplayEvents::ReturnedFromMission);
}

void MilestoneGrabCrates::OnActivated() {
    Count(DropCrate::OnCrateClaimed);
}

void MilestoneOpenCargoCrates::OnActivated() {
    Count(LootHandler::CargoCrateOpened);
}

void MilestoneOpenCrates::OnActivated() {
    Count(LootHandler::CrateOpened);
}

void MilestoneOpenFreeCrates::OnActivated() {
    Count(LootHandler::FreeCrateOpened);
}

void MilestoneOpenSocialCrates::OnActivated() {
    Count(LootHandler::SocialCrateOpened);
}

void MilestonePlayMissions::OnActivated() {
    CountMissions(CountedMissions::Played);
}

void MilestoneSpawnCrates::OnActivated() {
    Count(DropLootCratesButton::OnCratesSpawned);
}

void MilestoneUpgradeCars::OnActivated() {
    Count(CarStateManager::VehicleUpgraded);
    // Upgrades made before activation count only for a milestone that is active at the start.
    CountHistory(float(CarStateManager::TotalUpgradesCount()));
}

void MilestoneUpgradeCarsToMax::OnActivated() {
    Count(CarStateManager::VehicleMaxUpgraded);
    CountHistory(float(CarStateManager::CountCarsMaxUpgraded()));
}

void MilestoneUpgradeSpecificCarToMax::OnActivated() {
    auto isDone = [this] { return CarStateManager::IsVehicleMaxUpgraded(objectiveParameter); };
    // The event does not say which car it was, so the state of the wanted one is asked for.
    Listen(CarStateManager::VehicleMaxUpgraded, [this, isDone] {
        if (isDone()) IncreaseObjectiveDone(1);
    });
    // A car that is already at its maximum would raise no further event, so it is credited here.
    if (isDone()) RaiseObjectiveDoneTo(1);
}

std::string MilestoneUpgradeSpecificCarToMax::ProgressText() const {
    return NameOfCar(objectiveParameter);
}

void MilestoneWinMultiplayerMissions::OnActivated() {
    CountMissions(CountedMissions::WonTogether);
}

void MilestoneWinSingleplayerGenMission::OnActivated() {
    CountMissions(CountedMissions::WonQuickJob);
}

void MilestoneWinSingleplayerStandardMission::OnActivated() {
    // The same test serves the live event and the earlier win, so a multiplayer or generated
    // mission with this identifier counts in neither.
    auto isMeant = [this](const LotmarkMission& mission) {
        return mission.Identifier() == objectiveParameter && !mission.IsMultiplayer() &&
               !mission.IsGenerated();
    };
    Listen(LotmarkMission::MissionFinished, [this, isMeant](LotmarkMission& mission) {
        if (isMeant(mission) && CountedMissions::Won(mission)) IncreaseObjectiveDone(1);
    });
    Ref<LotmarkMission> mission = LevelsConfigHelper::GetMission(objectiveParameter);
    // The mission may be missing from the configuration; then only the listener remains.
    if (mission && isMeant(*mission) && mission->WasCompleted()) RaiseObjectiveDoneTo(1);
}

std::string MilestoneWinSingleplayerStandardMission::ProgressText() const {
    Ref<LotmarkMission> mission = LevelsConfigHelper::GetMission(objectiveParameter);
    // Without a mission the raw parameter stands in for the title.
    return mission ? mission->TranslatedTitle() : objectiveParameter;
}

} // namespace Milestones
