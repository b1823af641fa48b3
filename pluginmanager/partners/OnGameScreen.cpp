#include "pluginmanager/partners/OnGameScreen.h"

#include "engine/ui/Canvas.h"
#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/windows/Window.h"

namespace partners {

using namespace engine;
using Nembrio::UI::Window;

namespace {

// The lowest of the open windows. What opens over it covers what lies in it.
Handle<SceneObject> LowestWindow() {
    Handle<SceneObject> lowest;
    if (!Core::UI()) return lowest;
    for (const Handle<Window>& window : Core::UI()->GetWindows<Window>()) {
        SceneObject& object = window->Object();
        if (object.IsActive() && (!lowest || object.Index() < lowest->Index())) lowest = &object;
    }
    return lowest;
}

} // namespace

Handle<SceneObject> CreateOnGameScreen(const Template& shown) {
    if (Handle<SceneObject> window = LowestWindow()) return shown.Create(window);
    Handle<Canvas> canvas = scenes.Find<Canvas>();
    if (!canvas) return nullptr;
    Handle<SceneObject> created = shown.Create(&canvas->Object());
    created->SetIndex(0);
    return created;
}

} // namespace partners
