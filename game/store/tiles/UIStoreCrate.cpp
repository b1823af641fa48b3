#include "game/store/tiles/UIStoreCrate.h"

#include "engine/render/Sprite.h"
#include "framework/ui/localization/Label.h"
#include "game/progression/crates/LootHandler.h"
#include "game/store/StoreOfferedItems.h"

namespace Shop {

DESCRIBE(UIStoreCrate) {
    c.Base<UIStoreItem>();
}

void UIStoreCrate::DisplayPicture() {
    const auto& icons = Lotmark::LootHandler::CrateIconSprites;
    auto own = icons.find(CrateID());
    ShowPicture(own != icons.end() && own->second ? own->second : StoreOfferedItems::DefaultCrateImage());
}

void UIStoreCrate::SetFreePanelText() {
    freeLabel->SetText(freeLocaleKey);
}

} // namespace Shop
