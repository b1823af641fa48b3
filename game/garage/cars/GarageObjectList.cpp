/*
 * Keeps the garage objects found among the children and puts one of them on show. The list is
 * filled once, by whichever comes first: a call to Instance or the start of the component. Every
 * change of the object on show goes through ShowAt, which hides the others before it shows the
 * wanted one.
 */
#include "game/garage/cars/GarageObjectList.h"

#include "engine/scene/Scene.h"
#include "framework/core/logging/Log.h"
#include "game/garage/scene/GarageModule.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(GarageObjectList) {
    c.Base<Component>().FIELD(animationType).FIELD(currentGarageObjectIndex);
}

Handle<GarageObjectList> GarageObjectList::Instance() {
    if (instance) return instance;
    Handle<GarageObjectList> found = scenes.Find<GarageObjectList>();
    // A caller may come before OnStarted, so the list is filled here; OnStarted then sees the flag
    // and leaves it alone.
    if (found) found->Wake();
    return found;
}

void GarageObjectList::OnStarted() {
    if (!objectListInitialized) Wake();
}

void GarageObjectList::Wake() {
    instance = this;
    InitParams(false);
}

void GarageObjectList::InitParams(bool force) {
    // The flag is set even on a forced call, so a later plain call does not fill the list again.
    if (std::exchange(objectListInitialized, true) && !force) return;
    garageObjects.clear();
    for (int i = 0; i < int(Object().Children().size()); ++i) SetGarageObject(i);
    GarageObjectsSetted();
}

void GarageObjectList::SetGarageObject(int index) {
    // A child without a garage object still takes an entry, so that indices match the children;
    // hence the tests for empty handles.
    garageObjects.push_back(Object().Children()[index]->Get<GarageObject>());
}

GarageAnimationType GarageObjectList::AnimationType() {
    // The animator value here means that the config decides. Its answer is kept in the field, and
    // asked for again only if it is animator too.
    if (animationType == GarageAnimationType::animator)
        animationType = GarageModule::Config()->garageAnimationType;
    return animationType;
}

Handle<GarageObject> GarageObjectList::CurrentGarageObject() const {
    bool isValid = currentGarageObjectIndex >= 0 && currentGarageObjectIndex < Count();
    return isValid ? garageObjects[currentGarageObjectIndex] : nullptr;
}

Handle<GarageObject> GarageObjectList::GetGarageObjectOfGarageObjectType(std::string_view type) const {
    int index = IndexOf(type);
    return index < 0 ? nullptr : garageObjects[index];
}

int GarageObjectList::IndexOf(std::string_view type) const {
    for (int i = 0; i < Count(); ++i) {
        if (garageObjects[i] && garageObjects[i]->GarageObjectType() == type) return i;
    }
    return -1;
}

int GarageObjectList::Stepped(int index, int step) const {
    // Count is added so that a step back from 0 does not go negative: of 5 objects, (0 + 5 - 1) %
    // 5 is 4, and (4 + 5 + 1) % 5 is 0. An empty list gives 0 instead of dividing by zero.
    return Count() == 0 ? 0 : (index + Count() + step) % Count();
}

bool GarageObjectList::TryShowSpecificGarageObject(std::string_view type) {
    int index = IndexOf(type);
    if (index >= 0) ShowAt(index);
    return index >= 0;
}

void GarageObjectList::ShowAt(int index) {
    currentGarageObjectIndex = index;
    Handle<GarageObject> wanted = CurrentGarageObject();
    for (const Handle<GarageObject>& other : garageObjects) {
        if (other && other != wanted && other->IsOnShow()) other->Hide();
    }
    if (wanted && !wanted->IsOnShow()) wanted->Show();
}

void GarageObjectList::HandleGarageShown() {
    std::string type = GarageModule::Config()->CurrentGarageObjectType();
    if (type.empty()) Nembrio::Log::Info("Ther is no current garage object");
    if (type.empty() || !TryShowSpecificGarageObject(type))
        ShowAt(CurrentGarageObject() ? currentGarageObjectIndex : 0);
}

} // namespace Lotmark::Garage
