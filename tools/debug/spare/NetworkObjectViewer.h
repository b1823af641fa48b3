#pragma once

#include "engine/base/Color.h"
#include "engine/scene/Component.h"
#include "framework/networking/NetworkObjectData.h"

namespace Lotmark::Multiplayer {

// For developers: shows recorded snapshots as rows of a table, and as marks while DebugDraw is on.
class NetworkObjectViewer final : public engine::Component {
    DESCRIBED(NetworkObjectViewer)

public:
    using Snapshot = Nembrio::Networking::NetworkObjectData;

    std::string dataFile;                                // in the data folder
    engine::Handle<engine::Component> transporterObject; // an INetworkDataTransporter

    // Columns.
    bool sendTimestamp = false;
    bool sendDelta = false;
    bool reciveTimestamp = false;
    bool reciveDelta = false;
    bool sendReciveDelta = false;
    // Columns and marks.
    bool position = false;
    bool predictedPosition = false;
    bool velocity = false;
    // Marks.
    bool drawGizmos = false; // any at all
    bool rotation = false;
    bool rotationExtrapolation = false;
    float rotationMagnitude = 0; // metres of the line for a rotation
    float vectorMagnitude = 1;   // scales the line for a velocity
    float gizmoSize = 1;         // metres
    int focusIndex = 0;
    int startRange = 0; // of the predicted positions
    int endRange = 0;

    engine::Color positionColor = engine::Color::Red();
    engine::Color rotationColor = engine::Color::White();
    engine::Color rotationExtrapolationColor = engine::Color::Black();
    engine::Color predictedPositionColor = engine::Color::Blue();
    engine::Color velocityColor = engine::Color::Yellow();
    engine::Color velocityModColor = engine::Color::Green();
    engine::Color velocityMidColor = engine::Color::Grey();
    engine::Color focusColor = {0, 1, 1, 1};

    const std::vector<Snapshot>& Snapshots() const { return data; }
    bool HasData() const { return !data.empty(); }
    void Load();
    void TransportData();

    // Each column ends with a tab; differences of time are rich text.
    std::string GetHeader() const;
    std::string GetString(int index) const;
    std::string GetSendDelta(int index) const;
    std::string GetReceiveDelta(int index) const;
    std::string GetSendReceiveDelta(int index) const;
    static std::string GetFormattedDeltaString(float delta);
    static std::string GetColor(float value, float min, float max); // from green to red, as RRGGBB
    bool IsValidTimestamp(int index) const;

    void OnFrame() override;

private:
    std::string Delta(int index, float Snapshot::*time) const;
    void DrawPose(int index) const;
    void DrawVelocity(int index) const;

    std::vector<Snapshot> data;
};

} // namespace Lotmark::Multiplayer
