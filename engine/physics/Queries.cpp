/*
 * Answers rays, flying balls and overlaps from the physics world once its waiting changes are
 * flushed. Casts normalise the direction and refuse unusable input, then let Sight choose the
 * colliders. Overlaps visit what lies near the form's bounds and test the true shapes of those
 * that pass. Where many results are wanted, Nearest keeps them sorted in the caller's buffer.
 * PenetrationDepth shares only the flush, as it measures two given colliders.
 */
#include "engine/physics/Queries.h"

#include "engine/physics/PhysicsSettings.h"
#include "engine/physics/world/ColliderWalk.h"
#include "engine/physics/world/Overlap.h"

namespace engine {

namespace {

// Decides which colliders a query sees.
class Sight {
public:
    // An unset trigger choice is settled here once, so a whole query goes by one value. An ignore
    // handle without an object gives a null pointer, and then nothing is left out.
    explicit Sight(const QueryFilter& filter)
        : layers(filter.layers), triggers(filter.triggers.value_or(physicsSettings.queriesHitTriggers)),
          ignored(filter.ignore.Get()) {}

    // The question about the scene tree comes last and is asked only for colliders that passed the
    // bit and flag tests.
    bool operator()(const ColliderState& collider) const {
        return layers.Contains(collider.layer) && (triggers || !collider.isTrigger) &&
               collider.CanCollide() && !(ignored && collider.collider.Object().IsBelow(*ignored));
    }

private:
    LayerMask layers;
    bool triggers;
    const SceneObject* ignored;
};

// Puts what a query finds into the caller's buffer, nearest first.
template <class Found>
class Nearest {
public:
    explicit Nearest(std::span<Found> places) : places(places) {}

