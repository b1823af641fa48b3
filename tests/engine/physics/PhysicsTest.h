/*
 * Shared ground for the physics tests: builders for scene objects with colliders and bodies, and a
 * component that records what physics tells its object. Each builder rests on the one before, from
 * At through Box to Body, so everything starts as a placed object with a box. Tests step the world
 * and then read the counters.
 */
#pragma once

#include "engine/physics/BoxCollider.h"
#include "engine/physics/Contact.h"
#include "engine/physics/PhysicsSettings.h"
#include "tests/support/EngineTest.h"

namespace engine {

// Counts what an object is told.
class Witness : public Component {
    DESCRIBED(Witness)

public:
    int contactEnters = 0, contactStays = 0, contactExits = 0;
    int triggerEnters = 0, triggerStays = 0, triggerExits = 0;
    float impactSpeed = 0; // of the first contact
    float impulse = 0;
    // Run after the counter is raised, so a hook sees the count with its own call in it; an empty
    // one is skipped.
    std::function<void()> onEnter;
    std::function<void()> onExit;
    bool lostOther = false;

    void OnContactEnter(const Contact& contact) override;
    void OnContactStay(const Contact&) override { ++contactStays; }
    void OnContactExit(const Contact& contact) override;
    void OnTriggerEnter(Handle<Collider>) override;
    void OnTriggerStay(Handle<Collider>) override { ++triggerStays; }
    void OnTriggerExit(Handle<Collider>) override;

    // In the order enter, stay, exit, to compare all three at once.
    std::array<int, 3> Triggers() const { return {triggerEnters, triggerStays, triggerExits}; }
};

class PhysicsTest : public EngineTest {
protected:
    Handle<SceneObject> At(const Vector3& position, std::string name = "Object") {
        Handle<SceneObject> object = Create(std::move(name));
        object->Transform().SetPosition(position);
        return object;
    }
    Handle<BoxCollider> Box(const Vector3& position, const Vector3& size, std::string name = "Box") {
        Handle<BoxCollider> box = At(position, std::move(name))->Add<BoxCollider>();
        box->SetSize(size);
        return box;
    }
    // Centred half a metre down and one metre thick, so its top is at y = 0.
    Handle<BoxCollider> Ground() { return Box({0, -0.5f, 0}, {1000, 1, 1000}, "Ground"); }
    // A box of this weight that can move.
    Handle<RigidBody> Body(const Vector3& position, const Vector3& size, float mass) {
        Handle<RigidBody> body = Box(position, size, "Body")->Object().Add<RigidBody>();
        body->SetMass(mass);
        return body;
    }
};

} // namespace engine
