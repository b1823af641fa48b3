#pragma once

#include "framework/ui/windows/FocusableWindow.h"

namespace Nembrio::UI {

// A question: while it is up, the windows beneath it take no input.
class ModalWindow : public FocusableWindow {
    DESCRIBED(ModalWindow)

public:
    int HierarchyPower() const override { return 4; }
    int RenderLayer() const override { return 4; }

    using FocusableWindow::Enable;
    void Enable(EnableCallArgs args) override;

protected:
    void PrepareShow(const engine::Ref<ShowCallArgs>& args) override;
    void HideSuccessful(const engine::Ref<HideCallArgs>& args) override;
};

} // namespace Nembrio::UI