    // An insertion into a sorted list. With 3 places and distances 1, 4, 6, a find at 2 goes to
    // place 1, moves 4 on and drops 6, while one at 7 is turned away, as is anything when the
    // buffer is empty. Equal distances keep the order in which they were found.
    template <class Distance>
    void Add(const Found& found, const Distance& distanceOf) {
        std::size_t at = count;
        while (at > 0 && distanceOf(places[at - 1]) > distanceOf(found)) --at;
        if (at == places.size()) return;
        // Raised before the move, which opens one more place; in a full buffer it stays as it is
        // and the last entry is overwritten.
        count = std::min(count + 1, places.size());
        std::move_backward(places.begin() + at, places.begin() + count - 1, places.begin() + count);
        places[at] = found;
    }
    int Count() const { return int(count); }

private:
    std::span<Found> places;
    std::size_t count = 0;
};

// The flush has to come before any look at colliders, or changes that still wait would be missed.
PhysicsWorld& CurrentWorld() {
    PhysicsWorld& world = PhysicsWorld::Get();
    world.Flush();
    return world;
}

// A way that a ray can take: length 1 and finite.
bool IsWay(const Vector3& from, float radius, const Vector3& direction, float length) {
    // The sum is finite only if all its parts are, so an endless ray is refused too. A start
    // coordinate of 1e20 also fails, as its square is beyond a float.
    return direction != Vector3() && length > 0 && std::isfinite(from.LengthSquared() + radius + length);
}

int CastAll(const Vector3& from, float radius, const Vector3& way, float length, const QueryFilter& filter,
            std::span<RayHit> hits) {
    Vector3 direction = way.Normalized();
    if (!IsWay(from, radius, direction, length)) return 0;
    Nearest<RayHit> found(hits);
    auto distanceOf = [](const RayHit& hit) { return hit.distance; };
    Sight sees(filter);
    PhysicsWorld& world = CurrentWorld();
    // What the ball touches at the start is added apart. The search by bounds is only a rough
    // choice: the nearest point of the shape must also lie within the radius. The normal given is
    // the direction reversed.
    if (radius > 0) {
        Vector3 reach = {radius, radius, radius};
        world.bullet.VisitNear({from, reach * 2}, [&](const btCollisionObject& object) {
            VisitColliders(object, [&](const ColliderState& collider) {
                if (!sees(collider)) return;
                Pose pose = collider.WorldPose();
                Vector3 nearest;
                if (collider.placed.shape.Nearest(pose.ToLocal(from), radius, nearest) > radius) return;
                found.Add({pose.ToWorld(nearest), -direction, 0, &collider.collider}, distanceOf);
            });
        });
    }
    VisitHits(world, from, radius, direction, length, physicsSettings.queriesHitBackFaces, sees,
              [&](const RayHit& hit) { found.Add(hit, distanceOf); });
    return found.Count();
}

bool CastOne(const Vector3& from, float radius, const Vector3& way, float length, const QueryFilter& filter,
             RayHit& hit) {
    Vector3 direction = way.Normalized();
    if (!IsWay(from, radius, direction, length)) return false;
    return CastToNearest(CurrentWorld(), from, radius, direction, length, physicsSettings.queriesHitBackFaces,
                         Sight(filter), hit);
}

// Colliders in a form about the origin that is placed in the world.
template <class Visitor>
void VisitInside(const PlacedShape& placed, const btCollisionShape& form, const QueryFilter& filter,
                 const Visitor& visitor) {
    Sight sees(filter);
    Box bounds = placed.shape.Bounds().Transformed(Matrix4::Pose(placed.pose.position, placed.pose.rotation));
    // A position or size that is not finite finds nothing instead of being handed to the search.
    if (!std::isfinite(bounds.centre.LengthSquared() + bounds.size.LengthSquared())) return;
    CurrentWorld().bullet.VisitNear(bounds, [&](const btCollisionObject& object) {
        VisitColliders(object, [&](const ColliderState& collider) {
            if (!sees(collider) || !collider.WorldBounds().Intersects(bounds)) return;
            PlacedShape other{collider.placed.shape, collider.WorldPose()};
            if (Overlap(other, *collider.form, placed, form)) visitor(collider);
        });
    });
}

int FindInside(const PlacedShape& placed, const btCollisionShape& form, const QueryFilter& filter,
               std::span<Handle<Collider>> found) {
    Nearest<Handle<Collider>> nearest(found);
    // Measured from the middle of the form to the closest point of the collider, not to its
    // centre. It is worked out again for each comparison, as the buffer holds only handles.
    auto distanceOf = [&](const Handle<Collider>& collider) {
        PlacedShape other = ColliderState::PlaceInWorld(*collider);
        Vector3 nearestPoint;
        return other.shape.Nearest(other.pose.ToLocal(placed.pose.position), nearestPoint);
    };
    VisitInside(placed, form, filter,
                [&](const ColliderState& collider) { nearest.Add(&collider.collider, distanceOf); });
    return nearest.Count();
}

} // namespace

bool Raycast(const Vector3& from, const Vector3& direction, float length, const QueryFilter& filter,
             RayHit& hit) {
    return CastOne(from, 0, direction, length, filter, hit);
}

int RaycastAll(const Vector3& from, const Vector3& direction, float length, const QueryFilter& filter,
               std::span<RayHit> hits) {
    return CastAll(from, 0, direction, length, filter, hits);
}

bool SphereCast(const Vector3& from, float radius, const Vector3& direction, float length,
                const QueryFilter& filter, RayHit& hit) {
    return CastOne(from, std::max(radius, 0.0f), direction, length, filter, hit);
}

int SphereCastAll(const Vector3& from, float radius, const Vector3& direction, float length,
                  const QueryFilter& filter, std::span<RayHit> hits) {
    return CastAll(from, std::max(radius, 0.0f), direction, length, filter, hits);
}

bool OverlapBox(const Vector3& centre, const Vector3& halfSize, const Quaternion& rotation,
                const QueryFilter& filter) {
    std::array<Handle<Collider>, 1> found;
    return OverlapBox(centre, halfSize, rotation, filter, found) > 0;
}

int OverlapBox(const Vector3& centre, const Vector3& halfSize, const Quaternion& rotation,
               const QueryFilter& filter, std::span<Handle<Collider>> found) {
    // Bullet takes half sizes and Shape full ones: half sizes of 1, 2, 3 make a Shape of 2, 4, 6.
    btBoxShape form(ToBullet(halfSize));
    form.setMargin(0);
    return FindInside({Shape::MakeBox(halfSize * 2), {centre, rotation}}, form, filter, found);
}

bool OverlapSphere(const Vector3& centre, float radius, const QueryFilter& filter) {
    std::array<Handle<Collider>, 1> found;
    return OverlapSphere(centre, radius, filter, found) > 0;
}

int OverlapSphere(const Vector3& centre, float radius, const QueryFilter& filter,
                  std::span<Handle<Collider>> found) {
    btSphereShape form(radius);
    return FindInside({Shape::MakeBall(radius), {centre, {}}}, form, filter, found);
}

float PenetrationDepth(const Collider& a, const Collider& b) {
    // Called for its flush alone. A collider without a state gives 0, like a pair that only
    // touches.
    CurrentWorld();
    const ColliderState *one = ColliderState::Of(a), *other = ColliderState::Of(b);
    return one && other ? Depth(*one->form, one->WorldPose(), *other->form, other->WorldPose()) : 0;
}

} // namespace engine
