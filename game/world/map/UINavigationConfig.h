#pragma once

#include "engine/base/Color.h"
#include "engine/base/Vector3.h"
#include "game/ui/windows/RectGroup.h"
#include "game/ui/windows/ResourcePathConfig.h"

namespace Lotmark {

// A colour that the markers of a point take by name, such as "active", "ahead" or "visited".
struct NavigationPointState {
    std::string name;
    std::string templatePath; // for tools
    engine::Color color;
};

// A name that is written on the town's map.
struct MapName {
    std::string text; // a key
    engine::Vector3 position;
};

// Which views show the way, where they stand, and what they know of the town.
class UINavigationConfig : public RectGroupConfig {
    DESCRIBED(UINavigationConfig)

public:
    static constexpr const char* configKey = "uiNavigation";

    bool showCompass = false;
    std::string compassTemplatePath;
    float minHeight = 20;    // of a marker on the compass
    float minDistance = 500; // metres beyond which the compass shows nothing
    RectGroup compassRect;

    bool showRadar = false;
    std::string radarTemplatePath;
    RectGroup radarRect;

    bool showMiniMap = false;
    std::string minimapTemplatePath;
    RectGroup minimapRect;

    bool showMap = false;
    std::string mapTemplatePath;
    RectGroup mapRect;

    std::vector<NavigationPointState> states;
    engine::Vector2 mapSize; // metres that the town's picture covers; zero leaves it as its template has it
    std::vector<MapName> mapNames;

    std::string Key() const override { return configKey; }
    // In upper or lower case alike.
    std::optional<NavigationPointState> TryGetNavigationPointState(std::string_view name) const;
};

// These mark a text as the path of a marker's or a view's template, for tools.
struct NavigationItemTemplatePathSelector {};
struct NavigationWindowTemplateSelector {};

} // namespace Lotmark
