/*
 * Replays by carrying the newest record forward along its velocity, with no buffer between
 * records. Each step takes a due record if there is one, reckons from the one it holds, and only
 * then moves the clock.
 */
#include "tools/debug/spare/LinearInterpolationTest.h"

#include "engine/base/Maths.h"
#include "engine/render/DebugDraw.h"

namespace Working {

using namespace engine;

DESCRIBE(LinearInterpolationTest) {
    c.Base<SnapshotReplay>().FIELD(currentPositionColor).FIELD(calculateAngularVelocity);
    c.FIELD(velocityCorrectionVal).FIELD(lerpValue).METHOD(ResetNetworkingTime);
}

void LinearInterpolationTest::InitializeSimulation() {
    doubleBuffer.assign(data.begin(), data.end());
    // The infinite time hands over the first record at once, so there is one to reckon from.
    currentData = Receive(std::numeric_limits<float>::infinity());
}

void LinearInterpolationTest::ResetNetworkingTime() {
    if (currentData) internalNetworkingTime = currentData->reciveTimestamp;
}

void LinearInterpolationTest::Step() {
    if (auto arrived = Receive(internalNetworkingTime)) currentData = arrived;
    if (currentData) Reckon(*currentData);
    AdvanceClock();
}

void LinearInterpolationTest::Reckon(const Record& from) {
    // Counted from the send time, so the way covered in transit is included: sent at 4.0 and
    // reckoned at 4.3, a velocity of 10 leads by 3.
    float seconds = internalNetworkingTime - from.sendTimestamp;
    if (!calculateAngularVelocity) {
        simulatedPosition = from.position + from.velocity * seconds;
        return;
    }
    Vector3 bent = Quaternion::Euler(from.angularVelocity * velocityCorrectionVal) * from.velocity;
    // Clamped so that a large lerpValue can't overshoot. With 1 and a step of 0.02, each step
    // closes 2% of the gap.
    simulatedPosition =
        Lerp(simulatedPosition, from.position + bent * seconds, Clamp01(lerpValue * simulateStep));
}

void LinearInterpolationTest::Draw() const {
    if (currentData) DebugDraw::Sphere(currentData->position, gizmoSize, currentPositionColor);
}

} // namespace Working
