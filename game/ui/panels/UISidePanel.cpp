/*
 * Moves a panel between two states by its anchors or by the height of a mask. Every change goes
 * through Move, which sets the extended flag, updates the arrow and badge, and starts one routine
 * on the host. The flag therefore tells where the panel is heading, not where it is. A routine
 * that runs to its end calls Arrive, so OnExtend is raised at the start of a move but OnRetracted
 * only at the end.
 */
#include "game/ui/panels/UISidePanel.h"

#include "framework/core/Core.h"
#include "framework/core/services/ITarselHostService.h"
#include "game/ui/indicators/IndicatorGroup.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UISidePanel) {
    c.Base<Nembrio::UI::HudWindow>();
    c.FIELD(extendOrRetractButton).FIELD(buttonArrow).FIELD(mainIndicator).FIELD(animationTime);
    c.FIELD(retractablePanel).FIELD(extendedMinAnchors).FIELD(extendedMaxAnchors);
    c.FIELD(retractedMinAnchors).FIELD(retractedMaxAnchors).FIELD(useMask).FIELD(maskTransform);
    c.FIELD(maskHeight).METHOD(Extend).METHOD(Retract).METHOD(ExtendOrRetract).METHOD(ExtendIfRetracted);
    c.METHOD(RetractIfExtended);
}

void UISidePanel::OnEnabled() {
    HudWindow::OnEnabled();
    IndicatorGroup::MainIndicatorRequestRefresh.Add(this, &UISidePanel::RefreshMainIndicator);
    // Raised after subscribing, so a listener that answers with a refresh request reaches this
    // panel too.
    Returned.Raise();
}

void UISidePanel::OnDisabled() {
    IndicatorGroup::MainIndicatorRequestRefresh.Remove(this, &UISidePanel::RefreshMainIndicator);
    HudWindow::OnDisabled();
}

void UISidePanel::Extend() {
    Move(true);
    OnExtend.Raise();
}

void UISidePanel::ExtendIfRetracted() {
    if (!extended) Extend();
}

void UISidePanel::RetractIfExtended() {
    if (extended) Retract();
}

void UISidePanel::RefreshMainIndicator() {
    if (!mainIndicator) return;
    Handle<Indicator> badge = mainIndicator->Get<Indicator>();
    // The badge needs a retracted panel, an Indicator and a value above 0; if one is lacking, the
    // object is switched off.
    mainIndicator->SetActive(!extended && badge && badge->Value() > 0);
}

void UISidePanel::Move(bool out) {
    // A move cut short never reaches Arrive, so extending during a retraction raises no
    // OnRetracted.
    animationRoutine.Stop();
    // Must come before the next two calls, which both read it.
    extended = out;
    ShowArrow();
    RefreshMainIndicator();
    Vector2 min = out ? extendedMinAnchors : retractedMinAnchors;
    Vector2 max = out ? extendedMaxAnchors : retractedMaxAnchors;
    animationRoutine =
        Core::TarselHost()->StartRoutine(useMask ? ScaleMask(out ? maskHeight : 0) : LerpAnchors(min, max));
}

void UISidePanel::ShowArrow() {
    if (!buttonArrow) return;
    // With moving anchors the arrow is mirrored while extended; with a mask its image is hidden
    // instead.
    if (!useMask) return buttonArrow->SetLocalScale({extended ? -1.0f : 1.0f, 1, 1});
    if (Handle<Image> image = buttonArrow->Get<Image>()) image->SetEnabled(!extended);
}

// From 1 down to 0.
float UISidePanel::ShareLeft(double startTime) const {
    // With animationTime 0.4, a tenth of a second after the start gives 0.75. A time of zero or
    // less gives 0, so the loops are skipped and the panel jumps to its goal.
    return animationTime > 0 ? Clamp01(1 - float(Clock::RealTime() - startTime) / animationTime) : 0;
}

Routine UISidePanel::LerpAnchors(Vector2 min, Vector2 max) {
    // The button stays locked until this routine ends. If Move stops it early, the routine that
    // follows unlocks the button.
    if (extendOrRetractButton) extendOrRetractButton->SetInteractable(false);
    Vector2 startMin = retractablePanel->AnchorMin();
    Vector2 startMax = retractablePanel->AnchorMax();
    for (double start = Clock::RealTime(); ShareLeft(start) > 0;) {
        float left = ShareLeft(start);
        // The share left weighs the starting anchors, hence the goal comes first: 0.75 left means
        // a quarter of the way done.
        retractablePanel->SetAnchors(Lerp(min, startMin, left), Lerp(max, startMax, left));
        co_await NextFrame();
    }
    retractablePanel->SetAnchors(min, max);
    if (extendOrRetractButton) extendOrRetractButton->SetInteractable(true);
    Arrive();
}

// Each frame starts from the height of the one before, so it is quick at first and ends softly.
Routine UISidePanel::ScaleMask(float height) {
    Vector2 size = maskTransform->SizeDelta();
    for (double start = Clock::RealTime(); ShareLeft(start) > 0;) {
        // Growing from 0 to 100 with shares of 0.9 and then 0.8 gives 10 and then 28. The course
        // depends on the frame rate, but the end time does not.
        size.y = Lerp(height, size.y, ShareLeft(start));
        maskTransform->SetSizeDelta(size);
        co_await NextFrame();
    }
    maskTransform->SetSizeDelta({size.x, height});
    Arrive();
}

void UISidePanel::Arrive() {
    if (!extended) OnRetracted.Raise();
}

} // namespace Lotmark
