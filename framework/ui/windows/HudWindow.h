#pragma once

#include "framework/ui/windows/Window.h"

namespace Nembrio::UI {

// Default lies beneath the standard windows. OverModal also takes input while a modal window is up.
enum class HudLayer : std::int32_t { Default = 0, OverStandard = 1, OverModal = 2 };

// A display or a set of controls that never has the focus and waits for no other window.
class HudWindow : public Window {
    DESCRIBED(HudWindow)

public:
    HudLayer hudLayer = HudLayer::Default;
    int renderOffset = 0;
    bool useQueue = false; // waits its turn after all

    int RenderLayer() const override { return 2 * int(hudLayer) + 1; }
    int RenderOffset() const override { return renderOffset; }

    using Window::Disable;
    using Window::Enable;
    using Window::Hide;
    using Window::Show;
    void Show(const engine::Ref<ShowCallArgs>& args) override;
    void Hide(const engine::Ref<HideCallArgs>& args) override;
    void Enable(EnableCallArgs args) override;
    void Disable(DisableCallArgs args) override;
};

} // namespace Nembrio::UI
