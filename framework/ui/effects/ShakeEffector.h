#pragma once

#include "framework/ui/effects/TransformEffector.h"

namespace Nembrio::Effects {

// Jolts its object about at random, less and less towards the end. At both ends it is at rest.
class ShakeEffector final : public TransformEffector {
    DESCRIBED(ShakeEffector)

public:
    void ProcessPlayForward(float t, bool transition) override;
    void Reset() override;

private:
    struct Jolt {
        engine::Vector3 offset;
        engine::Quaternion rotation;
    };

    void DrawJolts();
    Jolt DrawJolt(float strength);

    std::vector<Jolt> jolts; // of this pass: where each octave begins, and where the last one ends
    engine::Vector3 lastPositionOnSphere; // -1..1 on each axis
    engine::Vector3 lastRotationSigns;
    bool isFirstPass = true;
};

} // namespace Nembrio::Effects
