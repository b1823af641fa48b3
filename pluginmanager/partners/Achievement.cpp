#include "pluginmanager/partners/Achievement.h"

#include "engine/base/Number.h"
#include "framework/ui/localization/Translation.h"
#include "pluginmanager/partners/Documents.h"

namespace partners {

using namespace engine;
using Nembrio::Localization::Translate;

namespace {

std::vector<Achievement> ReadAchievements() {
    std::vector<Achievement> achievements;
    for (const JsonValue& entry : ReadDocument("achievements.json")["achievements"].Items()) {
        Achievement achievement{entry["id"].Text(), entry["text"].Text(), {}};
        for (const JsonValue& parameter : entry["parameters"].Items())
            achievement.parameters.push_back(parameter.Text());
        achievements.push_back(std::move(achievement));
    }
    return achievements;
}

} // namespace

std::span<const Achievement> Achievement::All() {
    static const std::vector<Achievement>& achievements = *new std::vector(ReadAchievements());
    return achievements;
}

std::string Achievement::Text() const {
    std::vector<std::string> values;
    for (const std::string& parameter : parameters)
        values.push_back(Translate(parameter, !ParseInt(parameter)));
    return Translate(text, true, values);
}

} // namespace partners
