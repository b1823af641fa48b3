#include "game/store/StoreUtils.h"

#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/ui/windows/UIPopup.h"

namespace Shop {

void StoreUtils::ShowShop(StorePanelToShow panel) {
    engine::Handle<UIStoreWindow> window = Core::UI()->GetWindow<UIStoreWindow>();
    if (!window) return;
    window->PanelToShow = panel;
    window->Show();
}

void StoreUtils::ShowNotEnoughPopup(std::string_view currencyId) {
    if (currencyId != Lotmark::MiscConfigNode::GoldCurrencyName) return ShowNoDiamondsPopup();
    Lotmark::UIPopup::Show("NotEnoughCash", true, [] { ShowShop(StorePanelToShow::Cash); });
}

void StoreUtils::ShowNoDiamondsPopup() {
    Lotmark::UIPopup::Show("NotEnoughDiamonds", true, [] { ShowShop(StorePanelToShow::Diamonds); });
}

} // namespace Shop
