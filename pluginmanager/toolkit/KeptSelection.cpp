/*
 * Remembers in Leave whether the control was selected, and gives the selection back in Return
 * unless another active object holds it. Leave has to run while the control is still selected.
 */
#include "pluginmanager/toolkit/KeptSelection.h"

#include "engine/ui/EventDispatcher.h"

namespace PM {

using namespace engine;

void KeptSelection::Leave(const SceneObject& control) {
    Handle<EventDispatcher> dispatcher = EventDispatcher::Current();
    if (dispatcher && dispatcher->Selected().Get() == &control) wasSelected = true;
}

void KeptSelection::Return(SceneObject& control) {
    Handle<EventDispatcher> dispatcher = EventDispatcher::Current();
    // Clears the mark in any case, so one Leave serves one Return.
    if (!std::exchange(wasSelected, false) || !dispatcher) return;
    Handle<SceneObject> selected = dispatcher->Selected();
    if (!selected || !selected->IsActive()) dispatcher->SetSelected(&control);
}

} // namespace PM
