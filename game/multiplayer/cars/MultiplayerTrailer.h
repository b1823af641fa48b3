#pragma once

#include "game/multiplayer/cars/NetworkingViewController.h"

namespace Lotmark::Multiplayer {

class MultiplayerCarController;

// The networked object that stands for a trailer of a player's car. The body that it moves is the car's.
class MultiplayerTrailer final : public NetworkingViewController {
    DESCRIBED(MultiplayerTrailer)

public:
    int trailerId = 0; // among the trailers of its owner's car

    const engine::Handle<MultiplayerCarController>& Car() const { return car; } // once it is bound
    void Bind(engine::Handle<MultiplayerCarController> towing, engine::Handle<engine::RigidBody> body);

    void OnStarted() override;
    void OnDestroyed() override;

private:
    void MoveBody(const SnapshotPlayback::Pose& pose) override;

    engine::Handle<MultiplayerCarController> car;
    engine::Vector3 hitch; // the trailer's origin, seen from the car
};

} // namespace Lotmark::Multiplayer
