/*
 * Samples a Hermite curve through the same function that SnapshotPlayback offers the game, so what
 * is seen here is the formula in real use.
 */
#include "tools/debug/spare/HermiteEquationTest.h"

#include "game/multiplayer/cars/SnapshotPlayback.h"

#include <cmath>

namespace Working {

using namespace engine;

DESCRIBE(HermiteEquationTest) {
    c.Base<Component>().FIELD(startPos).FIELD(startVel).FIELD(endPos).FIELD(endVel).FIELD(interpolationTime);
    c.FIELD(resolution).FIELD(extendRange).FIELD(range).FIELD(size);
    c.FIELD(positionColor).FIELD(velocityColor).FIELD(lineColor).FIELD(interpolationColor);
}

Vector3 HermiteEquationTest::PointAt(float t) const {
    return Lotmark::Multiplayer::SnapshotPlayback::HermiteInterpolation(t, startPos, endPos, startVel,
                                                                        endVel);
}

std::vector<Vector3> HermiteEquationTest::CalculatePoints() const {
    float start = extendRange ? range.x : 0;
    // Rounded, since a float product just under a whole number would lose a point if cut. With
    // resolution 10 and a range from -0.2 to 1.2 this gives 14 points, the last at 1.1: the end
    // itself is left out.
    int count = extendRange ? int(std::nearbyint(float(resolution) * (range.y - range.x))) : resolution;
    std::vector<Vector3> points;
    for (int i = 0; i < count; ++i) points.push_back(PointAt(start + float(i) / float(resolution)));
    return points;
}

} // namespace Working
