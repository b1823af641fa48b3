#pragma once

#include "engine/physics/world/CollisionMesh.h"
#include "engine/physics/world/Pose.h"

class btCollisionShape;

namespace engine {

// Where a ray or a flying ball meets a shape.
struct ShapeHit {
    float distance = 0;
    Vector3 point;
    Vector3 normal;
};

// How the mass of a solid lies in space, as if it weighed one kilogram per cubic metre.
struct MassParts {
    float volume = 0;
    Vector3 centre;
    Vector3 inertia; // about the centre and the shape's own axes
};

// The form of a collider at its present size, about its own origin and along its own axes. Questions about
// rays and balls are answered exactly, whatever Bullet's margins are.
class Shape {
public:
    enum class Kind { Nothing, Box, Ball, Capsule, Hull, Mesh };

    static Shape Nothing() { return {}; } // touches nobody
    static Shape MakeBox(const Vector3& size);
    static Shape MakeBall(float radius);
    static Shape MakeCapsule(float radius, float height); // upright
    static Shape MakeHull(const std::shared_ptr<const CollisionMesh>& mesh, const Vector3& scale);
    static Shape MakeMesh(std::shared_ptr<const CollisionMesh> mesh, const Vector3& scale);

    Kind GetKind() const { return kind; }
    bool operator==(const Shape& other) const;

    Box Bounds() const;
    MassParts Mass() const; // none for open meshes

    // A ball that flies from a point along a direction of length 1; radius 0 is a ray. What holds the start
    // is not hit, nor are the back faces of meshes unless asked for.
    bool Cast(const Vector3& from, float radius, const Vector3& direction, float length, bool backFaces,
              ShapeHit& hit) const;
    // The distance to the nearest point, 0 from inside.
    float Nearest(const Vector3& point, Vector3& nearest) const;
    // The same for what lies within a radius; infinite when nothing does.
    float Nearest(const Vector3& point, float within, Vector3& nearest) const;

    std::unique_ptr<btCollisionShape> MakeBullet() const;
    const CollisionMesh* Triangles() const { return kind == Kind::Mesh ? mesh.get() : nullptr; }
    const Vector3& GetScale() const { return size; }

private:
    float NearestOnCore(const Vector3& point, Vector3& nearest) const;
    bool CastAtCore(const Vector3& from, const Vector3& direction, float length, ShapeHit& hit) const;
    bool CastAtMesh(const Vector3& from, float radius, const Vector3& direction, float length, bool backFaces,
                    ShapeHit& hit) const;

    Kind kind = Kind::Nothing;
    Vector3 size;     // box: half sizes; capsule: y is half the straight part; hull and mesh: scale
    float radius = 0; // of ball and capsule, around their core
    std::shared_ptr<const CollisionMesh> mesh;
    std::shared_ptr<const ConvexHull> hull;
};

} // namespace engine
