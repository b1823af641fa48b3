/*
 * Declares a window that can hold the focus and passes its focus requests to the Hierarchy.
 */
#pragma once

#include "engine/ui/EventHandler.h"
#include "framework/ui/windows/Window.h"

namespace Nembrio::UI {

// A window that takes the focus when it shows or is clicked.
class FocusableWindow : public Window, public IFocusable, public engine::EventHandler {
    DESCRIBED(FocusableWindow)

public:
    int HierarchyPower() const override { return 2; }
    int RenderLayer() const override { return 2; }
    // Hierarchy compares layer, then offset, so the focused window at (2, 1) is drawn in front of
    // an unfocused one at (2, 0).
    int RenderOffset() const override { return isFocused ? 1 : 0; }

    bool IsFocused() const final { return isFocused; }
    void Focus() override;
    void Unfocus() override;

    void OnPointerClick(engine::PointerEvent& e) override;

protected:
    void PrepareShow(const engine::Ref<ShowCallArgs>& args) override;
    void ExecuteHide(const engine::Ref<HideCallArgs>& args) override;
    void HideSuccessful(const engine::Ref<HideCallArgs>& args) override;

private:
    // TakeOutOfQueues clears isFocused directly, which raises no Unfocused.
    friend class Hierarchy;

    void LeaveFocusQueue();

    bool isFocused = false;
};

} // namespace Nembrio::UI
