/*
 * Puts an object into the lowest active window, or onto the canvas when there is none, and takes
 * it away again. Both functions share one kept selection: removing stores it there, and the next
 * creation hands it back.
 */
#include "pluginmanager/partners/OnGameScreen.h"

#include "engine/ui/Canvas.h"
#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/windows/Window.h"
#include "pluginmanager/toolkit/KeptSelection.h"

namespace partners {

using namespace engine;
using Nembrio::UI::Window;

namespace {

PM::KeptSelection& selection = *new PM::KeptSelection; // of what was removed last

// The lowest of the open windows. What opens over it covers what lies in it.
Handle<SceneObject> LowestWindow() {
    Handle<SceneObject> lowest;
    if (!Core::UI()) return lowest;
    for (const Handle<Window>& window : Core::UI()->GetWindows<Window>()) {
        SceneObject& object = window->Object();
        // Inactive windows are passed over; among the rest the smallest index wins.
        if (object.IsActive() && (!lowest || object.Index() < lowest->Index())) lowest = &object;
    }
    return lowest;
}

} // namespace

Handle<SceneObject> CreateOnGameScreen(const Template& shown) {
    Handle<SceneObject> window = LowestWindow();
    // The canvas is looked for only without a window, so at most one of the two is set.
    Handle<Canvas> canvas = window ? nullptr : scenes.Find<Canvas>();
    if (!window && !canvas) return nullptr;
    Handle<SceneObject> created = shown.Create(window ? window : Handle<SceneObject>(&canvas->Object()));
    if (canvas) created->SetIndex(0);
    selection.Return(*created);
    return created;
}

void RemoveFromGameScreen(const Handle<SceneObject>& shown) {
    if (!shown) return;
    // Has to come before Destroy, while the object still exists.
    selection.Leave(*shown);
    shown->Destroy();
}

} // namespace partners
