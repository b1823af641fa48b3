/*
 * Loads a recording and moves a replay through it in fixed time steps. Derived classes fill in
 * Step and Draw and have AdvanceClock and Receive to work with. LoadData must come first, as
 * Simulate does nothing with fewer than two records.
 */
#include "tools/debug/spare/SnapshotReplay.h"

#include "engine/base/Maths.h"
#include "engine/base/Random.h"
#include "engine/render/DebugDraw.h"
#include "framework/core/logging/Log.h"
#include "tools/debug/spare/RecordingFile.h"

namespace Working {

using namespace engine;

DESCRIBE(SnapshotReplay) {
    c.Base<Component, Lotmark::Multiplayer::INetworkDataTransporter>();
    c.FIELD(gizmoSize).FIELD(interpolatedPositionColor).FIELD(realtimePositionColor).FIELD(dataFile);
    c.FIELD(simulateStep).FIELD(lag).FIELD(startTime).FIELD(timeOffset).FIELD(followCamera);
    c.METHOD(LoadData).METHOD(OptimizeData).METHOD(InitializeSimulation).METHOD(Simulate);
}

void SnapshotReplay::LoadData() {
    // A file that can't be read says so itself, and leaves this one record, which no sender makes.
    constexpr float never = -std::numeric_limits<float>::infinity();
    // Load leaves the records alone when it fails, so finding this time again afterwards means
    // that the error is already in the log.
    data.assign(1, {});
    data[0].sendTimestamp = never;
    Lotmark::Multiplayer::RecordingFile::Load(dataFile, data);
    if (data.size() >= 2) return;
    if (data.empty() || data[0].sendTimestamp != never)
        Nembrio::Log::ErrorFormat("The recording '{0}' has fewer than two records", dataFile);
    data.clear();
}

void SnapshotReplay::OptimizeData() {
    std::vector<Record> kept;
    for (const Record& record : data) {
        // Compared with the last one kept, so only neighbours count: the times 1, 1, 2, 1 become
        // 1, 2, 1.
        if (!Approximately(record.sendTimestamp, kept.empty() ? -1 : kept.back().sendTimestamp))
            kept.push_back(record);
    }
    data = std::move(kept);
}

void SnapshotReplay::Simulate() {
    if (data.size() >= 2) Step();
}

void SnapshotReplay::AdvanceClock() {
    // Taken before the clock moves, so the position belongs to the time at which the step began.
    realtimePosition = RecordedPosition(internalNetworkingTime);
    internalNetworkingTime += simulateStep;
}

std::optional<SnapshotReplay::Record> SnapshotReplay::Receive(float time) {
    // Drawn anew in each call: with a lag of 0.2, a record stamped 1.0 is held back until some
    // time between 1.0 and 1.2. Only the front is tested, so a late record also holds up those
    // behind it.
    float delay = Random::Shared().Value() * lag;
    if (doubleBuffer.empty() || doubleBuffer.front().reciveTimestamp > time - delay) return std::nullopt;
    Record first = doubleBuffer.front();
    doubleBuffer.pop_front();
    return first;
}

Vector3 SnapshotReplay::RecordedPosition(float sendTime) const {
    // Needs two records. With the times 0, 1 and 2, a time of 1.5 gives the middle between the
    // last two positions.
    std::size_t next = 1;
    while (next + 1 < data.size() && data[next].sendTimestamp < sendTime) ++next;
    const Record &from = data[next - 1], &to = data[next];
    float span = to.sendTimestamp - from.sendTimestamp;
    // Records with equal times would divide by zero here, so the later one is taken as it is.
    return span > 0 ? Lerp(from.position, to.position, Clamp01((sendTime - from.sendTimestamp) / span))
                    : to.position;
}

void SnapshotReplay::OnFrame() {
    if (!DebugDraw::isOn || !HasData()) return;
    DebugDraw::Sphere(simulatedPosition, gizmoSize, interpolatedPositionColor);
    DebugDraw::Sphere(realtimePosition, gizmoSize, realtimePositionColor);
    Draw();
}

} // namespace Working
