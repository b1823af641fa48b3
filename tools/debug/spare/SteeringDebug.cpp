/*
 * Lets developers change the steering settings from the keyboard while the interface is drawn, as
 * long as a steering module exists.
 */
#include "tools/debug/spare/SteeringDebug.h"

#include "game/controls/SteeringModule.h"

namespace Steering {

using namespace engine;

DESCRIBE(SteeringDebug) {
    c.Base<Component, GuiHook>().FIELD(steeringType);
}

void SteeringDebug::OnGui(Gui& gui) {
    Handle<SteeringModule> module = SteeringModule::Instance();
    if (!module) return;
    const KeyModifiers alt = {.alt = true};
    if (gui.UseKey(Key('i'), alt)) module->SteeringHand->SetValue(!module->SteeringHand->Value());
    if (gui.UseKey(Key('d'), alt)) module->DraggableUI->SetValue(!module->DraggableUI->Value());
    // The name is tested first, so without one the key is not used up.
    if (!steeringType.empty() && gui.UseKey(Key('t'), alt)) module->SteeringType->SetValue(steeringType);
}

} // namespace Steering
