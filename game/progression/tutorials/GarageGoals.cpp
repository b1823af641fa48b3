// The goals that are reached in a garage. Only the configuration names them.

#include "game/garage/cars/CarStateManager.h"
#include "game/garage/cars/GarageCarList.h"
#include "game/garage/crafting/CraftingCarPanel.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/ui/DriveButton.h"
#include "game/progression/tutorials/BaseTutorialGoal.h"
#include "game/world/triggers/GarageTrigger.h"

namespace Tutorials {

using namespace engine;
using namespace Lotmark::Garage;

// It has no IsReached of its own, so a garage entered before the step began does not count and the
// next entry is awaited.
class TutorialGoalEnterAnyGarage final : public BaseTutorialGoal {
    DESCRIBED(TutorialGoalEnterAnyGarage)

protected:
    void StartTrackingGoal() override { FinishOn(Lotmark::GarageTrigger::AnyGarageEntered); }
};
DESCRIBE(TutorialGoalEnterAnyGarage) {
    c.Base<BaseTutorialGoal>();
}

class TutorialGoalEnterCarDealer final : public BaseTutorialGoal {
    DESCRIBED(TutorialGoalEnterCarDealer)

protected:
    void StartTrackingGoal() override { FinishOn(GarageCarList::OnCarDealerEnter); }
};
DESCRIBE(TutorialGoalEnterCarDealer) {
    c.Base<BaseTutorialGoal>();
}

// Any car; reached already for who has the first.
class TutorialGoalCraftCar final : public BaseTutorialGoal {
    DESCRIBED(TutorialGoalCraftCar)

protected:
    bool IsReached() const override {
        // Position 0 in the buy order stands for the first car. A player who owns only later ones
        // is not done yet and waits for the event.
        return CarStateManager::IsVehicleBought(CarStateManager::GetCarIDFromBuyOrder(0));
    }
    // No condition is given, so whichever car is crafted ends the step.
    void StartTrackingGoal() override { FinishOn(CarStateManager::VehicleInfoCrafted); }
};
DESCRIBE(TutorialGoalCraftCar) {
    c.Base<BaseTutorialGoal>();
}

// Any car is put into a bay; reached already while the first stands in one.
class TutorialGoalCarSlotReplaced final : public BaseTutorialGoal {
    DESCRIBED(TutorialGoalCarSlotReplaced)

protected:
    bool IsReached() const override {
        // Needs a current garage when the step begins, as its carOrder is read without a check.
        GarageSlots bays = GarageSlots::Load(GarageModule::CurrentGarage()->carOrder);
        auto bay = std::ranges::find(bays.carsInSlots, CarStateManager::GetCarIDFromBuyOrder(0));
        // The two lists run in parallel: a car found at index 2 counts only if emptySlots[2] is
        // false, so a car may be listed while its bay is empty. The test against end must come
        // first, or the index would lie outside the list.
        return bay != bays.carsInSlots.end() && !bays.emptySlots[bay - bays.carsInSlots.begin()];
    }
    void StartTrackingGoal() override { FinishOn(GarageCarList::OnCarSlotReplaced); }
};
DESCRIBE(TutorialGoalCarSlotReplaced) {
    c.Base<BaseTutorialGoal>();
}

// Satisfied by the press of the button; it does not wait for the drive to begin.
class TutorialGoalDriveCar final : public BaseTutorialGoal {
    DESCRIBED(TutorialGoalDriveCar)

protected:
    void StartTrackingGoal() override { FinishOn(DriveButton::OnDriveButtonPressed); }
};
DESCRIBE(TutorialGoalDriveCar) {
    c.Base<BaseTutorialGoal>();
}

// A car selected before the step began does not count, as nothing looks at the present selection.
class TutorialGoalUpgradeableCarSelected final : public BaseTutorialGoal {
    DESCRIBED(TutorialGoalUpgradeableCarSelected)

protected:
    void StartTrackingGoal() override { FinishOn(GarageCarList::OnUpgradeableCarSelected); }
};
DESCRIBE(TutorialGoalUpgradeableCarSelected) {
    c.Base<BaseTutorialGoal>();
}

class TutorialGoalToggleCarUpgrades final : public BaseTutorialGoal {
    DESCRIBED(TutorialGoalToggleCarUpgrades)

public:
    bool goalState = false; // true: the mode is entered

protected:
    void StartTrackingGoal() override {
        // The event tells the new state. With goalState true, leaving the mode is ignored and
        // entering it ends the step. A mode that is already right at the start does not count; a
        // toggle into it is needed.
        FinishOn(CraftingCarPanel::OnUpgradeModeToggle,
                 [this](bool isEntered) { return isEntered == goalState; });
    }
};
DESCRIBE(TutorialGoalToggleCarUpgrades) {
    c.Base<BaseTutorialGoal>().FIELD(goalState);
}

class TutorialGoalUpgradeCar final : public BaseTutorialGoal {
    DESCRIBED(TutorialGoalUpgradeCar)

protected:
    // Earlier upgrades are not looked at, so even a player who has upgraded before must do it once
    // more.
    void StartTrackingGoal() override { FinishOn(GarageCarList::OnCarUpgraded); }
};
DESCRIBE(TutorialGoalUpgradeCar) {
    c.Base<BaseTutorialGoal>();
}

} // namespace Tutorials
