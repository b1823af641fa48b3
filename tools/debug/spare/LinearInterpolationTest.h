#pragma once

#include "tools/debug/spare/SnapshotReplay.h"

namespace Working {

// Replays by reckoning on from the newest record that has arrived.
class LinearInterpolationTest final : public SnapshotReplay {
    DESCRIBED(LinearInterpolationTest)

public:
    engine::Color currentPositionColor = engine::Color::Black();
    bool calculateAngularVelocity = false; // bends the way, and glides towards the result
    float velocityCorrectionVal = 4;       // degrees of bend for each unit of angular velocity
    float lerpValue = 1;                   // share of the gap that closes in a second

    void InitializeSimulation() override;
    void ResetNetworkingTime(); // to when the present record arrived

private:
    void Step() override;
    void Draw() const override;
    void Reckon(const Record& from);

    std::optional<Record> currentData;
};

} // namespace Working
