#pragma once

#include "engine/physics/Joint.h"

namespace engine {

class BodyState;
class PhysicsWorld;

// Keeps the joints of Bullet's world in line with the components.
class Joints {
public:
    void Add(Joint& joint) { all.push_back(&joint); }
    void Remove(Joint& joint);
    void Forget(const BodyState& body); // it leaves the world
    void Update(PhysicsWorld& world);   // before a step
    void Project();                     // after it

private:
    std::vector<Joint*> all;
};

} // namespace engine
