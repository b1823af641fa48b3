/*
 * Deals generated missions to a room through seeds in its properties. The master writes a seed for
 * a kind, and each machine turns it into a route with GenerateMissionData and into a mission with
 * GetMissionFromData. Changes of players, of their activity and of the master lead to FitToRoom or
 * ComplementMultiplayerMissions, which remove surplus kinds and add lacking ones. A changed seed
 * leads to RefreshTriggers. The routes last read are kept on the machine, so a route is not made
 * again while its seed stays.
 */
#include "game/multiplayer/missions/MultiplayerMissionGenerator.h"

#include "engine/base/Clock.h"
#include "engine/scene/Resources.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IDataService.h"
#include "framework/networking/Networking.h"
#include "game/common/Moment.h"
#include "game/missions/generation/GeneratedComponents.h"
#include "game/missions/generation/GeneratedMissionSpawner.h"
#include "game/missions/generation/MissionTemplatesConfig.h"
#include "game/missions/ui/MissionFacts.h"
#include "game/multiplayer/missions/JointPay.h"
#include "game/multiplayer/missions/MultiplayerMissionManager.h"

namespace Lotmark {

using namespace engine;
using Nembrio::Log;
namespace Networking = Nembrio::Networking;

DESCRIBE(MultiplayerMissionGeneratorConfigNode) {
    c.Base<MissionGeneratorConfigNode>().FIELD(numberOfPlayersPerMission);
}
DESCRIBE(MultiplayerMissionGenerator) {
    c.Base<Nembrio::CoreService>();
}

namespace {

constexpr int seedCount = 1'000'000;
// Written to take a kind off offer, and also read where the property was never set. Both count as
// not offered, since the tests ask for a seed of 0 or more.
constexpr int noSeed = -1;

std::string SeedKey(const std::string& missionId) {
    return std::string(MultiplayerMissionGenerator::seedKeyPrefix) + missionId;
}

Ref<Nembrio::SmartProperty<int>> OrdinaryPicksSincePrepared() {
    return Core::Data()->GetProperty<int>("multi_random_generated_missions_count", 0,
                                          Core::Data()->DefaultLocalContainerKey());
}

// A new seed would change the route under those who wait for it, or load it.
bool HasPlayers(const Ref<MissionTypeData>& type) {
    // This counts those who are present and whose property names the kind, so a player who has
    // gone inactive does not hold the route.
    return MultiplayerMissionManager::PlayersAssignedForMission(type->generatedMissionIdentifier) > 0;
}

// With challenges each place has its pay, and who does not arrive gets that of the last.
void AddJointPay(GeneratedMission& mission, const LotmarkMission& from, bool hasChallenges) {
    // Places count from 0, so 3 is the fourth.
    constexpr int firstPlace = 0, lastPlace = 3;
    auto places = Make<GeneratedChallengesComponent>();
    if (hasChallenges) places->CreateChallenges(MissionFacts::Challenges(from), true);
    mission.AddComponent(places);

    auto pay = Make<GeneratedRewardsComponent>();
    if (hasChallenges)
        pay->CreateRewards(MissionFacts::OwnRewards(from));
    else
        pay->CreateRewardsFromConfig(true, firstPlace, MissionFacts::OwnRewards(from));
    pay->SetAutoAcquire(true);
    mission.AddComponent(pay);
    if (!hasChallenges) return;

    auto comfort = Make<GeneratedRewardsAfterFailComponent>();
    comfort->CreateRewardsFromConfig(true, lastPlace);
    comfort->SetAutoAcquire(true);
    mission.AddComponent(comfort);
}

} // namespace

// Rounds up to whole groups: at 4 players per mission, 2 to 4 players get one mission and 5 to 8
// get two. One alone gets 0. The number of ordinary kinds is the limit, which the prepared ones do
// not raise. The lower bound of 1 keeps a setting of 0 from dividing by zero.
int MultiplayerMissionGeneratorConfigNode::MissionsFor(int players) const {
    int each = std::max(numberOfPlayersPerMission, 1);
    return players < 2 ? 0 : std::min((players - 1) / each + 1, int(missionTypeDatas.size()));
}

int MultiplayerMissionGeneratorConfigNode::MaxMissionsCount() const {
    return MissionsFor(
        int(std::ranges::count_if(Networking::players(), MultiplayerMissionManager::IsPresent)));
}

void MultiplayerMissionGenerator::Initialize() {
    using Node = MultiplayerMissionGeneratorConfigNode;
    config = Core::Config()->GetDeserializedPropertyTree<Node>(Node::configKey);
    // A default node stands in for a missing config, so the methods here can use it without a
    // test.
    if (!config) config = Make<Node>();

    auto listen = [this](auto& event, auto handler) { subscriptions.push_back(event.Add(handler)); };
    // One more player can't lower the maximum, so there is nothing to remove here.
    listen(Networking::PlayerConnectedEvent, [](const RoomPlayer&) {
        ComplementMultiplayerMissions();
        RefreshTriggers(); // it may be the local player, in another room
    });
    // Every machine listens, but the tests for the master inside RemoveMission and
    // ComplementMultiplayerMissions leave the others with nothing to write.
    listen(Networking::PlayerDisconnectedEvent, [](const RoomPlayer&) { FitToRoom(); });
    listen(Networking::PlayerActivityChanged, [](int) { FitToRoom(); });
    listen(Networking::masterClientChanged, [](const RoomPlayer&) { FitToRoom(); });
    listen(Networking::RoomPropertyChangedEvent, [](const std::string& key, const Networking::Value& value) {
        if (key.starts_with(seedKeyPrefix)) RefreshTriggers();
        if (key.starts_with(SlotTable::keyPrefix) && value.IsNone())
            FitToRoom(); // its last player has left, so its kind is free again
    });
}

void MultiplayerMissionGenerator::Deinitialize() {
    subscriptions.clear();
}

Ref<Template> MultiplayerMissionGenerator::GetMissionTriggerTemplate() {
    return resources.Load<Template>(Current().config->pathToSpawnedMissionTriggerTemplate);
}

Ref<Template> MultiplayerMissionGenerator::GetMissionCanvasTemplate() {
    return resources.Load<Template>(Current().config->pathToMissionCanvasTemplate);
}

// What the room offers.

MultiplayerMissionGenerator::Type MultiplayerMissionGenerator::FindType(std::string_view missionId) {
    for (const auto* types :
         {&Current().config->missionTypeDatas, &Current().config->preparedMissionTypeDatas}) {
        auto found = std::ranges::find(*types, missionId, &MissionTypeData::generatedMissionIdentifier);
        if (found != types->end()) return *found;
    }
    return nullptr;
}

int MultiplayerMissionGenerator::SeedOf(const std::string& missionId) {
    return Networking::GetRoomProperty(SeedKey(missionId)).Or(noSeed);
}

// The order is that of the config, not of the dealing. FitToRoom cuts from the end, so prepared
// kinds are the first to go.
std::vector<MultiplayerMissionGenerator::Type> MultiplayerMissionGenerator::OfferedTypes() {
    std::vector<Type> offered;
    for (const auto* types :
         {&Current().config->missionTypeDatas, &Current().config->preparedMissionTypeDatas}) {
        std::ranges::copy_if(*types, std::back_inserter(offered),
                             [](const Type& type) { return SeedOf(type->generatedMissionIdentifier) >= 0; });
    }
    return offered;
}

bool MultiplayerMissionGenerator::IsEnoughMissions() {
    int count = MissionsCount(), most = Current().config->MaxMissionsCount();
    Log::InfoFormat("Is enough missions cheking. Missions Count: {0} max missions count: {1}", count, most);
    return count >= most;
}

// Takes the old list out and builds a new one from what is offered now. A record is carried over
// when its kind and seed still match, so a seed that went from 7 to 9 gets a new route, and kinds
// no longer offered drop out. A record without waypoints is made again at each call.
std::vector<MultiplayerMissionGenerator::Record> MultiplayerMissionGenerator::GeneratedMissionsDatas() {
    const std::vector<Record> known = std::exchange(Current().generatedMissionsData, {});
    for (const Type& type : OfferedTypes()) {
        const std::string& id = type->generatedMissionIdentifier;
        auto same = std::ranges::find_if(known, [&](const Record& data) {
            return data->missionID == id && data->seed == SeedOf(id) && !data->waypoints.empty();
        });
        Current().generatedMissionsData.push_back(same == known.end() ? GenerateMissionData(SeedOf(id), *type)
                                                                      : *same);
    }
    return Current().generatedMissionsData;
}

// No places are taken, because those differ between machines.
MultiplayerMissionGenerator::Record
MultiplayerMissionGenerator::GenerateMissionData(int seed, const MissionTypeData& type) {
    auto data = Make<GeneratedMissionData>();
    data->missionID = type.generatedMissionIdentifier;
    data->seed = seed;
    if (type.waypointsGenerator)
        data->waypoints = type.waypointsGenerator->GenerateWaypointsData(
            type, {}, Current().config->minDistanceBetweenTriggers, seed);
    return data;
}

// Makes the route again from the seed the mission itself carries, not from the room's, and
// compares the positions in order. A different number of waypoints also counts as old. What is no
// generated joint mission, or is of a kind the config lacks, gives false.
bool MultiplayerMissionGenerator::HasOldRoute(const LotmarkMission& mission) {
    auto* race = dynamic_cast<const GeneratedMission*>(&mission);
    const Type type = race && race->IsMultiplayer() ? FindType(race->Identifier()) : nullptr;
    if (!type) return false;
    const GeneratedMissionData& known = *race->generationData;
    return !std::ranges::equal(GenerateMissionData(known.seed, *type)->waypoints, known.waypoints, {},
                               &WaypointData::position, &WaypointData::position);
}

Ref<LotmarkMission> MultiplayerMissionGenerator::GetMissionTemplate(const MissionTypeData& type) {
    using Node = Missions::MissionTemplatesConfig;
    Ref<Node> templates = Core::Config()->GetDeserializedPropertyTree<Node>(Node::configKey);
    return templates ? templates->Find(type.missionTemplate) : nullptr;
}

// The record gives the identifier and the route; the template gives objectives, requirements,
// rewards and settings. None comes back for an empty record, an unknown kind or a missing
// template.
Ref<GeneratedMission> MultiplayerMissionGenerator::GetMissionFromData(const Record& data) {
    Type type = data ? FindType(data->missionID) : nullptr;
    Ref<LotmarkMission> from = type ? GetMissionTemplate(*type) : nullptr;
    if (!from) return nullptr;

    auto mission = Make<GeneratedMission>(data->missionID, true);
    mission->generationData = data;
    mission->levelData.scenesToReload.emplace_back().sceneName = data->missionID;
    auto objectives = Make<GeneratedObjectivesComponent>();
    objectives->CreateObjectives(from->Objectives());
    mission->AddComponent(objectives);
    auto requirements = Make<GeneratedRequirementsComponent>();
    requirements->CreateRequirements(from->Requirements(), data->missionID);
    mission->AddComponent(requirements);
    AddJointPay(*mission, *from, type->hasChallenges);
    // This follows AddJointPay, because the rewards have to be on the mission before a factor can
    // apply to them.
    JointPay::Multiply(*mission, type->payFactor);

    mission->TakeSettingsOf(*from);
    mission->Initialize();
    mission->GetData().starCount = 0;
    return mission;
}

void MultiplayerMissionGenerator::RefreshTriggers() {
    Handle<GeneratedMissionSpawner> spawner = GeneratedMissionSpawner::Instance();
    if (spawner && IsGenerationActive() && !GeneratedMissionSpawner::disableMissionGenerator)
        spawner->UpdateAlreadyGeneratedMultiplayerMissionsTriggers();
}

// The master's part.

int MultiplayerMissionGenerator::NewSeed() {
    Log::Info("Creating new seed to generate mission data");
    auto seedOf = [](const Type& type) { return SeedOf(type->generatedMissionIdentifier); };
    // Thousandths of the clock, kept below a million: at 1250.5 this gives 250,500. If a kind on
    // offer already has that seed, the loop draws others at random until one is free.
    int seed = int(std::int64_t(Clock::GameTime() * 1000) % seedCount);
    while (std::ranges::count(OfferedTypes(), seed, seedOf) > 0) seed = Random::Shared().Range(0, seedCount);
    return seed;
}

MultiplayerMissionGenerator::Type MultiplayerMissionGenerator::GetMissionTypeData(int seed) {
    auto picks = OrdinaryPicksSincePrepared();
    std::vector<Type> prepared = Current().config->preparedMissionTypeDatas;
    std::erase_if(prepared, HasPlayers);
    // With a setting of 3, three ordinary picks raise the count to 3 and the fourth call deals a
    // prepared kind. While all the prepared ones have players the count is not reset, so one of
    // them comes as soon as it is free.
    if (picks->Value() >= Current().config->numberOfRandomMissionsBetweenPreparedOnes && !prepared.empty()) {
        picks->SetValue(0);
        // The choice comes from the seed too, so the same seed and the same list give the same
        // kind.
        Random chance{std::uint32_t(seed)};
        return PickFrom(prepared, chance);
    }

    picks->SetValue(picks->Value() + 1);
    // The test for players matters after a start: the seed is gone by then, but those who race are
    // still at that kind, and it must not be dealt again under them.
    auto free = std::ranges::find_if(Current().config->missionTypeDatas, [](const Type& type) {
        return SeedOf(type->generatedMissionIdentifier) < 0 && !HasPlayers(type);
    });
    return free == Current().config->missionTypeDatas.end() ? nullptr : *free;
}

// A prepared kind may be dealt while it is on offer, which adds nothing; so the tries are counted.
void MultiplayerMissionGenerator::ComplementMultiplayerMissions() {
    if (!Networking::isMasterClient()) return;
    // Each seed written raises the count that IsEnoughMissions reads. With a maximum of 2 there
    // are at most 4 tries.
    for (int tries = 2 * Current().config->MaxMissionsCount(); tries > 0 && !IsEnoughMissions(); --tries) {
        int seed = NewSeed();
        Type type = GetMissionTypeData(seed);
        if (!type) return;
        Networking::SetRoomProperty(SeedKey(type->generatedMissionIdentifier), seed);
    }
}

// The kind just removed may be dealt again at once with a new seed, unless players are still at
// it.
void MultiplayerMissionGenerator::RemoveMission(const std::string& missionId) {
    if (!Networking::isMasterClient() || SeedOf(missionId) < 0) return;
    Networking::SetRoomProperty(SeedKey(missionId), noSeed);
    ComplementMultiplayerMissions();
}

bool MultiplayerMissionGenerator::OfferRoute(const std::string& missionId, int seed) {
    const Type type = FindType(missionId);
    // True without a write for a mission that is not generated, for a request that brings no seed,
    // and for a seed the room already has. If the room has 120 and the request brings 450, one
    // waiting player is enough for a refusal; at an empty table 450 replaces 120.
    if (!type || seed < 0 || SeedOf(missionId) == seed) return true;
    if (Moment::PlaysOffline() || HasPlayers(type)) return false;
    Networking::SetRoomProperty(SeedKey(missionId), seed);
    return true;
}

void MultiplayerMissionGenerator::FitToRoom() {
    // The list is taken once, before the loop, because each removal changes what is offered.
    const std::vector<Type> offered = OfferedTypes();
    // With a maximum of 2 and four kinds on offer, those at index 2 and 3 go. Kinds with players
    // stay, so the room can have more than the maximum for a while.
    for (std::size_t i = Current().config->MaxMissionsCount(); i < offered.size(); ++i)
        if (!HasPlayers(offered[i])) RemoveMission(offered[i]->generatedMissionIdentifier);
    ComplementMultiplayerMissions();
}

} // namespace Lotmark
