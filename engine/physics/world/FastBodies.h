#pragma once

namespace engine {

class BodyState;
class PhysicsWorld;

// Continuous detection: a body that moves further in a step than it is thick would pass through walls
// unnoticed. Stops it where it touches, with its speed, so that the next step sees the crash.
void StopAtFirstTouch(PhysicsWorld& world, BodyState& body);

} // namespace engine
