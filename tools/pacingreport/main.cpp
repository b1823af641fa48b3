// pacing [CONFIG] [--offers] [--players NUMBER] [--diary "an hour a day, usual"]: plays the economy of the
// delivered configuration for all sorts of players, and prints what they have, when, and how long nothing new
// comes. With --offers they take whatever is free for a short wait.

#include "tools/pacing/Curve.h"

#include "engine/base/Number.h"

#include <cstdio>

int main(int count, char** arguments) try {
    engine::Path config = "build/play/content/Core/config.json";
    bool takesOffers = false;
    int players = 40;
    std::string diaryOf;
    for (int i = 1; i < count; ++i) {
        const std::string argument = arguments[i];
        const std::string value = i + 1 < count ? arguments[i + 1] : "";
        if (argument == "--offers")
            takesOffers = true;
        else if (argument == "--players")
            players = std::max(engine::ParseInt(value).value_or(0), 1), ++i;
        else if (argument == "--diary")
            diaryOf = value, ++i;
        else
            config = argument;
    }
    const pacing::Economy economy = pacing::Economy::Read(config);
    const pacing::Measures measures = pacing::Measures::Read("tools/pacing/measures.json");
    std::vector<pacing::Curve> curves;
    for (const pacing::Habit& habit : measures.habits) {
        for (const pacing::DrivingSkill& skill : measures.skills)
            curves.emplace_back(economy, measures, skill, habit, players, takesOffers);
    }
    for (const pacing::Curve& curve : curves) {
        if (curve.habit + ", " + curve.skill == diaryOf) std::puts(pacing::Diary(curve).c_str());
    }
    std::puts(pacing::Table(curves).c_str());
    std::puts(pacing::WaysToEarn(economy, measures).c_str());
    return 0;
} catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}
