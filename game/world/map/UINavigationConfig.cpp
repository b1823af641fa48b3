/*
 * Lists the configuration's fields for reading by name and looks up the marker states.
 * NavigationWindow::Config() asks for the whole object under configKey.
 */
#include "game/world/map/UINavigationConfig.h"

#include "engine/base/Text.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(NavigationPointState) {
    c.FIELD(name).FIELD(color);
    // Named by hand, because template is a C++ keyword and no member can be called that.
    c.Field("template", &NavigationPointState::templatePath);
}

DESCRIBE(MapName) {
    c.FIELD(text).FIELD(position);
}

DESCRIBE(NavigationItemTemplatePathSelector) {}
DESCRIBE(NavigationWindowTemplateSelector) {}

DESCRIBE(UINavigationConfig) {
    c.Base<RectGroupConfig>();
    c.FIELD(showCompass).FIELD(compassTemplatePath).FIELD(minHeight).FIELD(minDistance).FIELD(compassRect);
    c.FIELD(showRadar).FIELD(radarTemplatePath).FIELD(radarRect);
    c.FIELD(showMiniMap).FIELD(minimapTemplatePath).FIELD(minimapRect);
    c.FIELD(showMap).FIELD(mapTemplatePath).FIELD(mapRect);
    c.FIELD(states).FIELD(mapSize).FIELD(mapNames);
}

std::optional<NavigationPointState>
UINavigationConfig::TryGetNavigationPointState(std::string_view name) const {
    for (const NavigationPointState& state : states) {
        // The first match wins if two names differ only in case. The caller gets a copy, with the
        // name spelt as in the configuration, or nothing when no state fits.
        if (EqualsIgnoringCase(state.name, name)) return state;
    }
    return std::nullopt;
}

} // namespace Lotmark
