#pragma once

#include "framework/networking/NetworkObjectData.h"

#include <array>
#include <optional>

namespace Lotmark::Multiplayer {

// Turns the snapshots of one object into a pose for each physics step. Its clock runs a little slow while
// snapshots are lacking and fast while they pile up, and so settles just behind the newest.
class SnapshotPlayback {
public:
    using Snapshot = Nembrio::Networking::NetworkObjectData;

    static constexpr int BufferDataSize = 16;
    static constexpr int DelayListSize = 10;
    static constexpr double lagCompensationThreshold = 0.24; // seconds behind, from which it hurries
    static constexpr float teleportDistance = 10;            // metres between two snapshots

    struct Pose {
        engine::Vector3 position;
        engine::Quaternion rotation;
        bool isJump = false;
    };

    // Whether it has been on its way for less than 10 s; if not, the two clocks differ.
    static bool TimestampValid(const Snapshot& data) {
        return std::abs(data.reciveTimestamp - data.sendTimestamp) < 10;
    }
    // The velocities are per segment, not per second.
    static engine::Vector3 HermiteInterpolation(float t, const engine::Vector3& start,
                                                const engine::Vector3& end,
                                                const engine::Vector3& startVelocity,
                                                const engine::Vector3& endVelocity);
    // Where a turn that led from `first` to `second` has come at `time`.
    static engine::Quaternion RotationExtrapolation(const engine::Quaternion& first, double firstTime,
                                                    const engine::Quaternion& second, double secondTime,
                                                    double time);

    // `now` is the shared clock. A snapshot that is no newer than the last is dropped.
    void BufferData(const Snapshot& data, double now);
    void ClearBuffer(); // playing begins anew with the next snapshot
    // None while it waits for its first snapshot.
    std::optional<Pose> Step(double now, float seconds);

    int BufferedCount() const { return count; }
    std::optional<Snapshot> GetLastBufferedData() const;
    double LastSent() const { return lastBufferTime.value_or(0); } // at which the newest was taken
    double ShownTime() const { return clock; }
    double AverageDelay() const; // seconds that the last snapshots were on their way

private:
    const Snapshot& Next() const { return buffer[first]; }
    Snapshot TakeNext();
    void BeginWithNext(double time);
    Pose Interpolate() const;
    Pose Extrapolate() const;
    float Hurry(double delay) const;

    std::array<Snapshot, BufferDataSize> buffer; // a ring
    int first = 0;
    int count = 0;
    int insertCount = 0;
    std::array<double, DelayListSize> delayList = {};
    std::optional<double> lastBufferTime; // at which the newest was sent
    double lastArrival = 0;

    bool isBuffering = true;
    double clock = 0;
    Snapshot start; // the last one that the clock has passed
    std::optional<Snapshot> beforeStart;
    engine::Vector3 shown; // in the last step
};

} // namespace Lotmark::Multiplayer
