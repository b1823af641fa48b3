/*
 * Shows one of three images according to the part's type, gives it the sprite, and then sets the
 * glow and the flashes by rarity.
 */
#include "game/garage/crafting/widgets/UIPartIcon.h"

#include "engine/render/Sprite.h"
#include "engine/scene/Resources.h"
#include "engine/ui/Image.h"
#include "game/garage/crafting/CraftingParts.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(UIPartIcon) {
    c.Base<Component>().FIELD(upgradeIcon).FIELD(customizationIcon).FIELD(craftIcon);
    c.FIELD(glow).FIELD(flash1).FIELD(flash2).FIELD(flash3);
}

void UIPartIcon::SetIcon(const Ref<CraftingPartRarity>& rarity, const Ref<CraftingPartType>& type,
                         std::string_view iconPath) {
    std::string kind = type ? type->id : "";
    // Any other id, and no type at all, falls to the upgrade icon.
    Handle<Image> shown = kind == "craft" ? craftIcon : kind == "customize" ? customizationIcon : upgradeIcon;
    for (const Handle<Image>& icon : {craftIcon, customizationIcon, upgradeIcon})
        icon->Object().SetActive(icon == shown);
    shown->SetSprite(resources.Load<Sprite>(iconPath));

    std::string name = rarity ? rarity->rarity : "";
    // Without a rarity, or with one not named here, the glow and flashes keep their earlier state.
    // Rare turns on the glow alone, Legendary the flashes too, Common none of them.
    if (name != "Common" && name != "Rare" && name != "Legendary") return;
    glow->Object().SetActive(name != "Common");
    for (const Handle<Image>& flash : {flash1, flash2, flash3})
        flash->Object().SetActive(name == "Legendary");
}

} // namespace Lotmark::Garage
