#pragma once

#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "framework/core/config/ConfigTools.h"
#include "framework/core/serialization/Json.h"
#include "framework/missions/objectives/ObjectivesComponent.h"
#include "game/missions/model/LevelsConfigHelper.h"

// Missions as the configuration has them, with ' for ".
namespace Lotmark::Written {

using Texts = std::vector<std::string>;

inline std::string New(const std::string& type, const std::string& fields = "") {
    return "{'core_InstanceType': '" + type + "'" + (fields.empty() ? "" : ", " + fields) + "}";
}
inline std::string ListOf(const std::string& field, const Texts& entries) {
    return "'" + field + "': [" + engine::Join(entries, ", ") + "]";
}
inline std::string Goals(const Texts& objectives) {
    return New("Nembrio.Missions.ObjectivesComponent", ListOf("objectives", objectives));
}
inline std::string Needs(const Texts& requirements) {
    return New("Nembrio.Missions.RequirementsComponent", ListOf("requirements", requirements));
}
inline std::string Pay(const Texts& rewards) {
    return New("Nembrio.Missions.RewardsComponent", "'autoAcquire': true, " + ListOf("rewards", rewards));
}
// Its level is the open world's.
inline std::string AMission(const std::string& name, const Texts& components) {
    return "{'identifier': '" + name + "', 'allowRepeating': true, 'defaultVehicle': 'hatch', " +
           "'levelData': {'scenesToReload': [{'sceneName': 'Missions/level00'}]}, " +
           ListOf("components", components) + "}";
}

inline void PatchMissions(const std::string& key, const Texts& missions) {
    std::string node = "{'" + key + "': {" + ListOf("missions", missions) + "}}";
    Nembrio::Config::ConfigTools::LoadConfig()->Update(
        *Nembrio::Serialization::Json::GetPropertyTreeFromJson(engine::Replace(node, "'", "\"")));
}

// Before a start of the core, and until it stops: these are the only missions beside the open world.
inline void List(const Texts& missions) {
    // A patch would merge them into the delivered ones, entry by entry.
    for (const char* key : {"SingleplayerMissionsConfigKey", "MultiplayerMissionsConfigKey"})
        Nembrio::Config::ConfigTools::LoadConfig()->GetPropertyTree(key)->RemovePropertyTree("missions");
    PatchMissions("SingleplayerMissionsConfigKey", missions);
}

// The same for a game in the town, whose triggers need the delivered missions. These follow the open world.
inline void ListBesideCareer(Texts missions) {
    missions.insert(missions.begin(), "{'identifier': 'level00'}");
    PatchMissions("ParkingMissionsConfigNode", missions);
}

inline LotmarkMission& Get(std::string_view name = "m1") {
    return *LevelsConfigHelper::GetMission(name);
}
template <class T>
T& Goal(std::string_view mission = "m1") {
    return *Get(mission).GetFirstComponent<Nembrio::Missions::ObjectivesComponent>()->GetFirstObjective<T>();
}

} // namespace Lotmark::Written
