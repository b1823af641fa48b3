/*
 * Ties an on-screen control to the temporary property that its name selects, and switches it on
 * and off. It is enabled only while neither the input lock nor editing holds it. Both setters work
 * that out again from the two flags, so the end of one does not lift the other.
 */
#include "game/controls/InputControll.h"

#include "game/controls/ControlOrder.h"
#include "game/controls/SteeringModule.h"

namespace Steering {

using namespace engine;

DESCRIBE(InputControllBase) {
    c.Base<UiComponent>().Order(Hook::Frame, ControlOrder::controls).FIELD(name);
}

void InputControllBase::OnCreated() {
    UiComponent::OnCreated();
    Rest();
    Handle<SteeringModule> module = SteeringModule::Instance();
    if (!module) return;
    module->InputEnabled->ValueChanged.Add(this, &InputControllBase::OnInputEnableStateChanged);
    // A lock that is already on when the control is created has to be applied here.
    OnInputEnableStateChanged(module->InputEnabled->Value());
}

void InputControllBase::OnInputEnableStateChanged(const bool& reset) {
    isLocked = reset;
    SetEnabled(!isLocked && !isBeingEdited);
}

void InputControllBase::SetBeingEdited(bool isEdited) {
    isBeingEdited = isEdited;
    SetEnabled(!isLocked && !isBeingEdited);
}

template <class T>
void InputControl<T>::OnCreated() {
    // Fetched before the base runs, because its OnCreated calls Rest, which writes through this
    // property.
    property = Core::Data()->GetTemporaryProperty<T>(name, FirstValue());
    InputControllBase::OnCreated();
}

template class InputControl<float>;
template class InputControl<int>;
template class InputControl<Vector2>;

} // namespace Steering
