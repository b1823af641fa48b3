/*
 * Adds up volume, centre and moments of inertia over the solid shapes of a body, in two passes
 * because the second measures from the common centre that the first one finds.
 */
#include "engine/physics/world/MassProperties.h"

#include "engine/physics/world/ColliderState.h"

namespace engine {

MassProperties MassProperties::Of(std::span<const PlacedShape> solids) {
    MassProperties whole;
    float volume = 0;
    Vector3 centre;
    for (const PlacedShape& solid : solids) {
        MassParts part = solid.shape.Mass();
        volume += part.volume;
        centre += solid.pose.ToWorld(part.centre) * part.volume;
    }
    if (volume <= 0) return whole;
    whole.centre = centre / volume;

    Vector3 inertia;
    for (const PlacedShape& solid : solids) {
        MassParts part = solid.shape.Mass();
        for (int axis = 0; axis < 3; ++axis) {
            Vector3 along;
            along[axis] = 1;
            Vector3 own = solid.pose.rotation.Inverse() * along;
            // The squares of the axis as the shape sees it weigh the shape's moments: turned by 90
            // degrees about z, its y moment counts for the body's x.
            inertia[axis] += Dot(Scale(own, own), part.inertia);
        }
        Vector3 away = solid.pose.ToWorld(part.centre) - whole.centre;
        // Moves the moment to the common centre: volume 2 at 3 metres along x adds 18 to y and z,
        // nothing to x.
        Vector3 s = Scale(away, away) * part.volume;
        inertia += {s.y + s.z, s.x + s.z, s.x + s.y};
    }
    whole.inertia = inertia / volume;
    return whole;
}

MassProperties MassProperties::Of(const RigidBody& body) {
    std::vector<PlacedShape> solids;
    for (const Handle<Collider>& collider : body.Object().GetAllBelow<Collider>(true)) {
        if (collider->IsTrigger() || !collider->IsEnabled()) continue;
        // A collider under a nested body counts for that body only.
        if (collider->Object().GetAbove<RigidBody>(true).Get() != &body) continue;
        solids.push_back(ColliderState::Place(*collider, &body.Object()));
    }
    return Of(solids);
}

} // namespace engine
