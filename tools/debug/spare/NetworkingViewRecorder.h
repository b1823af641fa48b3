#pragma once

#include "engine/scene/Component.h"
#include "framework/networking/NetworkObjectData.h"

namespace Lotmark::Multiplayer {

// Something that has snapshots for a NetworkObjectViewer.
class INetworkDataTransporter {
public:
    virtual ~INetworkDataTransporter() = default;
    virtual std::vector<Nembrio::Networking::NetworkObjectData> Transport() const = 0;
};

// For developers: keeps the snapshots that the view on its object gets while DebugDraw is on, and saves them
// as "Data<view>.txt" when it is destroyed.
class NetworkingViewRecorder final : public engine::Component, public INetworkDataTransporter {
    DESCRIBED(NetworkingViewRecorder)

public:
    bool doNotSerialize = false; // it keeps none

    std::vector<Nembrio::Networking::NetworkObjectData> Transport() const override { return saveData; }

    void OnStarted() override;
    void OnDestroyed() override;

private:
    void Record(const Nembrio::Networking::NetworkObjectData& data);

    int viewID = -1;
    std::vector<Nembrio::Networking::NetworkObjectData> saveData;
};

// Pushes the body on its object with the arrow keys, so that there is a motion to record.
class NetworkingViewControllerTest final : public engine::Component {
    DESCRIBED(NetworkingViewControllerTest)

public:
    float force = 0; // m/s added in each frame

    void OnFrame() override;
};

} // namespace Lotmark::Multiplayer
