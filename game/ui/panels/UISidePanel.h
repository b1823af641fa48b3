#pragma once

#include "engine/ui/Selectable.h"
#include "framework/ui/windows/HudWindow.h"

namespace Lotmark {

// A part of the HUD that pulls out and back in real time, and shows a badge while it is in. It begins
// retracted, so its template is drawn that way.
class UISidePanel : public Nembrio::UI::HudWindow {
    DESCRIBED(UISidePanel)

public:
    inline static engine::Event<> Returned;    // a panel is on the screen again, so its badge must be right
    inline static engine::Event<> OnExtend;    // a panel begins to come out
    inline static engine::Event<> OnRetracted; // a panel is all the way in

    engine::Handle<engine::Selectable> extendOrRetractButton;
    engine::Handle<engine::RectTransform> buttonArrow;
    engine::Handle<engine::SceneObject> mainIndicator; // carries an Indicator
    float animationTime = 0;                           // seconds

    // Either the anchors of a panel move,
    engine::Handle<engine::RectTransform> retractablePanel;
    engine::Vector2 extendedMinAnchors;
    engine::Vector2 extendedMaxAnchors;
    engine::Vector2 retractedMinAnchors;
    engine::Vector2 retractedMaxAnchors;
    // or a mask grows from no height to this one.
    bool useMask = false;
    engine::Handle<engine::RectTransform> maskTransform;
    float maskHeight = 0;

    bool IsExtended() const { return extended; }
    void Extend();
    void Retract() { Move(false); }
    void ExtendOrRetract() { extended ? Retract() : Extend(); }
    void ExtendIfRetracted();
    void RetractIfExtended();
    void RefreshMainIndicator();

    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Move(bool out);
    void ShowArrow();
    engine::Routine LerpAnchors(engine::Vector2 min, engine::Vector2 max);
    engine::Routine ScaleMask(float height);
    float ShareLeft(double startTime) const;
    void Arrive();

    bool extended = false;
    engine::RunningRoutine animationRoutine;
};

} // namespace Lotmark
