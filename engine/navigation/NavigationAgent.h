#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {

class NavigationObstacle;

// Walks its object along the navigation mesh to a point, turning it towards its way and around others. A
// kinematic body on the object comes along. Switched on, it attaches to the mesh at the nearest point within
// 2 m; with none there it stands still until there is one. Switched off, it forgets its way.
class NavigationAgent final : public Component {
    DESCRIBED(NavigationAgent)

public:
    // True when the agent is on the mesh, the point lies within 1 m of it and a whole way leads there. Else
    // the old destination stays. A stopped agent accepts it and remains stopped.
    bool SetDestination(const Vector3& point);

    bool IsStopped() const { return isStopped; }
    void SetStopped(bool stopped) { isStopped = stopped; } // keeps the destination
    float Speed() const { return speed; }
    void SetSpeed(float metresPerSecond);
    Vector3 Velocity() const { return velocity; } // world axes
    // Where nobody looks he takes long strides, one in several frames.
    void SetUnseen(bool unseen) { isUnseen = unseen; }
    // Moves him by this in this frame, also off the mesh and where nobody looks. He goes on from there.
    void Push(const Vector3& way) {
        pushed = way;
        strides = false;
    }
    // He passes an obstacle that blocks his way, beside the mesh.
    bool IsGoingRound() const { return nextStep > 0; }

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class NavigationCrowd;

    float speed = 1.4f;
    float radius = 0.3f; // metres
    float height = 1.8f;
    float turnSpeed = 240; // degrees per second
    bool isStopped = false;
    bool isUnseen = false;

    std::optional<Vector3> destination;
    Vector3 velocity;
    int number = -1;      // in the crowd; none while it is off the mesh
    int turn = 0;         // the frame in which he takes his long strides
    bool strides = false; // he is taking them
    Vector3 pushed;
    Vector3 seen;           // where the crowd put the object
    bool wasMissed = false; // it was logged that there is no mesh here

    Vector3 heldAt;                               // he hardly gets away from here
    float held = 0;                               // seconds
    const NavigationObstacle* obstacle = nullptr; // that he last went round; it may be gone
    std::array<Vector3, 4> wayRound;              // from where he left the mesh to where he returns
    std::size_t nextStep = 0;                     // of that way; 0 when he is on the mesh
};

} // namespace engine
