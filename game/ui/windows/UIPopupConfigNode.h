#pragma once

#include "engine/base/Color.h"
#include "framework/core/config/ConfigNode.h"

namespace Lotmark {

struct UIPopupIcon {
    std::string ID;
    std::string sprite;
};

struct UIPopupButton {
    std::string label; // the key of a text; empty: no button in this place
    engine::Color color = engine::Color::White();
    bool useBackRequest = false; // the back key presses this one
    std::string optionalImage;
};

// What one popup shows. Texts are keys, pictures are paths.
struct UIPopupData {
    std::string ID;
    std::string iconType;
    std::string title;
    std::string message; // one with places for parameters is left to the caller
    std::string image;
    engine::Color imageColor = engine::Color::White();
    std::string secondaryImage; // with it, two pictures stand side by side
    engine::Color secondaryImageColor = engine::Color::White();
    std::vector<UIPopupButton> buttonLabels; // up to three
    bool selectsBackButton = false;          // at first; for popups whose first button spends or quits
};

// All popups and their title icons. A feature appends its own from a *.extend.json.
class UIPopupConfigNode final : public Nembrio::Config::ConfigNode {
    DESCRIBED(UIPopupConfigNode)

public:
    static constexpr const char* configKey = "UIPopupConfigKey";

    std::string Key() const override { return configKey; }

    std::vector<UIPopupIcon> uiPopupIcons;
    std::vector<UIPopupData> uiPopups;
};

} // namespace Lotmark
