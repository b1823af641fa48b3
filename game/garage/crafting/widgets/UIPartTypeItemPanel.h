#pragma once

#include "engine/base/Color.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
}
namespace Nembrio::UI {
class Label;
}

namespace Lotmark::Garage {

class CraftingPartSlot;
class CraftingPartType;

// One row of the inventory: how many parts of a type the player has of each rarity. "Garage/PartTypeRow".
class UIPartTypeItemPanel final : public engine::Component {
    DESCRIBED(UIPartTypeItemPanel)

public:
    engine::Handle<Nembrio::UI::Label> itemLabel;
    engine::Handle<engine::Image> craftIcon;
    std::vector<engine::Handle<CraftingPartSlot>> craftingPartSlots; // in the order of the rarities
    engine::Color AmountImageColor = engine::Color::White();

    void ShowItemsOfType(const CraftingPartType& partType);
    void RefreshItemsCount();

private:
    std::vector<std::string> currencies; // of the slots
};

} // namespace Lotmark::Garage
