/*
 * Ties a window to the recorder's state: rewinding shows it, and a change to another state hides
 * it at once. Its elements get their recorder separately, through SetGameRecorderReference.
 */
#include "game/rewind/ui/TimeRewindHud.h"

#include "engine/scene/Scene.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(IRewindHudElement) {}

DESCRIBE(TimeRewindHud) {
    c.Base<Nembrio::UI::HudWindow>();
}

void TimeRewindHud::SetGameRecorderReference(Handle<BaseGameRecorder> recorder) {
    for (const auto& element : Object().GetAllBelow<IRewindHudElement>(true)) element->Initialize(recorder);
}

void TimeRewindHud::Initialize() {
    HudWindow::Initialize();
    BaseGameRecorder::StateChanged.Add(this, &TimeRewindHud::HandleStateChanged);
}

void TimeRewindHud::HandleStateChanged(RecorderState state) {
    if (state == RecorderState::Rewinding)
        Show();
    else if (!IsHidden() && !IsHiding())
        HideWithoutTransition();
}

} // namespace Lotmark
