#include "game/store/UIStoreWindow.h"

#include "game/ui/indicators/Indicator.h"

namespace Shop {

DESCRIBE(UIStoreWindow) {
    c.Base<Nembrio::UI::ModalWindow>();
}

void UIStoreWindow::UpdateFreeItemsIndicator(int count) {
    if (freeItemsIndictaor) freeItemsIndictaor->SetValue(count);
}

} // namespace Shop
