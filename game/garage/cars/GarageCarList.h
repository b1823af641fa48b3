#pragma once

#include "game/garage/cars/GarageCar.h"
#include "game/garage/cars/GarageObjectList.h"
#include "game/garage/cars/GarageSlots.h"

namespace engine {
class ParticleSystem;
}

namespace Lotmark::Garage {

// The cars of a garage's or dealer's hall, and what the player does with them. Its state outlasts the change
// from one hall to the other; windows and panels follow its events.
class GarageCarList final : public GarageObjectList {
    DESCRIBED(GarageCarList)

public:
    inline static engine::Event<> OnStateChanged; // not for the two states of customising
    inline static engine::Event<> OnCarChanged;
    inline static engine::Event<> OnStoreExit;
    inline static engine::Event<> OnCarUpgraded;
    inline static engine::Event<> OnCarDealerEnter;
    inline static engine::Event<> OnUpgradeableCarSelected;
    inline static engine::Event<> OnCarSlotReplaced;

    inline static std::string SlotReplaceCar; // picked at the dealer, and waiting for its bay

    static engine::Handle<GarageCarList> Instance(); // none outside the garage, and between two halls
    static GarageState State() { return state; }
    static void StoreState(GarageState newState) { state = newState; } // for the next hall; nothing is shown
    static bool IsChoiceAhead(); // of a bay for the picked car, and none can be chosen yet

    engine::Handle<GarageObject> overviewPoint;
    bool isCarDealer = false;
    engine::Ref<engine::Template> stand; // the dealer's; there are as many as he has cars
    std::string garageProfileID;         // empty: the current garage
    engine::Handle<engine::Transform> customizationTransform; // the work place; may be none, like the effects
    engine::Handle<engine::ParticleSystem> upgradeEffect;
    engine::Handle<engine::ParticleSystem> customizeEffect;
    bool AllowCarDealer = false; // as its garage has it

    GarageAnimationType AnimationType() override;
    const std::string& GarageProfileID();
    int GarageCarsCount() const { return Count(); }
    bool OutsideCarDealer() const { return !isCarDealer && AllowCarDealer; } // only then bays can be empty
    engine::Handle<GarageCar> CurrentCar() const;
    bool IsCarUpgradeReady() const;

    void SetState(GarageState newState, bool force = false); // changes the hall where the state needs that
    void ShowNext() override { ShowNeighbour(1); }
    void ShowPrevious() override { ShowNeighbour(-1); }
    void SetCurrentGarageCar(std::string_view carStoreKey); // shows nothing
    void FocusCarOfType(std::string_view carStoreKey);      // the current one, if there is no such car
    void Tap(int slot);                                     // the player has picked this bay

    static void RunOnCarChanged() { OnCarChanged.Raise(); }
    void ShowCurrent() { OnCarChanged.Raise(); }
    void ForceRefreshFromStore() { OnStoreExit.Raise(); }
    void UpgradeCurrent();
    void PlayCustomizationEffect();
    void HideCarDealerWindow();

    // Bays.
    bool GetSlotEmpty(int index) const;
    bool GetSlotEmpty(engine::Handle<GarageCar> car) const { return GetSlotEmpty(SlotOf(car)); }
    void SetSlotEmpty(int index, bool empty);
    int GetOccupiedSlotAmount() const;
    void SetCarAtSlot(std::string carType, int slot); // it changes places with the car that belongs there
    void ReplaceCarAtSlot(int index);                 // with SlotReplaceCar, and saves the bays
    void ReplaceCar(engine::Handle<GarageCar> car);

    // The current car and its views.
    void FocusOnCurrentCar();
    void UnfocusCurrentCar();
    void ShowCurrentCarNextPart();
    void ShowCurrentCarPreviousPart();
    void ResetCamera();
    void MoveCarToCustomizationArea();
    void MoveCarToOrigin(); // nothing unless it is at the work place

    void BlockMouse(float seconds); // taps do nothing meanwhile
    bool IsMouseBlocked() const { return blocking.IsRunning(); }

    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;

protected:
    void Wake() override;
    void SetGarageObject(int index) override;
    void GarageObjectsSetted() override;
    void ShowAt(int index) override;

private:
    struct Origin {
        engine::Handle<GarageCar> car;
        engine::Vector3 position;
        engine::Quaternion rotation;
    };

    void ChooseCars();
    void MakeStands();
    int SlotOf(engine::Handle<GarageCar> car) const; // -1 for none
    void ApplyState();
    void ParkBoughtCars();
    void ExpectChoice();
    void ShowOverview();
    void ShowFirstCarNotBought();
    void ShowNeighbour(int step);
    void FocusSlot(int slot);
    static void MoveWithCamera(GarageCar& car, const engine::Vector3& position,
                               const engine::Quaternion& rotation);

    inline static GarageState state = GarageState::Overview;

    GarageSlots slots; // child by child; the flags only where bays can be empty
    Origin origin;     // of the car that is at the work place
    engine::RunningRoutine blocking;
};

} // namespace Lotmark::Garage
