/*
 * Dims controls through the opacity of their CanvasGroup, adding one where it is missing, and
 * notes the former value for restoring it. Each call first restores what has become bright, then
 * dims what is new.
 */
#include "game/progression/tutorials/overlays/PaleControls.h"

#include "engine/scene/Scene.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Selectable.h"

namespace Tutorials {

using namespace engine;

void PaleControls::KeepBright(const TutorialHint::Controls& controls) {
    constexpr float paleOpacity = 0.4f;
    std::erase_if(pales, [&](const Pale& pale) {
        bool isBright = std::ranges::count(controls, pale.control) > 0;
        if (isBright && pale.group) pale.group->SetOpacity(pale.opacity);
        return isBright || !pale.group;
    });
    for (const Handle<Selectable>& control : scenes.FindAll<Selectable>()) {
        if (std::ranges::count(controls, control) > 0) continue;
        // Without this skip a control would fade further on each call: 0.4, then 0.16, and so on.
        if (std::ranges::count(pales, control, &Pale::control) > 0) continue;
        Handle<CanvasGroup> group = control->Get<CanvasGroup>();
        if (!group) group = control->Object().Add<CanvasGroup>();
        // Noted before dimming: a group at 0.5 goes to 0.2 and later returns to 0.5.
        pales.push_back({control, group, group->Opacity()});
        group->SetOpacity(group->Opacity() * paleOpacity);
    }
}

void PaleControls::Clear() {
    for (const Pale& pale : std::exchange(pales, {})) {
        if (pale.group) pale.group->SetOpacity(pale.opacity);
    }
}

} // namespace Tutorials
