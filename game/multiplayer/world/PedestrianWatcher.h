#pragma once

#include "framework/networking/NetworkingView.h"

namespace Lotmark::Multiplayer {

class VisibilityReporter;

// Makes a person who keeps to the lanes a networked object. The master walks him and tells when he comes and
// goes; for the others he glides after the snapshots.
class PedestrianWatcher final : public engine::Component {
    DESCRIBED(PedestrianWatcher)

public:
    using Snapshot = Nembrio::Networking::NetworkObjectData;

    engine::Handle<Nembrio::Networking::NetworkingView> view;
    float fixPositionTreshold = 10; // metres from which he jumps

    void SetPosition(const Snapshot& data);
    // Moves a snapshot on along its heading, at the pace at which it has left the last one.
    Snapshot AddAccelerationPrediction(const Snapshot& data,
                                       const engine::Ref<Nembrio::Networking::NetworkInputData>& input,
                                       float seconds);
    bool CanDisablePedestrian() const; // nobody has seen him for long, and nobody is near

    void OnStarted() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Announce(bool active);

    engine::Handle<VisibilityReporter> visibilityReporter;
    std::optional<Snapshot> lastObjectData;
    bool fullyLoaded = false;
};

} // namespace Lotmark::Multiplayer
