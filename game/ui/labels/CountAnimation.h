#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// Counts a shown number towards a new one while a transform swells or shrinks. It runs in real time, as
// routines of its owner; a new count runs beside an older one and has the last word.
class CountAnimation : public engine::Described {
    DESCRIBED(CountAnimation)

public:
    enum class HoldClock { Game, Real };
    struct Pulse {
        engine::Vector3 scale;
        float seconds = 0;     // to get there
        float holdSeconds = 0; // before it snaps back
        HoldClock holdClock = HoldClock::Real;
    };

    // The scale that the transform has now is the one it comes back to.
    void Attach(engine::Handle<engine::Component> newOwner, engine::Handle<engine::Transform> newScaled,
                engine::Delegate<void(int)> newShow);
    engine::Vector3 BaseScale() const { return baseScale; }

    void Play(int from, int to, float seconds, const Pulse& pulse);
    void Finish(); // jumps to the end of what is under way

private:
    engine::Routine Count(int from, int to, float seconds);
    engine::Routine Scale(Pulse pulse);

    engine::Handle<engine::Component> owner;
    engine::Handle<engine::Transform> scaled;
    engine::Delegate<void(int)> show;
    engine::Vector3 baseScale = {1, 1, 1};
    int lastTarget = 0;
    int running = 0; // routines
};

} // namespace Lotmark
