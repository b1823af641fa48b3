#pragma once

#include "engine/base/OnlyOne.h"
#include "game/garage/cars/GarageObject.h"
#include "game/garage/scene/GarageState.h"

namespace Lotmark::Garage {

// Shows one of the garage objects among its children at a time.
class GarageObjectList : public engine::Component, public engine::OnlyOne<GarageObjectList> {
    DESCRIBED(GarageObjectList)

public:
    static engine::Handle<GarageObjectList> Instance(); // filled; none outside the garage

    GarageAnimationType animationType = GarageAnimationType::animator;
    int currentGarageObjectIndex = 0;
    std::vector<engine::Handle<GarageObject>> garageObjects;

    virtual GarageAnimationType AnimationType();
    engine::Handle<GarageObject> CurrentGarageObject() const; // none in an empty list
    engine::Handle<GarageObject> GetGarageObjectOfGarageObjectType(std::string_view type) const;
    bool isSelectedFirst() const { return currentGarageObjectIndex == 0; }
    bool isSelectedLast() const { return currentGarageObjectIndex + 1 == Count(); }

    void InitParams(bool force);
    bool TryShowSpecificGarageObject(std::string_view type);
    virtual void ShowNext() { ShowAt(Stepped(currentGarageObjectIndex, 1)); }
    virtual void ShowPrevious() { ShowAt(Stepped(currentGarageObjectIndex, -1)); }
    void HandleGarageShown(); // shows the vehicle that the player saw last, or else any

    void OnStarted() override;

protected:
    virtual void Wake(); // once, when the rest of its scene stands
    virtual void SetGarageObject(int index);
    virtual void GarageObjectsSetted() {}
    virtual void ShowAt(int index); // in place of the current one; what is on show already stays as it is

    int Count() const { return int(garageObjects.size()); }
    int IndexOf(std::string_view type) const; // -1 for none
    int Stepped(int index, int step) const;   // round the ends

private:
    bool objectListInitialized = false;
};

} // namespace Lotmark::Garage
