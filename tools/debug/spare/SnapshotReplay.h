#pragma once

#include "engine/base/Color.h"
#include "engine/scene/Component.h"
#include "tools/debug/spare/NetworkingViewRecorder.h"

#include <deque>

namespace Working {

// Base of the ways to play a recording of snapshots back, step by step.
class SnapshotReplay : public engine::Component, public Lotmark::Multiplayer::INetworkDataTransporter {
    DESCRIBED(SnapshotReplay)

public:
    using Record = Nembrio::Networking::NetworkObjectData;

    float gizmoSize = 1; // metres
    engine::Color interpolatedPositionColor = engine::Color::Green();
    engine::Color realtimePositionColor = {0, 1, 1, 1};
    std::string dataFile = "HermiteData.txt"; // in the data folder
    float simulateStep = 0.02f;               // seconds
    float lag = 0;                            // seconds by which a record may come late

    // For whoever drives the replay.
    float startTime = 0;
    float timeOffset = 0;
    bool followCamera = false;
    bool SimulationEnabled = false;

    std::vector<Record> data;
    engine::Vector3 simulatedPosition;
    engine::Vector3 realtimePosition; // where the sender really was
    float internalNetworkingTime = 0; // the receiver's clock

    void LoadData();     // a file that holds fewer than two records logs one error and leaves none
    void OptimizeData(); // drops records that repeat a send time
    bool HasData() const { return !data.empty(); }
    std::vector<Record> Transport() const override { return data; }

    virtual void InitializeSimulation() {}
    void Simulate();

    void OnFrame() override;

protected:
    virtual void Step() {}
    virtual void Draw() const {}
    void AdvanceClock();
    std::optional<Record> Receive(float time); // the next one, if it has arrived by then

    std::deque<Record> doubleBuffer; // not yet received

private:
    engine::Vector3 RecordedPosition(float sendTime) const;
};

} // namespace Working
