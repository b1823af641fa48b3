#pragma once

namespace Lotmark::Garage {

// The pace of the garage's slides and camera moves: slow at both ends, and equal at every frame rate.
//
//     for (Glide glide(3); glide.Advance(FrameTime());) { Place(glide.Progress()); co_await NextFrame(); }
class Glide {
public:
    static constexpr float usualSpeed = 3; // takes 1.2 seconds

    // One that brakes is slower in its second half.
    explicit Glide(float speed = usualSpeed, bool brakes = true) : speed(speed), brakes(brakes) {}

    bool Advance(float seconds); // false when it had arrived already
    float Progress() const;      // 0 to 1

private:
    float After(float progress) const;

    float speed;
    bool brakes;
    float reached = 0;  // by the last whole step
    float stepsDue = 0; // below 1 between two calls
};

} // namespace Lotmark::Garage
