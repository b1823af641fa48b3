/*
 * Writes out each short entry of the career table as a full mission and adds it behind the
 * missions the configuration already has. WithCareer goes through the table in order, as a
 * mission's number and whether it counts as beside the career depend on what stands before it.
 * Mission fills in the plain fields, and Components builds requirements, goals, rewards and medals
 * from the same entry. An entry with trialOf is a trial: it borrows the scene and texts of another
 * mission, pays each time and has requirements of its own.
 */
#include "tools/configmaker/CareerTable.h"

#include <stdexcept>

using engine::JsonKind;
using engine::JsonValue;

namespace {

JsonValue Instance(const char* type, std::vector<JsonValue::Member> fields) {
    fields.insert(fields.begin(), {"core_InstanceType", type});
    return JsonValue::Object(std::move(fields));
}

JsonValue Presentation(std::vector<JsonValue::Member> fields) {
    return Instance("Lotmark.ParkingMissionPresentation", std::move(fields));
}

template <class Map>
JsonValue Each(const JsonValue& list, const Map& map) {
    JsonValue made = JsonValue::List();
    for (const JsonValue& item : list.Items()) made.Add(map(item));
    return made;
}

// A goal is its kind with one value, which takes the kind's empty place, or with fields of its own.
JsonValue Goal(JsonValue kind, const JsonValue& value) {
    // Written fields replace or join those of the kind; only the title moves into a presentation
    // of its own.
    if (value.Kind() == JsonKind::Object) {
        for (const auto& [name, field] : value.Members()) {
            if (name == "title")
                kind.Set("presentation", Presentation({{"title", field}}));
            else
                kind.Set(name, field);
        }
        return kind;
    }
    // The kind is changed during the loop, so its members are read from a copy.
    const JsonValue written = kind;
    for (const auto& [name, field] : written.Members()) {
        // A kind with an empty field count and the value 3 gets count 3. Fields that are filled
        // stay, and a kind with no empty place ignores the value.
        if (field.IsNone()) kind.Set(name, value);
    }
    return kind;
}

JsonValue Objectives(const JsonValue& kinds, const JsonValue& goals) {
    JsonValue objectives = JsonValue::List();
    for (const auto& [kind, value] : goals.Members()) {
        // A misspelt goal stops the work here; otherwise the mission would lack a proper goal
        // without a word.
        if (!kinds.Has(kind)) throw std::runtime_error("the career table knows no goal " + kind);
        objectives.Add(Goal(kinds[kind], value));
    }
    return objectives;
}

JsonValue Reward(const std::string& identifier, const std::string& id, const JsonValue& amount, bool isOnce) {
    // The value of a crate goes out as its id, while any other id is a currency with an amount.
    const bool isCrate = id == "crate";
    JsonValue reward =
        Instance(isCrate ? "Nembrio.Missions.LootCrateReward" : "Nembrio.Missions.Presets.CurrencyReward",
                 {{"identifier", identifier}});
    if (isOnce) reward.Set("acquiresPermanently", true);
    if (!isCrate) reward.Set("rewardedCurrencyId", id);
    reward.Set(isCrate ? "rewardedCrateId" : "rewardedCurrencyAmount", amount);
    return reward;
}

// A trial pays each time. Any other mission pays once, but for a share of its Gold.
JsonValue Rewards(const JsonValue& pay, bool isTrial, double shareAgain = 0) {
    JsonValue rewards = JsonValue::List();
    for (const auto& [id, value] : pay.Members()) {
        const std::string identifier = id == "Gold" ? "pay" : id;
        // Gold 1000 with a share of 0.1 becomes 900 paid once and 100 paid each time, so the first
        // time still brings 1000. A share that rounds to 0, as 0.1 of 4 does, leaves one reward
        // with the whole sum.
        const std::int64_t again =
            id == "Gold" && !isTrial ? std::llround(double(value.Integer()) * shareAgain) : 0;
        rewards.Add(Reward(identifier, id, again > 0 ? JsonValue(value.Integer() - again) : value, !isTrial));
        if (again > 0) rewards.Add(Reward("payAgain", id, again, false));
    }
    return rewards;
}

JsonValue RewardsComponent(const JsonValue& rewards) {
    return JsonValue::Object({{"autoAcquire", true}, {"rewards", rewards}});
}

JsonValue Medal(const JsonValue& kinds, const JsonValue& mission, const char* medal) {
    // The pay stands among the goals in the table. It is taken out before Objectives sees them,
    // which would take it for a goal.
    JsonValue goals = mission[medal], pay = JsonValue::Object({{"Gold", goals["pay"]}});
    goals.Remove("pay");
    // No share is passed, so a medal's Gold is paid in full once, or each time in a trial.
    return Instance("Nembrio.Missions.BasicChallenge",
                    {{"identifier", medal},
                     {"requiresMissionCompletion", true},
                     {"allowRepeating", true},
                     {"objectivesComponent", JsonValue::Object({{"objectives", Objectives(kinds, goals)}})},
                     {"rewardsComponent", RewardsComponent(Rewards(pay, mission.Has("trialOf")))}});
}

// A trial is open to who has all medals of its mission, three times a day.
void AddTrialRequirement(JsonValue& requirements, const JsonValue& mission) {
    JsonValue allMedals = JsonValue::Object({{"missionId", mission["trialOf"]}, {"requiredStars", 3}});
    requirements.Add(Instance("Lotmark.MissionWithStarsRequirement",
                              {{"identifier", "medals"},
                               {"meetsPermanently", true},
                               {"requiredMissions", JsonValue::List({allMedals})}}));
}

JsonValue Requirements(const JsonValue& mission) {
    // The list stays empty for a mission without conditions, and Components then leaves its
    // component out. For a trial the medals come before the cars and the attempts after them.
    JsonValue requirements = JsonValue::List();
    if (mission.Has("after"))
        requirements.Add(Instance("Lotmark.ParkingMissionRequirement",
                                  {{"identifier", "before"}, {"requiredMissions", mission["after"]}}));
    if (mission.Has("trialOf")) AddTrialRequirement(requirements, mission);
    if (mission.Has("cars")) {
        auto car = [](const JsonValue& id) { return JsonValue::Object({{"id", id}}); };
        requirements.Add(Instance("Lotmark.VehicleRequirement",
                                  {{"identifier", "vehicle"}, {"allowedCars", Each(mission["cars"], car)}}));
    }
    if (mission.Has("carTypes"))
        requirements.Add(Instance("Lotmark.CarTypeRequirement",
                                  {{"identifier", "vehicle"}, {"allowedTypes", mission["carTypes"]}}));
    if (mission.Has("trialOf"))
        requirements.Add(
            Instance("Lotmark.AttemptsRequirement", {{"identifier", "attempts"}, {"maxAttempts", 3}}));
    return requirements;
}

JsonValue Components(const JsonValue& table, const JsonValue& mission) {
    const JsonValue kinds = table["goals"],
                    pay = Rewards(mission["pay"], mission.Has("trialOf"), table["shareOfPayAgain"].Number());
    JsonValue components = JsonValue::List();
    if (JsonValue requirements = Requirements(mission); requirements.Size() > 0)
        components.Add(Instance("Nembrio.Missions.RequirementsComponent", {{"requirements", requirements}}));
    components.Add(Instance("Nembrio.Missions.ObjectivesComponent",
                            {{"objectives", Objectives(kinds, mission["goals"])}}));
    components.Add(Instance("Nembrio.Missions.RewardsComponent", RewardsComponent(pay).Members()));
    JsonValue medals = JsonValue::List({Medal(kinds, mission, "silver"), Medal(kinds, mission, "gold")});
    components.Add(Instance("Nembrio.Missions.ChallengesComponent", {{"challenges", medals}}));
    return components;
}

JsonValue Scenes(const std::string& name) {
    return JsonValue::List({JsonValue::Object({{"sceneName", name}})});
}

JsonValue Mission(const JsonValue& table, const JsonValue& written, int number, bool isBeside) {
    // A trial is driven on the roads of its mission.
    const std::string scene = written[written.Has("trialOf") ? "trialOf" : "id"].Text(),
                      texts = "mission." + scene;
    // The identifier stays that of the trial itself; the scene, and the texts unless a task is
    // written, come from its mission.
    JsonValue mission = JsonValue::Object({{"identifier", written["id"]},
                                           {"missionID", number},
                                           {"allowRepeating", true},
                                           {"defaultVehicle", written["car"]}});
    // Only the mission's own scene is named for reloading; the town, which all these missions
    // share, is merely required.
    mission.Set("levelData", JsonValue::Object({{"requiredScenes", Scenes("Scenes/Town")},
                                                {"scenesToReload", Scenes("Missions/" + scene)}}));
    if (isBeside) mission.Set("type", "Beside");
    // Rewinding is on unless the table says false, traffic off unless it says true.
    if (written["rewind"].Bool(true)) mission.Set("timeRewindEnabled", true);
    if (written["traffic"].Bool()) mission.Set("localTrafficEnabled", true);
    if (written.Has("people")) {
        mission.Set("localPedestriansEnabled", true);
        mission.Set("maxActiveLocalPedestrians", written["people"]);
    }
    mission.Set("symbolResourcesPath", "Pictures/Icons/" + written["icon"].Text());
    if (written["hasTargetText"].Bool()) mission.Set("missionTargetToDisplay", texts + ".target");
    mission.Set(
        "presentation",
        Presentation({{"title", texts + ".title"},
                      {"description", written.Has("task") ? written["task"].Text() : texts + ".description"},
                      {"countsTrafficRules", written["rules"].Bool()},
                      {"color", JsonValue::Object({{"r", 0.14}, {"g", 0.52}, {"b", 1}, {"a", 1}})}}));
    mission.Set("components", Components(table, written));
    return mission;
}

} // namespace

JsonValue WithCareer(JsonValue config) {
    // Without a table the configuration comes back as it is, so a second call adds nothing.
    if (!config.Has("CareerTable")) return config;
    const JsonValue table = config["CareerTable"];
    JsonValue singleplayer = config["SingleplayerMissionsConfigKey"], missions = singleplayer["missions"];
    // Numbers follow the table from 1 on, so an entry put in between moves those of all later
    // missions.
    int number = 0;
    bool isBehindTrials = false;
    for (const JsonValue& written : table["missions"].Items()) {
        // Once a trial has been met, each later mission that is no trial lies beside the career:
        // of A, B, a trial of A and C, only C does.
        isBehindTrials |= written.Has("trialOf");
        missions.Add(Mission(table, written, ++number, isBehindTrials && !written.Has("trialOf")));
    }
    singleplayer.Set("missions", std::move(missions));
    config.Set("SingleplayerMissionsConfigKey", std::move(singleplayer));
    config.Remove("CareerTable");
    return config;
}
