/*
 * Builds one list of missions from two configurations and answers lookups, successors and counts
 * from it. Initialize fills the list; NarrowTo may replace it for a while and keeps the full one
 * aside. SetLoadedMission records which mission the level belongs to, copies the facts about it
 * into Moment, and interrupts the run of a different mission played before. The lookups and counts
 * work on the list as it is at that moment, so a narrowed list narrows their answers too.
 */
#include "game/missions/model/LevelsConfigHelper.h"

#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/services/IDataService.h"
#include "framework/missions/MissionsService.h"
#include "game/common/Moment.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/common/properties/PropertyManager.h"
#include "game/progression/tutorials/TutorialsHandler.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(LevelsConfigHelper) {
    // Initialize takes up missions that are already initialized, so the missions service is named
    // as required.
    c.Base<Nembrio::CoreService>().With(
        Nembrio::RequiredServices{ClassOf<Nembrio::Missions::MissionsService>()});
}

namespace {

constexpr const char* lastFinishedKey = "lastFinishedSinglePlayerMission";

Ref<Nembrio::SmartProperty<std::string>> LastFinished() {
    // Until a mission has been finished, the value is the identifier of the first level.
    return Core::Data()->GetProperty<std::string>(lastFinishedKey,
                                                  std::string(MiscConfigNode::FirstLevelIdentifier),
                                                  Core::Data()->DefaultLocalContainerKey());
}

int CountWon(bool (*counts)(const LotmarkMission&)) {
    return int(
        std::ranges::count_if(LevelsConfigHelper::GetAllMissions(), [&](const Ref<LotmarkMission>& mission) {
            // Asks whether the mission was ever won, not how its latest run ended.
            return mission->WasCompleted() && counts(*mission);
        }));
}

bool IsStandard(const LotmarkMission& mission) {
    return !mission.IsGenerated() && !mission.IsMultiplayer();
}

} // namespace

void LevelsConfigHelper::Initialize() {
    config =
        Core::Config()->GetDeserializedPropertyTree<ParkingMissionsConfig>(ParkingMissionsConfig::configKey);
    // A copy of the list, though not of the missions: adding the active ones or narrowing leaves
    // config->missions as it was.
    missions = config->missions;
    auto active = Core::Config()->GetDeserializedPropertyTree<ActiveMissionsConfigsConfig>(
        ActiveMissionsConfigsConfig::configKey);
    for (const MissionConfigData& node : active->activeMissionsConfigs)
        std::ranges::copy(node.GetMissions(), std::back_inserter(missions));
    // The second of two with one identifier was left out.
    std::erase_if(missions, [](const MissionRef& mission) { return !mission->IsInitialized(); });
}

void LevelsConfigHelper::Deinitialize() {
    // Both this and the next line clear state that would otherwise outlive the service, in Moment
    // and in a static flag.
    LeaveLevels();
    LotmarkMission::overrideRequirements = false;
}

void LevelsConfigHelper::SetLoadedMission(MissionRef mission) {
    Current().lastLoadedMission = mission;
    // The level's name is emptied with a null mission, while the two flags below keep their values
    // until another mission comes or LeaveLevels sets them.
    Moment::level = mission ? mission->Identifier() : "";
    if (!mission) return; // between two levels the player is still where he was
    Moment::isOpenWorld = mission->Identifier() == MiscConfigNode::FirstLevelIdentifier;
    Moment::isJointMission = mission->IsMultiplayer();
    // lastPlayed is not cleared between levels, so loading A, nothing, and A again interrupts
    // nothing, while A, nothing, B interrupts A. The new mission is recorded before the old one is
    // interrupted.
    if (MissionRef before = std::exchange(Current().lastPlayed, mission); before && before != mission)
        before->Interrupt();
}

void LevelsConfigHelper::LeaveLevels() {
    // With null this returns before it reaches the two flags, so they have to be set here.
    SetLoadedMission(nullptr);
    Moment::isOpenWorld = true;
    Moment::isJointMission = false;
}

