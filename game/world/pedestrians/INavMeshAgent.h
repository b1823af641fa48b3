#pragma once

#include "engine/base/Event.h"
#include "engine/base/Handle.h"
#include "engine/base/Quaternion.h"

#include <string>

namespace engine {
class SceneObject;
class SkinnedMeshRenderer;
} // namespace engine

namespace Lotmark {

class NavMeshManager;
class NavMeshPoint;

// A person who walks the navigation mesh from point to point, as managers and triggers see him.
class INavMeshAgent {
public:
    virtual ~INavMeshAgent() = default;

    engine::Handle<NavMeshManager> manager;
    engine::Event<INavMeshAgent&> Despawned;

    virtual const std::string& Key() const = 0; // his kind in the pool
    virtual int ID() const = 0;
    virtual int StartPointID() const = 0; // -1 without one
    virtual int TargetID() const = 0;     // likewise
    virtual bool IsStopped() const = 0;
    virtual float Speed() const = 0; // metres per second
    virtual void SetSpeed(float speed) = 0;
    virtual engine::Vector3 Position() const = 0;
    virtual engine::Quaternion Rotation() const = 0;
    virtual bool IsAgentActive() const = 0;
    virtual float WaitTime() const = 0; // seconds at each point
    virtual engine::SceneObject& SceneObject() const = 0;
    virtual engine::Handle<engine::SkinnedMeshRenderer> SkinRenderer() const = 0; // the finest
    virtual bool IsVisible() const = 0;
    virtual double LastVisibleTime() const = 0; // real time

    virtual void Initialize(engine::Handle<NavMeshManager> owner, std::string key) = 0; // hides him
    virtual void Spawn(engine::Handle<NavMeshPoint> point) = 0;
    virtual void Move() = 0;
    virtual void Stop() = 0;
    virtual void Wait(float seconds) = 0;
    virtual void SetNewTarget(float delay, engine::Handle<NavMeshPoint> target) = 0; // none: he chooses
    virtual void Despawn() = 0;
    virtual void OnAgentTriggerEnter(int triggerID) = 0;
};

} // namespace Lotmark
