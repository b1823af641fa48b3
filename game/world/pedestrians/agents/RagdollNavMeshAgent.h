#pragma once

#include "framework/core/properties/SmartProperty.h"
#include "game/world/pedestrians/agents/BaseNavMeshAgent.h"

namespace engine {
class ParticleSystem;
}

namespace Lotmark {

// A person whose steps follow his speed, and whom the player's car can hit.
class RagdollNavMeshAgent : public BaseNavMeshAgent {
    DESCRIBED(RagdollNavMeshAgent)

public:
    inline static engine::Event<> OnPlayerHit; // in the open world, outside of lessons

    // The text with which a mission fails.
    engine::Ref<Nembrio::SmartProperty<std::string>> EndGameAnimationLocaleKey();
    void SetEndGameAnimationLocaleKey(engine::Ref<Nembrio::SmartProperty<std::string>> property);

    engine::Handle<engine::SceneObject> ragdollRoot;
    engine::Handle<engine::ParticleSystem> puff; // in which he goes; may be none
    std::string playerTag = "Player";
    std::string endGameAnimationFailTextKey = "UIFailScreenPedestrian";

    void Initialize(engine::Handle<NavMeshManager> owner, std::string kind) override;
    void Spawn(Point point) override;
    void Move() override { SetStopped(false); }
    void Stop() override { SetStopped(true); }
    void Despawn() override;
    void SetCarried(bool isCarried) override;
    void Wait(float seconds) override; // and longer while a car comes that could not stop for him

    void OnTriggerEnter(engine::Handle<engine::Collider> other) override;
    void OnTriggerExit(engine::Handle<engine::Collider> other) override;
    void OnContactEnter(const engine::Contact& contact) override;

protected:
    void AnimationUpdate() override;
    virtual engine::Routine WaitRoutine(float seconds);
    virtual void Vanish(); // the player has hit him
    void SetUpRagdoll();

    bool crashed = false;

private:
    void SetStopped(bool isStopped);
    void SetTransparent(bool isTransparent, bool immediately = false);
    void Return();
    bool IsCarComing() const;
    bool IsOfPlayer(engine::Handle<engine::SceneObject> part) const;
    void ReportHit();
    engine::Routine CollisionRoutine();

    engine::RunningRoutine waiting, leaving;
    float walkVelocity = 1; // metres per second
    double lastAnimated = 0;
    engine::Ref<Nembrio::SmartProperty<std::string>> localeKey;
};

} // namespace Lotmark
