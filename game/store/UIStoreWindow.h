#pragma once

#include "framework/ui/windows/ModalWindow.h"

namespace engine {
class Curtain;
}

namespace Lotmark {
class Indicator;
}

namespace Shop {

class UIStoreItemsPanel;

enum class StorePanelToShow : std::int32_t {
    Cash = 0,
    Diamonds = 1,
    Packs = 2,
    Parts = 3,
    Free = 4,
    StoreOffers = 5
};

// The shop: a tab for each kind of offer that there is. While it is open, the player's car stands still and
// other players drive through it.
class UIStoreWindow : public Nembrio::UI::ModalWindow {
    DESCRIBED(UIStoreWindow)

public:
    using Panel = engine::Handle<UIStoreItemsPanel>;

    Panel cashItemsPanel, diamondsItemsPanel, packsItemsPanel;
    Panel partsItemsPanel, freeItemsPanel, storeOffersPanel;
    StorePanelToShow defaultPanelToShow = StorePanelToShow::Parts;
    engine::Handle<Lotmark::Indicator> freeItemsIndictaor;
    engine::Handle<engine::Curtain> curtain;

    // Counts for one opening, and is read when the show transition has ended.
    StorePanelToShow PanelToShow = StorePanelToShow::Parts;

    // Who can pay for nothing in that tab is better led to the gifts, while there are any.
    StorePanelToShow WithinMeans(StorePanelToShow panel) const;
    void ShowPanel(); // PanelToShow, or the offers when that tab has nothing
    void ShowCashPanel() { ShowOnly(cashItemsPanel); }
    void ShowDiamondsPanel() { ShowOnly(diamondsItemsPanel); }
    void ShowPacksPanel() { ShowOnly(packsItemsPanel); }
    void ShowPartsPanel() { ShowOnly(partsItemsPanel); }
    void ShowFreePanel() { ShowOnly(freeItemsPanel); }
    void ShowOffesrsPanel() { ShowOnly(storeOffersPanel); }
    void HideAllPanels();

    void UpdateFreeItemsIndicator(int count);
    void HideShopWindow() { Hide(); }
    static void TryReconnect();

protected:
    void Initialize() override;
    void OnWillShow() override;
    void OnShown() override;
    void OnWillHide() override;
    void OnHidden() override;
    void OnPatched() override;

private:
    std::array<Panel, 6> Panels() const; // in the order of StorePanelToShow
    Panel WantedPanel() const;
    void ShowTabs();
    void ShowOnly(const Panel& panel);

    bool followsTabs = false; // from the end of the show transition on
};

} // namespace Shop
