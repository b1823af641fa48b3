/*
 * Turns the JSON file of measured times and imagined players into one Measures value, and answers
 * for times by name. Read fills the maps, the single numbers and both lists in one pass.
 * MissionSeconds and JobSeconds look into the maps through Measured, so a name without a time
 * throws instead of passing for a run of 0 seconds.
 */
#include "tools/pacing/Measures.h"

#include <stdexcept>

namespace pacing {

using namespace engine;

namespace {

double Measured(const std::map<std::string, double>& seconds, const std::string& name) {
    auto found = seconds.find(name);
    if (found != seconds.end()) return found->second;
    throw std::runtime_error("tools/pacing/measures.json has no time for " + name);
}

} // namespace

double Measures::MissionSeconds(const std::string& scene) const {
    return Measured(missions, scene);
}

double Measures::JobSeconds(const std::string& kind) const {
    return Measured(jobs, kind);
}

Measures Measures::Read(const Path& file) {
    std::optional<std::string> text = ReadText(file);
    if (!text) throw std::runtime_error("can't read " + file.string());
    const JsonValue written = JsonValue::Read(*text);

    Measures measures;
    for (const auto& [scene, seconds] : written["missions"].Members())
        measures.missions[scene] = seconds.Number();
    for (const auto& [kind, seconds] : written["jobs"].Members()) measures.jobs[kind] = seconds.Number();
    measures.wayToMission = written["wayToMission"].Number();
    measures.wayToJob = written["wayToJob"].Number();
    measures.windows = written["windows"].Number();
    for (const auto& [name, skill] : written["skills"].Members())
        measures.skills.push_back({name, skill["pace"].Number(), skill["jobPace"].Number(),
                                   skill["spread"].Number(), skill["mishaps"].Number(),
                                   int(skill["replays"].Integer()), skill["points"].Number()});
    // A habit is written as one length for so many days: 3 days of 20 minutes become {20, 20, 20},
    // one entry for each day that Player::Live goes through.
    for (const auto& [name, habit] : written["habits"].Members())
        measures.habits.push_back(
            {name, std::vector<int>(std::size_t(habit["days"].Integer()), int(habit["minutes"].Integer()))});
    return measures;
}

} // namespace pacing
