#pragma once

#include "engine/base/Color.h"
#include "engine/scene/Component.h"

namespace Working {

// Samples the cubic curve between two points with their tangents.
class HermiteEquationTest final : public engine::Component {
    DESCRIBED(HermiteEquationTest)

public:
    engine::Vector3 startPos, startVel, endPos, endVel;
    float interpolationTime = 0;
    int resolution = 10; // points from 0 up to 1
    bool extendRange = false;
    engine::Vector2 range; // from, to; in place of 0 to 1

    // For a viewer.
    engine::Color positionColor = engine::Color::Green();
    engine::Color velocityColor = engine::Color::Blue();
    engine::Color lineColor = engine::Color::Yellow();
    engine::Color interpolationColor = engine::Color::Red();
    float size = 0;

    std::vector<engine::Vector3> CalculatePoints() const;
    engine::Vector3 GetInterpolationPoint() const { return PointAt(interpolationTime); }

private:
    engine::Vector3 PointAt(float t) const;
};

} // namespace Working
