#pragma once

#include "framework/ui/dialogs/IActivityWindow.h"
#include "framework/ui/windows/ModalWindow.h"

namespace Nembrio::UI {

// Lies in front of all other windows, shows without waiting for them and ignores the back key.
class ActivityWindow : public ModalWindow, public IActivityWindow, public IBackRequestHandler {
    DESCRIBED(ActivityWindow)

public:
    static constexpr int RenderingLayer = (1 << 30) - 1;

    int RenderLayer() const override { return RenderingLayer; }
    using ModalWindow::Show;
    void Show(const engine::Ref<ShowCallArgs>& args) override;
    void ProcessBackRequest() override;
};

} // namespace Nembrio::UI
