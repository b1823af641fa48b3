#include "framework/ui/effects/ShakeEffector.h"

#include "engine/base/Random.h"
#include "framework/ui/effects/EffectorKinds.h"

namespace Nembrio::Effects {

using namespace engine;
using namespace Internal;

DESCRIBE(ShakeEffector) {
    c.Base<TransformEffector>();
}

void ShakeEffector::ProcessPlayForward(float t, bool) {
    int octaves = DataAs<ShakeEffectorData>().OctaveCount();
    if (!(t > 0 && t < 1) || octaves < 1) return Reset();
    if (jolts.size() != std::size_t(octaves) + 1) DrawJolts();
    float place = t * float(octaves);
    int octave = std::min(int(place), octaves - 1);
    const Jolt& from = jolts[octave];
    const Jolt& to = jolts[octave + 1];
    ReportPosition(Lerp(from.offset, to.offset, place - float(octave)));
    ReportRotation(Lerp(from.rotation, to.rotation, place - float(octave)));
}

void ShakeEffector::Reset() {
    jolts.clear();
    ReportPosition({});
    ReportRotation({});
}

// The very first pass stands still during its first octave.
void ShakeEffector::DrawJolts() {
    int octaves = DataAs<ShakeEffectorData>().OctaveCount();
    jolts.assign(std::exchange(isFirstPass, false) ? 2 : 1, {});
    for (int octave = int(jolts.size()) - 1; octave < octaves; ++octave) {
        jolts.push_back(DrawJolt(1 - float(octave) / float(octaves)));
    }
}

ShakeEffector::Jolt ShakeEffector::DrawJolt(float strength) {
    auto& data = DataAs<ShakeEffectorData>();
    Random& random = Random::Shared();
    Vector3 degrees = Scale(lastRotationSigns, data.RotationAmplitude()) * strength;
    for (int axis = 0; axis < 3; ++axis) {
        float step = random.Range(0.3f, 0.8f);
        if (random.Range(0, 2) == 0) step = -step;
        lastPositionOnSphere[axis] = Repeat(lastPositionOnSphere[axis] + step + 1, 2) - 1;
        lastRotationSigns[axis] = degrees[axis] < 0 ? 1 : -1;
    }
    return {Scale(lastPositionOnSphere, data.PositionAmplitude()) * strength, Quaternion::Euler(degrees)};
}

} // namespace Nembrio::Effects
