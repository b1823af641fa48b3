/*
 * Reads the achievements from a JSON document and words each goal in the player's language. All()
 * loads the list on its first call and hands out views of that one copy; Text() translates anew
 * each time, with either a distance or the listed parameters as values.
 */
#include "pluginmanager/partners/Achievement.h"

#include "engine/base/Format.h"
#include "engine/base/Number.h"
#include "framework/ui/localization/PlayersCulture.h"
#include "framework/ui/localization/ShownDistance.h"
#include "framework/ui/localization/Translation.h"
#include "pluginmanager/partners/Documents.h"

namespace partners {

using namespace engine;
using namespace Nembrio::Localization;

namespace {

std::vector<Achievement> ReadAchievements() {
    std::vector<Achievement> achievements;
    for (const JsonValue& entry : ReadDocument("achievements.json")["achievements"].Items()) {
        Achievement achievement{
            entry["id"].Text(), entry["text"].Text(), {}, int(entry["kilometres"].Integer())};
        for (const JsonValue& parameter : entry["parameters"].Items())
            achievement.parameters.push_back(parameter.Text());
        achievements.push_back(std::move(achievement));
    }
    return achievements;
}

} // namespace

std::span<const Achievement> Achievement::All() {
    // Never deleted, so spans and references to it stay valid until the process ends.
    static const std::vector<Achievement>& achievements = *new std::vector(ReadAchievements());
    return achievements;
}

std::string Achievement::Text() const {
    // A distance above 0 wins: the parameters are then ignored, and number and unit take their
    // place.
    if (kilometres > 0) {
        ShownDistance way = ShownDistance::Of(float(kilometres));
        return Translate(text, true, {Format(PlayersCulture(), "{0}", way.number), way.unit});
    }
    std::vector<std::string> values;
    for (const std::string& parameter : parameters)
        values.push_back(Translate(parameter, !ParseInt(parameter)));
    return Translate(text, true, values);
}

} // namespace partners
