#include "framework/ui/effects/RotateEffector.h"

#include "framework/ui/effects/EffectorKinds.h"

namespace Nembrio::Effects {

using namespace engine;
using namespace Internal;

DESCRIBE(RotateEffector) {
    c.Base<TransformEffector>();
}

bool RotateEffector::AssignData(std::unique_ptr<EffectorData> description) {
    Reset();
    return TransformEffector::AssignData(std::move(description));
}

// Rotations blend by the short way, so neighbours must lie less than half a turn apart.
void RotateEffector::BuildControlPoints() {
    constexpr float segmentDegrees = 80; // at least; less than twice that
    auto& data = DataAs<RotateEffectorData>();
    Vector3 way = data.TargetRotation() - data.StartRotation();
    float widest = std::max({std::abs(way.x), std::abs(way.y), std::abs(way.z)});
    int segments = std::max(int(widest / segmentDegrees), 1);
    for (int i = 0; i <= segments; ++i) {
        controlPoints.push_back(Quaternion::Euler(data.StartRotation() + way * (float(i) / float(segments))));
    }
}

void RotateEffector::ProcessPlayForward(float t, bool) {
    if (controlPoints.empty()) BuildControlPoints();
    std::size_t segments = controlPoints.size() - 1;
    float place = Clamp01(t) * float(segments);
    std::size_t segment = std::min(std::size_t(place), segments - 1);
    ReportRotation(Lerp(controlPoints[segment], controlPoints[segment + 1], place - float(segment)));
}

} // namespace Nembrio::Effects
