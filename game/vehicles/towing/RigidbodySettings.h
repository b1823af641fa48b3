/*
 * Reads five settings from a rigid body into a plain value and writes them to another, so that
 * they outlast the first body. Its motion and pose are not among them.
 */
#pragma once

#include "engine/physics/RigidBody.h"

namespace Kordyn {

// What is kept of a body while its object has none.
struct RigidbodySettings {
    float mass = 1;
    float drag = 0;
    float angularDrag = 0;
    bool interpolation = false;
    engine::CollisionDetection collisionDetectionMode = engine::CollisionDetection::Discrete;

    static RigidbodySettings Of(const engine::RigidBody& body) {
        // Fills the fields by position, so the order here must follow their declaration.
        return {body.Mass(), body.Drag(), body.AngularDrag(), body.IsInterpolated(), body.Detection()};
    }
    void ApplyTo(engine::RigidBody& body) const {
        body.SetMass(mass);
        body.SetDrag(drag);
        body.SetAngularDrag(angularDrag);
        body.SetInterpolated(interpolation);
        body.SetDetection(collisionDetectionMode);
    }
};

} // namespace Kordyn
