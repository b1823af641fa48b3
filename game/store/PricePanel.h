#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Image;
class Sprite;
} // namespace engine

namespace Shop {

class DisplayStoreItemCurrencyCost;

// Tells whether the player has the Gold and the parts for crafting a car. The image on its own object turns
// green when he has both, and else red.
class PricePanel final : public engine::Component {
    DESCRIBED(PricePanel)

public:
    engine::Ref<engine::Sprite> requireMetIcon;
    engine::Ref<engine::Sprite> requireNotMetIcon;
    engine::Handle<engine::Image> currencyIcon; // the mark beside the price
    engine::Handle<engine::Image> partsIcon;
    engine::Handle<DisplayStoreItemCurrencyCost> price; // may be none

    void Refresh(const std::string& itemId);

private:
    void Mark(engine::Image& mark, bool isMet) const;
    void ShowVerdict(bool canCraft);
};

} // namespace Shop
