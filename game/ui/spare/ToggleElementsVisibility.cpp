/*
 * Passes a toggle's state on to a list of objects, at each change or when OnToggle is called.
 */
#include "game/ui/spare/ToggleElementsVisibility.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ToggleElementsVisibility) {
    c.Base<Component>().FIELD(objectsToToggle).FIELD(toggle).METHOD(OnToggle);
}

void ToggleElementsVisibility::OnCreated() {
    // Nothing is applied yet, so the objects keep their state until the first change.
    toggle->ValueChanged.Add(this, &ToggleElementsVisibility::Apply);
}

void ToggleElementsVisibility::Apply(bool isOn) {
    for (const Handle<SceneObject>& object : objectsToToggle) {
        if (object) object->SetActive(isOn);
    }
}

} // namespace Lotmark
