#pragma once

#include "framework/ui/windows/ModalWindow.h"

namespace Lotmark {
class Indicator;
}

namespace Shop {

enum class StorePanelToShow : std::int32_t {
    Cash = 0,
    Diamonds = 1,
    Packs = 2,
    Parts = 3,
    Free = 4,
    StoreOffers = 5
};

// The shop.
class UIStoreWindow : public Nembrio::UI::ModalWindow {
    DESCRIBED(UIStoreWindow)

public:
    StorePanelToShow PanelToShow = StorePanelToShow::Cash; // on which it opens
    engine::Handle<Lotmark::Indicator> freeItemsIndictaor;

    void UpdateFreeItemsIndicator(int count);
};

} // namespace Shop
