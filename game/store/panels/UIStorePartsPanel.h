#pragma once

#include "game/store/panels/UIStoreItemsPanel.h"

namespace Nembrio::UI {
class Label;
}

namespace Shop {

// The parts of the moment. It counts down to their renewal, and then fills itself anew.
class UIStorePartsPanel : public UIStoreItemsPanel {
    DESCRIBED(UIStorePartsPanel)

public:
    engine::Handle<Nembrio::UI::Label> timer; // its text has the time as {0}
    engine::Handle<engine::SceneObject> timerPanel;

    void ShowPanel() override;
    void HidePanel() override;
    std::string RemainingTimeText() const; // "01:59:59"

    void OnCreated() override;

private:
    Offers GetProperStoreItems() const override { return StoreOfferedItems::GetPartsOffers(); }
    engine::TimeSpan RemainingTime() const { return EndTime - StoreOfferedItems::CurrentTime(); }
    void UpdateEndTime();
    engine::Routine OfferChangeTimer();
    void RefreshBadges(const std::string& itemID);

    engine::RunningRoutine runningTimer;
    engine::DateTime EndTime;
};

// The gifts, which renew with the parts. Each tile knows what it gives, so they stand in the offers' order.
class UIStoreFreePanel final : public UIStorePartsPanel {
    DESCRIBED(UIStoreFreePanel)

    Offers GetProperStoreItems() const override { return StoreOfferedItems::GetFreeItemsOffers(); }
};

} // namespace Shop
