#pragma once

namespace Kordyn {

// Passes torque between engine and gearbox, as much as its plates can hold.
class Clutch {
public:
    // What turns on one side of it.
    struct Shaft {
        float speed = 0;   // rad/s
        float inertia = 0; // kg·m²
        float impulse = 0; // N·m·s that drive it in this step
    };

    float maxTorque = 0; // N·m
    float speedDiff = 0; // rad/s that the engine was faster at the last step

    float GetClutchPosition() const { return position; } // 0 open, 1 closed
    void SetClutchPosition(float value) { position = value; }

    // The impulse from the engine to the gearbox that gives both one speed within the step, or the most that
    // it can pass. `wheels` is taken behind the gears, which turn `ratio` times slower.
    float GetDragImpulse(const Shaft& engine, const Shaft& wheels, float ratio, float seconds);

private:
    float position = 0;
};

} // namespace Kordyn
