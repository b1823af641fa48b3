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

// Before a start of the core, and until it stops: these are the missions of the single-player node.
inline void List(const Texts& missions, const std::string& key = "SingleplayerMissionsConfigKey") {
    std::string node = "{'" + key + "': {" + ListOf("missions", missions) + "}}";
    auto config = Nembrio::Config::ConfigTools::LoadConfig();
    // A patch would merge them into the delivered ones, entry by entry.
    config->GetPropertyTree(key)->RemovePropertyTree("missions");
    config->Update(*Nembrio::Serialization::Json::GetPropertyTreeFromJson(engine::Replace(node, "'", "\"")));
}

// The same for a game in the town, whose triggers need the career.
inline void ListBesideCareer(const Texts& missions) {
    List(missions, "MultiplayerMissionsConfigKey");
}

inline LotmarkMission& Get(std::string_view name = "m1") {
    return *LevelsConfigHelper::GetMission(name);
}
template <class T>
T& Goal(std::string_view mission = "m1") {
    return *Get(mission).GetFirstComponent<Nembrio::Missions::ObjectivesComponent>()->GetFirstObjective<T>();
}

} // namespace Lotmark::Written
