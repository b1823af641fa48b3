/*
 * Compares the screen's ratio with a limit in each frame, so the targets follow a resized window
 * too.
 */
#include "game/ui/spare/SetActiveByAspectRatio.h"

#include "engine/render/Screen.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(SetActiveByAspectRatio) {
    c.Base<Component>().FIELD(minimumAspectRatio).FIELD(stateToSet).FIELD(targets);
}

void SetActiveByAspectRatio::OnFrame() {
    bool isWide = float(Screen::Width()) / float(Screen::Height()) >= minimumAspectRatio;
    // With a limit of 1.5 and stateToSet false, a 1920 by 1080 screen is wide (1.78), so the
    // targets go off.
    bool state = isWide == stateToSet;
    for (const Handle<SceneObject>& target : targets) {
        if (target && target->IsActiveSelf() != state) target->SetActive(state);
    }
}

} // namespace Lotmark
