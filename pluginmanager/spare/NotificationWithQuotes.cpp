#include "pluginmanager/spare/NotificationWithQuotes.h"

#include "engine/base/Text.h"
#include "engine/scene/Scene.h"
#include "pluginmanager/api/PluginManager.h"

#include <algorithm>
#include <array>

namespace PM {

using namespace engine;

DESCRIBE(NotificationWithQuotes) {
    c.Base<Component>();
}

Handle<NotificationWithQuotes> NotificationWithQuotes::Instance() {
    static Handle<NotificationWithQuotes> instance;
    if (instance) return instance;
    Handle<PluginManager> manager = PluginManager::Instance();
    Handle<SceneObject> object = manager ? manager->Object().CreateChild("NotificationWithQuotes")
                                         : scenes.Active()->Create("NotificationWithQuotes");
    if (!manager) object->KeepForGood();
    return instance = object->Add<NotificationWithQuotes>();
}

void NotificationWithQuotes::SetLocalNotifWithDifferentText(std::string_view days, int hours, int minutes) {
    SetLocalNotifWithDifferentText(SetDays(days), hours, minutes);
}

void NotificationWithQuotes::SetLocalNotifWithDifferentText(std::span<const int>, int, int) {
    Instance();
}

std::vector<int> NotificationWithQuotes::SetDays(std::string_view days) {
    if (days == "mon-fri") return {1, 2, 3, 4, 5};
    if (days == "sat-sun") return {6, 0};
    if (days == "mon-sun") return {1, 2, 3, 4, 5, 6, 0};
    std::vector<int> found;
    for (const std::string& each : Split(days, ";", EmptyParts::Drop)) {
        if (std::optional<int> day = TryStringToDayOfWeek(each)) found.push_back(*day);
    }
    return found;
}

std::optional<int> NotificationWithQuotes::TryStringToDayOfWeek(std::string_view day) {
    constexpr std::array<std::string_view, 7> names{"sun", "mon", "tue", "wed", "thu", "fri", "sat"};
    auto found = std::ranges::find(names, day);
    if (found == names.end()) return {};
    return int(found - names.begin());
}

} // namespace PM
