#pragma once

#include "engine/scene/Component.h"

namespace Nembrio::Networking {
class IPlayer;
}

namespace Lotmark {

class Chunk;

// Loads the chunks around the player's car and unloads those left behind. It hides the loading window once
// level, car and chunks are there.
class ChunksLoader final : public engine::Component {
    DESCRIBED(ChunksLoader)

public:
    std::vector<engine::Handle<Chunk>> chunks;

    inline static bool chunksLoaded = false;       // none is missing around the player
    inline static engine::Event<> LoadingFinished; // once for each load of a level, before the window hides

    float ViewDistance() const { return spawnDistance; }
    void SetViewDistance(float metres); // chunks go a tenth further out than they come

    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;

private:
    void FollowTier(); // the player may choose another quality in the pause
    void HandlePlayerConnected(const engine::Ref<Nembrio::Networking::IPlayer>& connected);
    void HandleLevelWillUnload();
    void HandleLevelStartsLoading();
    void HandleVehicleLoaded();
    void HandleLevelLoaded();
    void HandleGameplayLeft();

    void FindCarPlacement();
    void UpdateChunks(const engine::Vector3& centre);
    void TryHideLoadingScreen();

    float spawnDistance = 200; // metres
    float despawnDistance = 220;
    engine::Handle<engine::Transform> player; // before there is a car, the place where it will stand
    std::vector<engine::Handle<Chunk>> chunksToShow;

    bool isFindingCarPlacement = false;
    bool isLevelLoaded = false;
    bool isLevelWaiting = false; // for LoadingFinished
    engine::Subscription leaving;
};

} // namespace Lotmark
