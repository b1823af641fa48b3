/*
 * Gathers the missions of all tagged nodes into one register by identifier and passes tracking
 * calls on to them. Initialize finds the nodes and hands each mission to Add, which registers and
 * initialises it or leaves it out. Lookups and tracking then work on that register alone, until
 * Deinitialize empties it.
 */
#include "framework/missions/MissionsService.h"

#include "engine/base/Format.h"
#include "engine/base/Guarded.h"
#include "framework/core/logging/Log.h"
#include "framework/missions/MissionsSystemService.h"

namespace Nembrio::Missions {

using namespace engine;

DESCRIBE(MissionsModule) {}
DESCRIBE(MissionsService) {
    // Missions bind their saved records in the container that this service names, so it has to be
    // up before they are initialised.
    c.Base<CoreService, MissionsModule>().With(RequiredServices{ClassOf<MissionsSystemService>()});
}

std::vector<Ref<MissionsBaseConfig>> MissionsService::FindMissionsConfigs() {
    return AllOfKind<MissionsBaseConfig>(FindTaggedNodes(ClassOf<MissionsBaseConfig>()));
}

void MissionsService::Initialize() {
    nodes = FindMissionsConfigs();
    for (const Ref<MissionsBaseConfig>& node : nodes) {
        for (const Ref<MissionBase>& mission : node->Missions()) Add(mission);
    }
}

void MissionsService::Add(const Ref<MissionBase>& mission) {
    const std::string id = mission->Identifier();
    // The first one in the order of the nodes and their lists wins; the second is not even
    // initialised.
    if (!registeredMissions.Add(id, mission))
        return Log::ErrorFormat("Two missions have the identifier \"{0}\". The second is left out.", id);
    // The mission is registered before it is initialised, so a failure has to take it out again.
    // Its identifier is then free for a later mission.
    if (!Guarded(Format("The mission \"{0}\" is left out", id), [&] { mission->Initialize(); }))
        registeredMissions.Erase(id);
}

void MissionsService::Deinitialize() {
    // Tracking ends while the missions are still initialised; the nodes are let go last, after the
    // register.
    StopTrackingMissions();
    for (const auto& [identifier, mission] : registeredMissions) mission->Deinitialize();
    registeredMissions.Clear();
    nodes.clear();
}

Ref<IMission> MissionsService::GetMission(std::string_view identifier) const {
    if (const Ref<IMission>* mission = registeredMissions.Find(identifier)) return *mission;
    Log::ErrorFormat("Mission with identifier \"{0}\" does not exist in the service register.", identifier);
    return nullptr;
}

void MissionsService::StartTrackingMissions() {
    for (const auto& [identifier, mission] : registeredMissions) mission->StartTracking();
}

void MissionsService::StopTrackingMissions() {
    for (const auto& [identifier, mission] : registeredMissions) mission->StopTracking();
}

} // namespace Nembrio::Missions
