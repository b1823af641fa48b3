/*
 * Draws a crate's tile with the icon that the loot handler has for it, or with the shop's default
 * crate image when there is none.
 */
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
    engine::Ref<engine::Sprite> own = Lotmark::LootHandler::CrateIcon(CrateID());
    ShowPicture(own ? own : StoreOfferedItems::DefaultCrateImage());
}

void UIStoreCrate::SetFreePanelText() {
    freeLabel->SetText(freeLocaleKey);
}

} // namespace Shop
