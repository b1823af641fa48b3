#pragma once

#include "engine/physics/RigidBody.h"
#include "engine/physics/world/Shape.h"

namespace engine {

// A shape and where it stands: on the object of its body, or in the world.
struct PlacedShape {
    Shape shape;
    Pose pose;
};

// Where the mass of a body lies when all its solid colliders are equally dense.
class MassProperties {
public:
    Vector3 centre;
    Vector3 inertia = {1, 1, 1}; // for each kilogram, about the centre and the object's axes

    static MassProperties Of(std::span<const PlacedShape> solids);
    // For a body that is not in the world yet.
    static MassProperties Of(const RigidBody& body);
};

} // namespace engine
