#pragma once

#include "game/multiplayer/world/AgentSyncData.h"
#include "game/world/pedestrians/agents/RagdollNavMeshAgent.h"

namespace Nembrio::Networking {
class NetworkingView;
}

namespace NavMeshPedestrians {

// A person whom a room shares. The master decides where he goes and how long he waits, and says so; each of
// the others walks a copy the same way at the same time.
class MultiplayerNavMeshAgent final : public Lotmark::RagdollNavMeshAgent {
    DESCRIBED(MultiplayerNavMeshAgent)

public:
    int ID() const override; // of his view
    bool IsWaiting() const { return isWaiting; }
    double TimeToMove() const { return timeToMove; } // on the shared clock
    AgentSyncData SyncData() const;

    bool IsShown() const { return isInLevel && !wasHit; }
    void SetInLevel(bool isIn); // else he is neither seen nor hit here

    void Initialize(engine::Handle<Lotmark::NavMeshManager> owner, std::string kind) override;
    void Spawn(Point point) override;
    void Move() override;
    void Stop() override;
    void Wait(float seconds) override;

    // For a copy. A record that names an unknown point changes nothing.
    void OnMessage_Spawn(const AgentSyncData& data);
    void OnMessage_TargetChanged(const AgentSyncData& data);
    void MoveAtTimestamp(double timestampToMove); // he stands until then
    void TakeOver();                              // this player has become master

    void OnCreated() override;
    void OnStarted() override;
    void OnDestroyed() override;
    void OnTriggerEnter(engine::Handle<engine::Collider> other) override;

private:
    void LoadConfiguration() override;
    void DestinationReached() override;
    void OnTargetChanged(int agentId, Point target, float delay) override;
    void Vanish() override;

    bool KnowsPointsOf(const AgentSyncData& data) const;
    Point PointOf(int pointID) const;
    void SpawnCopy(const AgentSyncData& data);
    void PlaceAs(const AgentSyncData& data);
    void WalkAs(const AgentSyncData& data);
    void Halt();
    void Reappear();
    void ShowSkins();
    void DespawnAfterTime();
    engine::Routine DespawnRoutine();
    engine::Routine IEMoveAtTimestamp();

    engine::Handle<Nembrio::Networking::NetworkingView> view;
    engine::RunningRoutine despawnRoutine, moveAtTimestamp;
    bool isWaiting = false;
    double timeToMove = 0;
    double ignoresKerbsUntil = 0; // game time
    bool isInLevel = true;
    bool wasHit = false; // by this player, since the last message about him
};

} // namespace NavMeshPedestrians
