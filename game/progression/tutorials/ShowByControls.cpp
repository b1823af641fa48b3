/*
 * Keeps its child objects in step with the player's controls, frame by frame: a child is active
 * while the last input came from mouse or finger and the steering HUD has a control of its name.
 */
#include "game/progression/tutorials/ShowByControls.h"

#include "engine/input/Input.h"
#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "game/controls/hud/SteeringHud.h"

namespace Tutorials {

using namespace engine;

DESCRIBE(ShowByControls) {
    c.Base<Component>().FIELD(otherwise);
}

void ShowByControls::OnFrame() {
    const InputDevice device = input.LastDevice();
    auto hud = Core::UI()->GetWindow<Steering::UI::SteeringHud>();
    const bool isUsed = hud && (device == InputDevice::Mouse || device == InputDevice::Finger);
    bool isAnyShown = false;
    for (const Ref<SceneObject>& child : Object().Children()) {
        // Left out of the loop, or its own name would be looked up too.
        if (child.Get() == otherwise.Get()) continue;
        const bool isShown = isUsed && hud->ControlExists(child->Name());
        child->SetActive(isShown);
        isAnyShown |= isShown;
    }
    if (otherwise) otherwise->SetActive(!isAnyShown);
}

} // namespace Tutorials
