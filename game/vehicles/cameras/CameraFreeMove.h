#pragma once

#include "engine/ui/EventHandler.h"
#include "framework/ui/windows/HudWindow.h"

namespace OrbitingFollowCamera {

class CameraBehaviour;
class RelativePosition;

// The window behind all others: a drag on it orbits the camera, a pinch or the mouse wheel changes its
// distance.
class CameraFreeMove : public Nembrio::UI::HudWindow, public engine::EventHandler {
    DESCRIBED(CameraFreeMove)

public:
    engine::Handle<CameraBehaviour> behaviour;
    bool freeMoveEnabled = false; // of the orbit

    bool IsHeld() const { return !touches.empty(); }
    void SwitchTo(engine::Handle<RelativePosition> position); // its limits count from now on

    engine::Event<> StartDrag;             // the player takes the camera away from its view
    engine::Event<> CameraMoved;           // and lets go
    inline static engine::Event<> Clicked; // where nothing lies over the picture

    void OnDragBegin(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnDragEnd(engine::PointerEvent& event) override;
    void OnPointerClick(engine::PointerEvent& event) override;
    void OnScroll(engine::PointerEvent& event) override;
    void OnDisabled() override;

private:
    struct Finger {
        int id;
        engine::Vector2 position; // pixels
    };

    void Orbit(engine::Vector2 movement);
    void SpringBack(); // a restricted view, to its own angles
    void Pinch();
    void ZoomTowards(float change, float share);
    float SquaredSpread() const;

    engine::Handle<RelativePosition> view;
    std::vector<Finger> touches; // in the order in which they began
    float lastSqrMagnitude = 0;
};

} // namespace OrbitingFollowCamera
