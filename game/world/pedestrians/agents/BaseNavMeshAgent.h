#pragma once

#include "engine/scene/Component.h"
#include "game/world/pedestrians/INavMeshAgent.h"

namespace engine {
class Animator;
class NavigationAgent;
} // namespace engine

namespace Lotmark {

// Finds a person's way from point to point. How he moves and what a car does to him is up to the derived
// class. His routines end when he despawns, because his object goes inactive.
class BaseNavMeshAgent : public engine::Component, public INavMeshAgent {
    DESCRIBED(BaseNavMeshAgent)

public:
    using Point = engine::Handle<NavMeshPoint>;

    // His id, the target (none when he chose the first one himself), and the seconds until he sets out.
    inline static engine::Event<int, Point, float> TargetChanged;

    const std::string& Key() const override { return key; }
    int ID() const override;
    int StartPointID() const override;
    int TargetID() const override;
    bool IsStopped() const override;
    float Speed() const override;
    void SetSpeed(float speed) override;
    engine::Vector3 Position() const override;
    engine::Quaternion Rotation() const override;
    bool IsAgentActive() const override;
    float WaitTime() const override { return waitTime; }
    engine::SceneObject& SceneObject() const override { return Object(); }
    engine::Handle<engine::SkinnedMeshRenderer> SkinRenderer() const override;
    bool IsVisible() const override;
    double LastVisibleTime() const override { return lastVisibleTime; }
    void SetLastVisibleTime(double realTime) { lastVisibleTime = realTime; }

    void Initialize(engine::Handle<NavMeshManager> owner, std::string kind) override;
    void Spawn(Point point) override;
    void SetNewTarget(float delay, Point target) override;
    void Despawn() override;
    void OnAgentTriggerEnter(int triggerID) override;

    const Point& Target() const { return targetPoint; } // may be none
    // Meanwhile he goes where he is put, and afterwards needs a new target.
    virtual void SetCarried(bool isCarried);

    void OnCreated() override;
    void OnFrame() override;

protected:
    virtual void LoadConfiguration();
    virtual engine::Routine SetTargetRoutine(float delay, Point target);
    virtual void AnimationUpdate() = 0;
    virtual void DestinationReached();
    virtual void OnDestinationReached(float wait);
    virtual void OnTargetChanged(int agentId, Point target, float delay) {
        TargetChanged.Raise(agentId, target, delay);
    }

    Point GetTarget(const Point& from); // none when there is nowhere to go

    engine::Handle<engine::NavigationAgent> agent;
    engine::Handle<engine::Animator> animator;
    bool isActive_ish = false; // he reacts to a collision, and does not walk
    Point startPoint;
    Point targetPoint;
    mutable int id = -1;
    float waitTime = 5;     // seconds
    int updateInterval = 1; // frames
    int updateCounter = 0;

private:
    std::string key;
    std::vector<engine::Handle<engine::SkinnedMeshRenderer>> skins;
    bool isSpawned = false;
    Point cameFrom;
    engine::RunningRoutine targeting;
    double lastVisibleTime = 0;
};

} // namespace Lotmark
