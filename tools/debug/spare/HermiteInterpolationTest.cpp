/*
 * Replays records with a playback clock that runs in send time, apart from the receiver's clock.
 * InitializeSimulation fills the buffer, and the first step that finds a record only takes it and
 * sets both clocks. Later steps drop the records that the playback clock has passed, then follow
 * the curve to the next one or, with none left, guess on from the last. Each step ends by
 * measuring the lag between the clocks and hurrying if records have piled up.
 */
#include "tools/debug/spare/HermiteInterpolationTest.h"

#include "engine/base/Maths.h"
#include "engine/render/DebugDraw.h"
#include "game/multiplayer/cars/SnapshotPlayback.h"

namespace Working {

using namespace engine;

namespace {

constexpr float usualInterval = 0.1f;      // seconds between two records
constexpr float lagBeforeGuessing = 0.18f; // seconds
constexpr float lagBeforeHurrying = 0.25f;
constexpr float longestGuess = 1;

} // namespace

DESCRIBE(HermiteInterpolationTest) {
    c.Base<SnapshotReplay>().FIELD(bufferPositionColor).FIELD(extrapolationColor).FIELD(equationInstance);
    c.FIELD(useDoubleBuffer).FIELD(stopOnExtrapolation).METHOD(FeedEquation);
}

Vector3 HermiteInterpolationTest::Segment::At(float t) const {
    return Lotmark::Multiplayer::SnapshotPlayback::HermiteInterpolation(t, start, end, startVel, endVel);
}

void HermiteInterpolationTest::InitializeSimulation() {
    buffer.clear();
    (useDoubleBuffer ? doubleBuffer : buffer).assign(data.begin(), data.end());
    // Here the records wait in doubleBuffer until they are due. The infinite time lets the first
    // one through at once, because TakeFirst needs it in the buffer and only Play fetches more.
    if (useDoubleBuffer) {
        if (auto first = Receive(std::numeric_limits<float>::infinity())) buffer.push_back(*first);
    }
    bufferingState = true;
    useExtrapolation = false;
    extrapolateTime = 0;
}

void HermiteInterpolationTest::Step() {
    if (bufferingState)
        TakeFirst();
    else
        Play();
    AdvanceClock();
    networkingLagTime = internalNetworkingTime - interpolationBufferTime;
    CatchUp();
}

void HermiteInterpolationTest::TakeFirst() {
    // Still buffering, so the next step tries again.
    if (buffer.empty()) return;
    passed = buffer.front();
    buffer.pop_front();
    // One clock starts at the send time and the other at the receive time, so the lag begins as
    // the delay of this record.
    interpolationBufferTime = passed.sendTimestamp;
    internalNetworkingTime = passed.reciveTimestamp;
    bufferingState = false;
}

void HermiteInterpolationTest::Play() {
    if (useDoubleBuffer) {
        // Takes one record a step at most; others that are due wait for the next steps.
        if (auto arrived = Receive(internalNetworkingTime)) buffer.push_back(*arrived);
    }
    while (!buffer.empty()) {
        // A record at exactly the clock's time isn't passed yet: it is still the end of the curve,
        // reached at t = 1.
        bool isPassed = interpolationBufferTime > buffer.front().sendTimestamp;
        EndExtrapolation();
        if (!isPassed) return Interpolate(buffer.front());
        passed = buffer.front();
        buffer.pop_front();
    }
    // Until the lag is long enough the position is held. The playback clock stands still
    // meanwhile, as only Interpolate, EndExtrapolation and CatchUp move it on.
    if (networkingLagTime > lagBeforeGuessing) Extrapolate();
}

void HermiteInterpolationTest::Interpolate(const Record& next) {
    float span = next.sendTimestamp - passed.sendTimestamp;
    // Two records with the same send time would make the division below one by zero.
    if (Approximately(span, 0.0f)) span = usualInterval;
    // The curve wants tangents per unit of t, not per second, so a velocity of 20 becomes a
    // tangent of 2.
    segment = {passed.position, next.position, passed.velocity * usualInterval,
               next.velocity * usualInterval};
    // With records sent at 2.0 and 2.1 and the clock at 2.05, t is 0.5.
    simulatedPosition = segment.At((interpolationBufferTime - passed.sendTimestamp) / span);
    interpolationBufferTime += simulateStep;
}

void HermiteInterpolationTest::Extrapolate() {
    // The exchange sets the flag and tells whether the guessing had already begun, so the event is
    // raised once for each gap. The first guess covers the time since the passed record, and later
    // ones add a step.
    if (std::exchange(useExtrapolation, true)) {
        extrapolateTime += simulateStep;
    } else {
        if (stopOnExtrapolation) SimulationStateChanged.Raise(false);
        extrapolateTime = interpolationBufferTime - passed.sendTimestamp;
    }
    // After one second of guessing the position stays put, though extrapolateTime goes on growing.
    simulatedPosition = passed.position + passed.velocity * std::min(extrapolateTime, longestGuess);
}

void HermiteInterpolationTest::EndExtrapolation() {
    // The time spent guessing is handed to the playback clock once, when a record is there again,
    // and then cleared.
    if (std::exchange(useExtrapolation, false)) interpolationBufferTime += std::exchange(extrapolateTime, 0);
}

void HermiteInterpolationTest::CatchUp() {
    constexpr float gainPerRecord = 0.1f; // of a step, for each waiting record after the first
    bool hurries = buffer.size() > 2 || (buffer.size() == 2 && networkingLagTime > lagBeforeHurrying);
    // With four records waiting and a step of 0.02, the clock gains 0.02 * 0.1 * 3 = 0.006. At
    // least two records are waiting here, so the unsigned size less one can't wrap.
    if (hurries) interpolationBufferTime += simulateStep * gainPerRecord * float(buffer.size() - 1);
}

void HermiteInterpolationTest::FeedEquation() const {
    if (!equationInstance) return;
    equationInstance->startPos = passed.position;
    // Scaled as in Interpolate, to match endVel, which the segment holds already scaled.
    equationInstance->startVel = passed.velocity * usualInterval;
    equationInstance->endPos = segment.end;
    equationInstance->endVel = segment.endVel;
}

void HermiteInterpolationTest::Draw() const {
    float half = gizmoSize / 2;
    for (Vector3 arm : {Vector3{half, 0, half}, Vector3{half, 0, -half}})
        DebugDraw::Line(passed.position - arm, passed.position + arm, interpolatedPositionColor);
    // Marks t from 0.1 to 0.9, without the two ends.
    for (int i = 1; i < 10; ++i)
        DebugDraw::Sphere(segment.At(float(i) / 10), gizmoSize * 0.1f, bufferPositionColor);
    for (const Record& waiting : buffer)
        DebugDraw::Sphere(waiting.position, gizmoSize * 0.7f, bufferPositionColor);
    if (useExtrapolation) DebugDraw::Sphere(simulatedPosition, gizmoSize * 1.1f, extrapolationColor);
}

} // namespace Working
