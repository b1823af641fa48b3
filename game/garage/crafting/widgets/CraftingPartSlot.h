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

struct CraftingCost;
class CraftingPartRarity;

// Shows one kind of part with its rarity, and how many of it the player has and needs: "Garage/PartSlot".
class CraftingPartSlot final : public engine::Component {
    DESCRIBED(CraftingPartSlot)

public:
    engine::Handle<engine::Image> partTypeImage;
    engine::Handle<engine::Image> partRarityImage; // may be none
    engine::Handle<engine::Image> partsAmountImage;
    engine::Handle<engine::Image> partsAmountImageTriangle; // may be none
    engine::Handle<engine::Image> isSlotCompleteImage;
    engine::Handle<engine::Image> backgroundImage;
    engine::Handle<Nembrio::UI::Label> partsNumberLabel;
    engine::Handle<Nembrio::UI::Label> partsRarityLabel;

    void SetSlot(const CraftingCost& cost);          // of a part
    void ShowCraftingCost(const CraftingCost& cost); // of a part or of Gold, on the ground of crafting parts

    void SetNumbersLabel(std::int64_t actual, int required); // "7/5"; with -1 required, "7"
    void SetNumberLabel(std::int64_t number);                // "x7"
    void SetAmountColor(const engine::Color& color);
    void SetRarityLabel(const engine::Ref<CraftingPartRarity>& rarity);
    void SetBackgroundImage(); // the same for every type
    static engine::Color ColorProgress(std::int64_t actual, int required);
};

} // namespace Lotmark::Garage