// Tries the place where the identifier was last found, and searches from the front if that no
// longer holds.
Ref<LotmarkMission> LevelsConfigHelper::GetMission(std::string_view missionIdentifier) {
    const std::vector<MissionRef>& missions = GetAllMissions();
    auto isAt = [&](std::size_t place) {
        return place < missions.size() && missions[place] &&
               missions[place]->Identifier() == missionIdentifier;
    };
    const std::size_t* known = Current().places.Find(missionIdentifier);
    // The list can change under the stored places, so a place is checked before use. If a mission
    // was found at 5 and the list now has 3 entries, 5 is out of range; the search then stores the
    // new place.
    if (known && isAt(*known)) return missions[*known];
    for (std::size_t place = 0; place < missions.size(); ++place) {
        if (!isAt(place)) continue;
        Current().places.Set(std::string(missionIdentifier), place);
        return missions[place];
    }
    return nullptr;
}

void LevelsConfigHelper::NarrowTo(const std::vector<std::string>& identifiers) {
    std::vector<MissionRef>& missions = Current().missions;
    std::vector<MissionRef>& all = Current().allMissions;
    // The full list comes back first, so each call narrows from all: A, B, C narrowed to A and
    // then to B gives B, not an empty list. An empty `all` means that nothing is narrowed.
    if (!all.empty()) missions = std::exchange(all, {});
    if (identifiers.empty()) return;
    all = missions;
    std::erase_if(missions, [&](const MissionRef& mission) {
        return !mission || std::ranges::count(identifiers, mission->Identifier()) == 0;
    });
}

Ref<LotmarkMissionData> LevelsConfigHelper::GetMissionData(std::string_view missionIdentifier) {
    MissionRef mission = GetMission(missionIdentifier);
    // Points into the mission's own record, so a change made through it is a change to the
    // mission.
    return mission ? Ref<LotmarkMissionData>(&mission->GetData()) : nullptr;
}

Ref<LotmarkMission> LevelsConfigHelper::GetNextMission(const MissionRef& mission) {
    const std::vector<MissionRef>& all = GetAllMissions();
    auto found = std::ranges::find(all, mission);
    // A null mission is not found either, and so leads to the first one; GetFirstUnlockedMission
    // relies on that.
    auto next = found == all.end() ? all.begin() : found + 1;
    return next == all.end() ? nullptr : *next;
}

Ref<LotmarkMission> LevelsConfigHelper::GetNextUnlockedMission(const MissionRef& mission) {
    // Starts behind the given mission and does not wrap round; null means that none of the later
    // ones can be started. CanBeStarted uses up overrideRequirements, so asking here can spend it.
    MissionRef next = GetNextMission(mission);
    while (next && !next->CanBeStarted()) next = GetNextMission(next);
    return next;
}

int LevelsConfigHelper::CountCompletedStandardMissions() {
    return CountWon(IsStandard);
}

int LevelsConfigHelper::CountCompletedSingleplayerConfigMissions() {
    return CountWon([](const LotmarkMission& mission) {
        return IsStandard(mission) && !TutorialsHandler::MissionIsTutorial(mission.Identifier());
    });
}

int LevelsConfigHelper::CountCompletedMultiplayerConfigMissions() {
    return CountWon([](const LotmarkMission& mission) { return mission.IsMultiplayer(); });
}

int LevelsConfigHelper::CountAllCompletedMultiplayerMissions() {
    // A stored number, not a walk over the list, so it need not agree with the count above.
    return PropertyManager::Load<int>(MiscConfigNode::MultiPlayerMissionsCompletedKey);
}

std::string LevelsConfigHelper::LastFinishedSinglePlayerMissionIdentifier() {
    return LastFinished()->Value();
}

void LevelsConfigHelper::SetLastFinishedSinglePlayerMissionIdentifier(std::string missionIdentifier) {
    // The value is set before the save, which writes this one property by its key.
    LastFinished()->SetValue(std::move(missionIdentifier));
    Core::Data()->SaveProperty(lastFinishedKey);
}

} // namespace Lotmark
