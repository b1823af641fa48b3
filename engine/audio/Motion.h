#pragma once

#include "engine/base/Vector3.h"

#include <optional>

namespace engine {

// How fast a sound or the listener moves, told from its place in each frame.
class Motion {
public:
    void MoveTo(const Vector3& place, float seconds) {
        if (seconds <= 0) return;
        Vector3 measured = last ? (place - *last) / seconds : Vector3();
        last = place;
        bool hasTravelled = measured.LengthSquared() <= fastest * fastest;
        velocity = hasTravelled ? Lerp(velocity, measured, seconds / smoothing) : Vector3();
    }

    const Vector3& Velocity() const { return velocity; }

private:
    static constexpr float fastest = 150;    // metres per second; what is faster was put there
    static constexpr float smoothing = 0.1f; // seconds; frames and physics steps do not keep pace

    std::optional<Vector3> last;
    Vector3 velocity;
};

} // namespace engine
