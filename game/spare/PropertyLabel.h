#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Image;
}
namespace Nembrio::UI {
class InputField;
class Label;
} // namespace Nembrio::UI

namespace Lotmark {

// Base of the labels that show one player property. The panel that owns one fills it.
class PropertyLabel : public engine::Component {
    DESCRIBED(PropertyLabel)

public:
    std::string propertyKey;
};

// The parts that show how many of a medal a player has.
class MedalPropertyLabel : public PropertyLabel {
    DESCRIBED(MedalPropertyLabel)

public:
    std::string spriteAssetPath;
    engine::Handle<engine::Image> medalSprite;
    engine::Handle<Nembrio::UI::Label> medalsCountLabel;
};

// The parts that show one upgrade of a car.
class CarUpgradesPropertyLabel : public PropertyLabel {
    DESCRIBED(CarUpgradesPropertyLabel)

public:
    engine::Handle<Nembrio::UI::Label> propertyValueLabel;
    engine::Handle<Nembrio::UI::Label> propertyKeyLabel;
    engine::Handle<Nembrio::UI::InputField> inputField;
    bool displayWithKey = false;
};

} // namespace Lotmark
