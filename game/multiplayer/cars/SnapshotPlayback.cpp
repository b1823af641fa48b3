/*
 * Buffers the snapshots of one object and plays them back against a clock of its own. BufferData
 * files each newer snapshot in a ring. Step moves the clock on, takes out what it has passed, and
 * blends between `start` and the next snapshot, or guesses ahead from `start` when the ring is
 * empty. Send times in the ring must rise strictly, as the blend divides by their difference.
 */
#include "game/multiplayer/cars/SnapshotPlayback.h"

#include <numeric>

namespace Lotmark::Multiplayer {

using namespace engine;

namespace {

constexpr double longestGuess = 1;     // seconds
constexpr double clockRestartStep = 1; // seconds; no correction sets the shared clock back so far
constexpr float drivingSpeed = 8;      // m/s; slower, it may really have turned back
constexpr float longestWait = 5;       // metres

} // namespace

Vector3 SnapshotPlayback::HermiteInterpolation(float t, const Vector3& start, const Vector3& end,
                                               const Vector3& startVelocity, const Vector3& endVelocity) {
    float square = t * t, cube = square * t;
    return start + (end - start) * (3 * square - 2 * cube) + startVelocity * (cube - 2 * square + t) +
           endVelocity * (cube - square);
}

Quaternion SnapshotPlayback::RotationExtrapolation(const Quaternion& first, double firstTime,
                                                   const Quaternion& second, double secondTime, double time) {
    if (secondTime == firstTime) return second;
    float degrees = 0;
    Vector3 axis;
    (second * first.Inverse()).ToAngleAxis(degrees, axis);
    // A turn of 350 degrees is taken as -10, or the guess would spin the long way round. With 10
    // degrees in 0.1 s, a time 0.15 s after the first gives a share of 1.5, and so 15 degrees.
    if (degrees > 180) degrees -= 360;
    auto share = float((time - firstTime) / (secondTime - firstTime));
    return Quaternion::AngleAxis(std::fmod(share * degrees, 360.0f), axis) * first;
}

void SnapshotPlayback::BufferData(const Snapshot& data, double now) {
    // After a restart of the shared clock the new send times lie below the last one. Without this
    // reset the next test would drop them until they had caught up.
    if (data.reciveTimestamp < lastArrival - clockRestartStep) {
        lastBufferTime.reset();
        ClearBuffer();
    }
    if (lastBufferTime && data.sendTimestamp <= *lastBufferTime) return;
    lastBufferTime = data.sendTimestamp;
    lastArrival = data.reciveTimestamp;
    // A full ring is thrown away rather than played late: Step begins anew with the snapshot added
    // here.
    if (count == BufferDataSize) ClearBuffer();

    Snapshot& added = buffer[(first + count++) % BufferDataSize] = data;
    if (insertCount < 2) added.velocity.y = 0; // a new car is still dropping onto its wheels
    delayList[insertCount++ % DelayListSize] = now - data.sendTimestamp;
}

// Keeps lastBufferTime and insertCount, so older snapshots are still refused and the levelling of
// the first two is not repeated.
void SnapshotPlayback::ClearBuffer() {
    count = 0;
    isBuffering = true;
}

std::optional<SnapshotPlayback::Snapshot> SnapshotPlayback::GetLastBufferedData() const {
    if (count == 0) return std::nullopt;
    return buffer[(first + count - 1) % BufferDataSize];
}

double SnapshotPlayback::AverageDelay() const {
    int samples = std::min(insertCount, DelayListSize);
    return samples == 0 ? 0 : std::accumulate(delayList.begin(), delayList.begin() + samples, 0.0) / samples;
}

std::optional<SnapshotPlayback::Pose> SnapshotPlayback::Step(double now, float seconds) {
    if (isBuffering) {
        // The later of the two times counts the journey in: a snapshot that took 0.1 s is first
        // shown 0.1 s further on, in the next step.
        if (count > 0) BeginWithNext(std::max(Next().reciveTimestamp, Next().sendTimestamp));
        return std::nullopt;
    }
    // What lies behind a jump is played from its beginning: nothing is known of the way there.
    while (count > 0) {
        if (Distance(start.position, Next().position) > teleportDistance) {
            BeginWithNext(Next().sendTimestamp);
            return Pose{start.position, start.rotation, true};
        }
        // One step may pass several snapshots. After the loop the clock lies between `start` and
        // the next, so the blend gets a share from 0 up to 1.
        if (clock < Next().sendTimestamp) break;
        beforeStart = std::exchange(start, TakeNext());
    }

    Pose pose = count > 0 ? Interpolate() : Extrapolate();
    // After a guess that went too far it waits for the truth to catch up, and does not jerk back.
    if (start.velocity.Length() > drivingSpeed && Dot(pose.position - shown, start.velocity) < 0 &&
        Distance(pose.position, shown) < longestWait)
        pose.position = shown;
    shown = pose.position;
    // With nothing to play towards the clock slows: a step of 0.02 s moves it 0.018 s, or 0.01 s
    // when `start` is all there is to guess from.
    float pace = count > 0 ? 1 + Hurry(now - clock) : beforeStart ? 0.9f : 0.5f;
    clock += pace * seconds;
    return pose;
}

SnapshotPlayback::Snapshot SnapshotPlayback::TakeNext() {
    --count;
    return buffer[std::exchange(first, (first + 1) % BufferDataSize)];
}

void SnapshotPlayback::BeginWithNext(double time) {
    start = TakeNext();
    beforeStart.reset();
    shown = start.position;
    clock = time;
    isBuffering = false;
}

SnapshotPlayback::Pose SnapshotPlayback::Interpolate() const {
    const Snapshot& next = Next();
    float duration = next.sendTimestamp - start.sendTimestamp;
    auto t = float((clock - start.sendTimestamp) / duration);
    return {HermiteInterpolation(t, start.position, next.position, start.velocity * duration,
                                 next.velocity * duration),
            Slerp(start.rotation, next.rotation, Clamp01(t))};
}

SnapshotPlayback::Pose SnapshotPlayback::Extrapolate() const {
    double ahead = clock - start.sendTimestamp;
    double interval = beforeStart ? start.sendTimestamp - beforeStart->sendTimestamp : 0;
    // Without two snapshots less than 1 s apart no turn is known: it goes straight on for at most
    // 1 s and then stands.
    if (interval <= 0 || interval >= longestGuess)
        return {start.position + start.velocity * float(std::min(ahead, longestGuess)), start.rotation};

    // The chord of an arc turns half as far as what drives along it.
    ahead = std::min(ahead, longestGuess - interval);
    Vector3 way = (beforeStart->velocity + start.velocity) * float(ahead / 2);
    Quaternion bend =
        Quaternion::AngleAxis(ToDegrees(start.angularVelocity.y * float(ahead / 2)), Vector3::Up());
    return {start.position + bend * way,
            RotationExtrapolation(beforeStart->rotation, beforeStart->sendTimestamp, start.rotation,
                                  start.sendTimestamp, start.sendTimestamp + ahead)};
}

float SnapshotPlayback::Hurry(double delay) const {
    // With fewer than two waiting it would soon run out. At 0.3 s behind and three waiting, a step
    // of 0.02 s moves the clock 0.03 s.
    if (delay <= lagCompensationThreshold || count < 2) return 0;
    return count == 2 ? 0.2f : 0.5f;
}

} // namespace Lotmark::Multiplayer
