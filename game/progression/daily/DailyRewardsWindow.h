#pragma once

#include "framework/ui/windows/StandardWindow.h"

namespace engine {
class ScrollView;
}

namespace DailyRewards {

class DailyRewardPanel;

// Lets the arrows scroll the strip on its object, and tells when the player first takes it over.
class DailyRewardsScrollRect final : public engine::Component, public engine::EventHandler {
    DESCRIBED(DailyRewardsScrollRect)

public:
    inline static engine::Event<> OnInputOrBorderHit; // once each time that it is enabled

    float keySpeed = 1400; // units per second

    void OnEnabled() override { lockEvent = false; }
    void OnFrame() override;
    void OnPointerDown(engine::PointerEvent&) override { InputOrBorderHit(); }
    void OnDragBegin(engine::PointerEvent&) override { InputOrBorderHit(); }
    void OnScroll(engine::PointerEvent&) override { InputOrBorderHit(); }

private:
    void InputOrBorderHit();

    bool lockEvent = false;
};

// The strip of days round today's reward. Only the claim closes it, and so the back key claims.
class DailyRewardsWindow final : public Nembrio::UI::StandardWindow, public Nembrio::UI::IBackRequestHandler {
    DESCRIBED(DailyRewardsWindow)

public:
    engine::Handle<engine::RectTransform> rewardsScrollPanel; // its left end hangs on the middle of the view
    engine::Handle<engine::ScrollView> scrollRect;

    void Refresh();
    void FocusOnCurrentDay(); // at once, without the glide
    void ProcessBackRequest() override;

    void OnFrame() override;

protected:
    void OnWillShow() override;
    void OnShown() override;
    void OnWillHide() override;
    void OnHidden() override;
    void OnPatched() override { Refresh(); }

private:
    void DrawList();
    void InterruptFocusing() { isFocusing = false; }
    float PlaceThatCentresToday() const; // of the strip, as far as its ends allow

    std::vector<engine::Handle<engine::SceneObject>> slots;
    engine::Handle<DailyRewardPanel> slotToFocus;
    bool isFocusing = false;
    engine::Subscription interruptions;
};

} // namespace DailyRewards
