#pragma once

#include "framework/ui/effects/TransformEffector.h"

namespace Nembrio::Effects {

// Turns its object from one set of angles to another, by the whole way between them.
class RotateEffector final : public TransformEffector {
    DESCRIBED(RotateEffector)

public:
    bool AssignData(std::unique_ptr<Internal::EffectorData> description) override;
    void ProcessPlayForward(float t, bool transition) override;
    void Reset() override { controlPoints.clear(); }

private:
    void BuildControlPoints();

    std::vector<engine::Quaternion> controlPoints; // empty until the next step needs them
};

} // namespace Nembrio::Effects
