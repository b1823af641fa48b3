#pragma once

#include "framework/ui/windows/ModalWindow.h"
#include "game/store/UIStoreWindow.h"

namespace Nembrio::UI {
class Button;
class Label;
} // namespace Nembrio::UI

namespace Lotmark {

class LotmarkMission;
class MissingPartsCrate;

namespace Garage {
class CraftingCarInfo;
class UICarPanel;
} // namespace Garage

// Shows a car that the player lacks with its price and parts, and crafts it or leads to the shop. Show it,
// then populate it.
class UIMissionReqNotMetPanel final : public Nembrio::UI::ModalWindow {
    DESCRIBED(UIMissionReqNotMetPanel)

public:
    using Car = engine::Ref<Garage::CraftingCarInfo>;

    engine::Handle<Nembrio::UI::Label> headerLabel, goToShopMessage, carPrice, carPriceTop;
    engine::Handle<Garage::UICarPanel> carPanel;
    engine::Handle<engine::SceneObject> details; // all that is about the car
    engine::Handle<engine::SceneObject> priceOKIcon, craftingPartSlotsParent;
    engine::Handle<Nembrio::UI::Button> goToShopGroup, craftGroup;       // at most one shows
    engine::Handle<MissingPartsCrate> missingPartsCrate;                 // may be none
    std::string notEnoughtParts, notEnoughtCash, notEnoughtPartsAndCash; // keys of texts
    std::string missingCarHeaderKey, changingCarHeaderKey, noCarKey;
    std::string cashCurrency = "Gold";

    // With the cheapest car that would do. The slot is that of a joint mission, or -1 for the first free one.
    void Populate(engine::Ref<LotmarkMission> wantedFor, int multiSlot,
                  engine::Delegate<void()> actionAfterBuy);
    // Without a mission the player changes into the car once it is crafted.
    void Populate(const std::string& carStoreKey, engine::Ref<LotmarkMission> wantedFor);
    void Repopulate(); // his means have changed

    void CraftVehicle();
    void GoToTheShop();
    bool IsEnoughCurrencyForCar(const Garage::CraftingCarInfo& car) const;
    static Car GetCheapestCar(const std::vector<std::string>& cars); // the later of equals; may be none

protected:
    void OnWillShow() override;
    void OnPatched() override { Repopulate(); }

private:
    void ShowSlots(const Garage::CraftingCarInfo& car);
    void ShowActions(const Garage::CraftingCarInfo& car);
    void GoOnToMission();

    engine::Ref<LotmarkMission> mission; // may be none
    std::string displayedCarId;          // empty: none fits
    engine::Delegate<void()> ActionAfterBuy;
    Shop::StorePanelToShow storePanelToShow = Shop::StorePanelToShow::Cash;
    std::vector<engine::Handle<engine::SceneObject>> slots;
};

} // namespace Lotmark
