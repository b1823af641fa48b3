#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Image;
class Sprite;
} // namespace engine
namespace Nembrio::UI {
class Label;
}

namespace Lotmark::Garage {

// Writes the name of the car on show into the label of its object, once.
class DisplayCarName final : public engine::Component {
    DESCRIBED(DisplayCarName)

public:
    void OnStarted() override;
};

// Writes the id of each car that comes on show into the label of its object.
class GarageObjectNameLabel final : public engine::Component {
    DESCRIBED(GarageObjectNameLabel)

public:
    void OnStarted() override;
};

// Shows the price of a car that can be crafted. For any other its label stays as it is.
class DisplayCarPrice : public engine::Component {
    DESCRIBED(DisplayCarPrice)

public:
    engine::Handle<Nembrio::UI::Label> label; // none: the one on its object

    void SetItemID(std::string id);
    void Refresh();

private:
    std::string itemID;
};

// The same for the page on which a car is upgraded.
class DisplayCarUpgradePrice final : public DisplayCarPrice {
    DESCRIBED(DisplayCarUpgradePrice)
};

// A row of a list of cars.
class UIGarageCarListElement final : public engine::Component {
    DESCRIBED(UIGarageCarListElement)

public:
    engine::Handle<engine::Image> carIcon;
    engine::Handle<engine::Image> itemStatusIcon;
    engine::Handle<Nembrio::UI::Label> carName;
    bool isUnlocked = false;

    void SetCarIcon(engine::Ref<engine::Sprite> sprite);
    void SetItemStatus(engine::Ref<engine::Sprite> sprite);
    void SetText(const std::string& text); // shown as it is
};

} // namespace Lotmark::Garage
