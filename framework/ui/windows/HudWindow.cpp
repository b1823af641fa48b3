/*
 * Sets the queue flag of each show and hide from useQueue before Window runs it, and keeps
 * OverModal windows enabled through a UI lock.
 */
#include "framework/ui/windows/HudWindow.h"

namespace Nembrio::UI {

using namespace engine;

DESCRIBE(HudLayer) {
    c.VALUE(Default).VALUE(OverStandard).VALUE(OverModal);
}

DESCRIBE(HudWindow) {
    c.Base<Window>();
    c.FIELD(hudLayer).FIELD(renderOffset).FIELD(useQueue);
}

void HudWindow::Show(const Ref<ShowCallArgs>& args) {
    args->SkipQueue = !useQueue;
    Window::Show(args);
}

void HudWindow::Hide(const Ref<HideCallArgs>& args) {
    // A drop skips the queue even when useQueue is set.
    args->SkipQueue = !useQueue || args->IsDrop;
    Window::Hide(args);
}

void HudWindow::Enable(EnableCallArgs args) {
    if (hudLayer == HudLayer::OverModal) args.OverrideHierarchyLock = true;
    Window::Enable(args);
}

void HudWindow::Disable(DisableCallArgs args) {
    // Other call types still disable an OverModal window.
    if (hudLayer == HudLayer::OverModal && args.CallType == EnableCallType::UiLock) return;
    Window::Disable(args);
}

} // namespace Nembrio::UI
