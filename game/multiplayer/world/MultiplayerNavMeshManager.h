#pragma once

#include "engine/base/OnlyOne.h"
#include "framework/networking/NetworkingTypes.h"
#include "game/world/pedestrians/NavMeshManager.h"

namespace Nembrio::Networking {
class INetworkingView;
}

namespace NavMeshPedestrians {

class MultiplayerNavMeshAgent;

// The people that a room shares, all over the town. The master makes and spawns them wherever he is himself.
// Who comes later asks him once for all of them, and from then on hears each decision.
class MultiplayerNavMeshManager final : public Lotmark::NavMeshManager,
                                        public engine::OnlyOne<MultiplayerNavMeshManager> {
    DESCRIBED(MultiplayerNavMeshManager)

public:
    using Agent = engine::Handle<MultiplayerNavMeshAgent>;

    void Initialize() override;
    void Deinitialize() override;

    bool InitialSyncReceived() const { return initialSyncReceived; }
    Agent GetAgent(int id) const; // may be none

private:
    using Value = Nembrio::Networking::Value;

    void CreateAgentsPool() override;
    void GameplayState_LevelLoaded() override;
    void OnLevelUnload() override {}
    void GetSpawnPoints(Points& candidates) override;

    static std::vector<Agent> AgentsOfRoom();
    void Adopt(MultiplayerNavMeshAgent& agent);
    void OnObjectInstantiated(engine::Handle<Nembrio::Networking::INetworkingView> view);
    void OnMasterChanged();
    void CheckVisibility();
    void SetShown(bool shown);

    engine::Routine WaitForAgentsInstantiate();
    void OnMessageReceived(int id, const Value& first, const Value& second, const Value& third);
    void SendMessage_InitialSync();
    void OnMessage_InitialSync(engine::ByteView bytes);

    std::vector<engine::Subscription> subscriptions;
    bool initialSyncReceived = false;
    bool isShown = true;
};

} // namespace NavMeshPedestrians
