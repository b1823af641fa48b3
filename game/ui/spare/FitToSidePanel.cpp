/*
 * Shifts its target when a side panel begins to extend and brings it back once a panel is fully
 * retracted. The events are static, so it answers to any UISidePanel.
 */
#include "game/ui/spare/FitToSidePanel.h"

#include "framework/core/Core.h"
#include "framework/core/services/ITarselHostService.h"
#include "game/ui/panels/UISidePanel.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(FitToSidePanel) {
    c.Base<Component>().FIELD(target).FIELD(moveOffset);
}

void FitToSidePanel::OnCreated() {
    UISidePanel::OnExtend.Add(this, &FitToSidePanel::SidePanelExtended);
    UISidePanel::OnRetracted.Add(this, &FitToSidePanel::SidePanelRetracted);
    // Both goals are counted from this one reading, so repeated moves do not add up.
    if (target) targetInitialPosition = target->AnchoredPosition();
}

void FitToSidePanel::MoveTo(Vector2 goal) {
    movePanelRoutine.Stop();
    if (target) movePanelRoutine = Core::TarselHost()->StartRoutine(MovePanel(goal));
}

Routine FitToSidePanel::MovePanel(Vector2 goal) {
    constexpr double seconds = 0.2; // of real time
    Vector2 from = target->AnchoredPosition();
    // The target is tested again after each frame, since it may go away while the host runs the
    // routine.
    for (double start = Clock::RealTime(); target && Clock::RealTime() - start < seconds;) {
        // The start stays fixed, so the pace is even: after 0.05 seconds a shift of 200 has
        // covered 50.
        target->SetAnchoredPosition(Lerp(from, goal, float((Clock::RealTime() - start) / seconds)));
        co_await NextFrame();
    }
    if (target) target->SetAnchoredPosition(goal);
}

} // namespace Lotmark
