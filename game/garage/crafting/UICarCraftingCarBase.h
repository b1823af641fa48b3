#pragma once

#include "framework/ui/windows/StandardWindow.h"

namespace Lotmark {
class MissingPartsCrate;
}

namespace Lotmark::Garage {

class CraftingCarInfo;
class CraftingCarPanel;
class CraftingPartSlot;

// A garage window that shows one car with the parts that its next step takes, and crafts or upgrades it.
class UICarCraftingCarBase : public Nembrio::UI::StandardWindow {
    DESCRIBED(UICarCraftingCarBase)

public:
    engine::Handle<CraftingCarPanel> carPanel;
    // Its parent is the area that shows and hides. None: the object "CraftingPartSlots".
    engine::Handle<engine::SceneObject> craftingPartSlotsParent;
    std::vector<engine::Handle<CraftingPartSlot>> craftingPartSlots; // empty: all below that parent
    engine::Handle<MissingPartsCrate> missingPartsCrate;             // may be none

    // All windows of this kind share it. Until one is chosen, it is the car that the garage shows.
    static engine::Ref<CraftingCarInfo> SelectedCar();
    // None: the garage's. A car whose entry a patch has taken out has nothing to show.
    void SetSelectedCar(const engine::Ref<CraftingCarInfo>& car);
    void SetSelectedCar();        // to the garage's
    void SetUpgradeSelectedCar(); // its level or the player's parts have changed

    void RefreshCraftingSlots(bool state);
    void RegisterCraftingCarSlots(const CraftingCarInfo& car);
    void RegisterCraftingCarSlotsForSelectedCar();
    void ClearSlots(); // destroys those in use

    // For the selected car. Where the means are missing, a popup says which.
    static bool CraftVehicle();
    static bool UpgradeVehicle();
    static void ShowNotEnoughCurrencyPopup(bool upgrade);

    void OnCreated() override;

protected:
    void OnWillShow() override;

private:
    void FindSlots();
    void HandleUpgradeStateChanged(bool isOpen);

    inline static std::string selectedCarId;
    std::vector<engine::Handle<CraftingPartSlot>> slots; // in use
};

} // namespace Lotmark::Garage
