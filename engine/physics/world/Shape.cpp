/*
 * Makes the shapes of colliders and answers questions about them in their own frame: bounds, mass,
 * nearest point, casts of a ray or ball, and the form for Bullet. Box, ball and capsule share one
 * description, a core of half measures in size that is rounded by radius; the core is a point for
 * a ball and a line along y for a capsule. NearestOnCore and CastAtCore know only the core, and
 * Nearest and Cast add the radius. Hull and mesh keep their scale in size instead, and a mesh is a
 * mere surface, visited triangle by triangle.
 */
#include "engine/physics/world/Shape.h"

#include "engine/physics/world/Bullet.h"

#include <BulletCollision/CollisionShapes/btScaledBvhTriangleMeshShape.h>

namespace engine {

namespace {

constexpr float infinity = std::numeric_limits<float>::infinity();
constexpr float margin = 0.01f; // metres by which Bullet rounds the edges of boxes

Vector3 Absolute(const Vector3& v) {
    return {std::abs(v.x), std::abs(v.y), std::abs(v.z)};
}

// Tests the corners and edges one by one, and what remains lies over the face. With a at the
// origin, b = (4, 0, 0), c = (0, 4, 0) and p = (1, -2, 0), d1 is 4, d3 is -12 and vc is -128, so
// the edge ab answers with 4 / 16 of its length: (1, 0, 0).
Vector3 NearestOnTriangle(const Vector3& p, const Vector3& a, const Vector3& b, const Vector3& c) {
    Vector3 ab = b - a, ac = c - a, ap = p - a;
    float d1 = Dot(ab, ap), d2 = Dot(ac, ap);
    if (d1 <= 0 && d2 <= 0) return a;
    Vector3 bp = p - b;
    float d3 = Dot(ab, bp), d4 = Dot(ac, bp);
    if (d3 >= 0 && d4 <= d3) return b;
    float vc = d1 * d4 - d3 * d2;
    if (vc <= 0 && d1 >= 0 && d3 <= 0) return a + ab * (d1 / (d1 - d3));
    Vector3 cp = p - c;
    float d5 = Dot(ab, cp), d6 = Dot(ac, cp);
    if (d6 >= 0 && d5 <= d6) return c;
    float vb = d5 * d2 - d1 * d6;
    if (vb <= 0 && d2 >= 0 && d6 <= 0) return a + ac * (d2 / (d2 - d6));
    float va = d3 * d6 - d5 * d4;
    if (va <= 0 && d4 - d3 >= 0 && d5 - d6 >= 0) return b + (c - b) * ((d4 - d3) / (d4 - d3 + d5 - d6));
    float sum = va + vb + vc;
    // The three weights are divided by their sum. A triangle without area has none to divide by,
    // so its first corner stands in.
    return sum > 0 ? a + ab * (vb / sum) + ac * (vc / sum) : a;
}

// A ball towards a convex thing: goes on as far as the plane through the nearest point allows, until it
// touches.
template <class Nearest>
bool Advance(const Vector3& from, float radius, const Vector3& direction, float length,
             const Nearest& nearestTo, ShapeHit& hit) {
    constexpr float close = 1e-4f;
    float way = 0;
    // A path that has not touched after 64 rounds counts as a miss.
    for (int i = 0; i < 64; ++i) {
        Vector3 centre = from + direction * way;
        Vector3 nearest = nearestTo(centre);
        Vector3 apart = centre - nearest;
        float distance = apart.Length();
        if (distance <= radius + close) {
            hit = {way, nearest, distance > 1e-6f ? apart / distance : -direction};
            // A ball that touches but moves away or along the surface hits nothing.
            return Dot(hit.normal, direction) < 0;
        }
        // Metres gained towards the plane for each metre of way, given a direction of length 1. At
        // distance 5, radius 1 and closing 0.5 the ball goes on by 8. A convex thing lies wholly
        // behind that plane, so the step cannot jump through it; without any closing the ball
        // never arrives.
        float closing = -Dot(apart, direction) / distance;
        if (closing <= 1e-6f) return false;
        way += (distance - radius) / closing;
        if (way > length) return false;
    }
    return false;
}

// Cuts the ray with the three pairs of parallel sides; it is inside between the last entry and the
// first exit. With half measures of 1, from (-5, 0, 0) along x, middle is 5 and reach is 1, so it
// enters at 4 and leaves at 6.
bool CastAtBox(const Vector3& half, const Vector3& from, const Vector3& direction, float length,
               ShapeHit& hit) {
    float enter = -infinity, leave = infinity;
    int side = 0;
    for (int axis = 0; axis < 3; ++axis) {
        // Parallel to this pair of sides the ray is between them all along or never, and the
        // division below would fail.
        if (direction[axis] == 0) {
            if (std::abs(from[axis]) > half[axis]) return false;
            continue;
        }
        float middle = -from[axis] / direction[axis];
        float reach = half[axis] / std::abs(direction[axis]);
        if (middle - reach > enter) {
            enter = middle - reach;
            side = axis;
        }
        leave = std::min(leave, middle + reach);
    }
    // A start inside the box has its entry behind it and counts as no hit.
    if (enter < 0 || enter > leave || enter > length) return false;
    hit.distance = enter;
    hit.point = from + direction * enter;
    hit.normal = {};
    hit.normal[side] = direction[side] > 0 ? -1 : 1;
    return true;
}

// Clips the ray by the plane of each face, whose corners must run so that the normal points
// outwards. Normals keep their raw length, because it cancels out in height / speed; only the one
// that is returned gets length 1.
bool CastAtHull(const ConvexHull& hull, const Vector3& from, const Vector3& direction, float length,
                ShapeHit& hit) {
    float enter = -infinity, leave = infinity;
    for (const auto& face : hull.faces) {
        const Vector3& a = hull.corners[face[0]];
        Vector3 normal = Cross(hull.corners[face[1]] - a, hull.corners[face[2]] - a);
        float height = Dot(from - a, normal);
        float speed = Dot(direction, normal);
        // The ray runs along the plane: outside it misses the hull, inside this face sets no
        // limit. A face without area also ends here, with height 0.
        if (speed == 0) {
            if (height > 0) return false;
        } else if (float way = -height / speed; speed > 0) {
            leave = std::min(leave, way);
        } else if (way > enter) {
            enter = way;
            hit.normal = normal;
        }
    }
    if (enter < 0 || enter > leave || enter > length) return false;
    hit.distance = enter;
    hit.point = from + direction * enter;
    hit.normal = hit.normal / hit.normal.Length();
    return true;
}

bool CastAtTriangle(const std::array<Vector3, 3>& corners, const Vector3& from, const Vector3& direction,
                    float length, ShapeHit& hit) {
    Vector3 ab = corners[1] - corners[0], ac = corners[2] - corners[0];
    Vector3 across = Cross(direction, ac);
    // Zero when the ray runs parallel to the triangle or the triangle has no area; u and v below
    // are the shares of ab and ac at the point that is hit.
    float area = Dot(ab, across);
    if (area == 0) return false;
    Vector3 start = from - corners[0];
    float u = Dot(start, across) / area;
    if (u < 0 || u > 1) return false;
    Vector3 other = Cross(start, ab);
    float v = Dot(direction, other) / area;
    if (v < 0 || u + v > 1) return false;
    float way = Dot(ac, other) / area;
    if (way < 0 || way > length) return false;
    Vector3 normal = Cross(ab, ac).Normalized();
    // The normal is turned against the ray, so either side can be hit; CastAtMesh sorts out back
    // faces beforehand.
    hit = {way, from + direction * way, Dot(normal, direction) > 0 ? -normal : normal};
    return true;
}

// The sums over the tetrahedra between the origin and each face.
MassParts MassOf(const ConvexHull& hull) {
    MassParts parts;
    Vector3 squares;
    for (const auto& face : hull.faces) {
        const Vector3 &a = hull.corners[face[0]], &b = hull.corners[face[1]], &c = hull.corners[face[2]];
        // Signed: faces that look towards the origin count as negative, so the origin may lie
        // outside the hull.
        float volume = Dot(a, Cross(b, c)) / 6;
        Vector3 sum = a + b + c;
        parts.volume += volume;
        parts.centre += sum * (volume / 4);
        // The sum of x² over a tetrahedron with one corner at the origin. If the other corners
        // have x of 1, 0 and 0, it comes to (1 + 1) / 20, a tenth of the volume.
        squares += (Scale(a, a) + Scale(b, b) + Scale(c, c) + Scale(sum, sum)) * (volume / 20);
    }
    if (parts.volume <= 0) return {};
    parts.centre /= parts.volume;
    // Moves the squares from the origin to the centre of mass; before this the centre must already
    // be divided by the volume.
    squares -= Scale(parts.centre, parts.centre) * parts.volume;
    parts.inertia = {squares.y + squares.z, squares.x + squares.z, squares.x + squares.y};
    return parts;
}

} // namespace

Shape Shape::MakeBox(const Vector3& size) {
    Shape shape;
    shape.kind = Kind::Box;
    // Half measures, without sign: a size of (2, -4, 6) becomes (1, 2, 3).
    shape.size = Absolute(size) * 0.5f;
    return shape;
}

Shape Shape::MakeBall(float radius) {
    Shape shape;
    shape.kind = Kind::Ball;
    shape.radius = std::abs(radius);
    return shape;
}

Shape Shape::MakeCapsule(float radius, float height) {
    Shape shape;
    shape.kind = Kind::Capsule;
    shape.radius = std::abs(radius);
    // The height includes both round ends, and size.y is half of the straight part. Radius 0.5 and
    // height 2 leave 0.5; height 0.8 leaves 0, which is a ball.
    shape.size.y = std::max(0.0f, std::abs(height) / 2 - shape.radius);
    return shape;
}

Shape Shape::MakeHull(const std::shared_ptr<const CollisionMesh>& mesh, const Vector3& scale) {
    Shape shape;
    shape.kind = Kind::Hull;
    shape.size = scale;
    shape.mesh = mesh;
    // The corners are scaled here once, so size must not be applied to the hull again; Bounds uses
    // it on the unscaled mesh.
    shape.hull = std::make_shared<ConvexHull>(mesh->Hull().Scaled(scale));
    return shape;
}

Shape Shape::MakeMesh(std::shared_ptr<const CollisionMesh> mesh, const Vector3& scale) {
    Shape shape;
    shape.kind = Kind::Mesh;
    shape.size = scale;
    shape.mesh = std::move(mesh);
    return shape;
}

// Small rounding differences pass as equal, which spares PhysicsWorld a rebuild. The hull needs no
// comparison, as mesh and scale determine it.
bool Shape::operator==(const Shape& other) const {
    return kind == other.kind && mesh == other.mesh && Approximately(size, other.size) &&
           std::abs(radius - other.radius) < 1e-5f;
}

Box Shape::Bounds() const {
    if (kind == Kind::Mesh || kind == Kind::Hull) {
        const Box& whole = mesh->Bounds();
        // A negative scale mirrors the centre, but the extent must stay positive.
        return {Scale(whole.centre, size), Scale(whole.size, Absolute(size))};
    }
    return {{}, (size + Vector3{radius, radius, radius}) * 2};
}

// Moments are for a density of 1, about the shape's own centre; MassProperties divides them by the
// volume of the whole.
MassParts Shape::Mass() const {
    constexpr float pi = std::numbers::pi_v<float>;
    float r = radius;
    switch (kind) {
    case Kind::Box: {
        // A flat box counts as 1 mm thick, since it would have no volume otherwise.
        Vector3 full = Max(size * 2, Vector3{1e-3f, 1e-3f, 1e-3f});
        float volume = full.x * full.y * full.z;
        Vector3 s = Scale(full, full) * (volume / 12);
        return {volume, {}, {s.y + s.z, s.x + s.z, s.x + s.y}};
    }
    case Kind::Ball: {
        float volume = 4 * pi / 3 * r * r * r;
        float inertia = 0.4f * volume * r * r;
        return {volume, {}, {inertia, inertia, inertia}};
    }
    case Kind::Capsule: {
        float h = size.y * 2;
        float middle = pi * r * r * h;
        float ends = 4 * pi / 3 * r * r * r;
        float along = middle * r * r / 2 + ends * 0.4f * r * r;
        // The last terms move the half balls out to the ends of the straight part. With h = 0 only
        // 0.4 r² of the ends is left, the value of a ball.
        float across = middle * (r * r / 4 + h * h / 12) + ends * (0.4f * r * r + h * h / 4 + 0.375f * h * r);
        return {middle + ends, {}, {across, along, across}};
    }
    case Kind::Hull: return MassOf(*hull);
    case Kind::Mesh:
    case Kind::Nothing: break;
    }
    return {};
}

float Shape::NearestOnCore(const Vector3& point, Vector3& nearest) const {
    if (kind != Kind::Hull) {
        // For a capsule with size.y of 0.5 the point (1, 2, 0) gives (0, 0.5, 0).
        nearest = Max(-size, Min(size, point)); // a box, a line or a point
        return Distance(point, nearest);
    }
    float best = infinity;
    bool isOutside = false;
    for (const auto& face : hull->faces) {
        const Vector3 &a = hull->corners[face[0]], &b = hull->corners[face[1]], &c = hull->corners[face[2]];
        // Only faces that have the point in front of them can hold the nearest one. If there is
        // none, the point is inside and is its own nearest point at distance 0.
        if (Dot(point - a, Cross(b - a, c - a)) <= 0) continue;
        isOutside = true;
        Vector3 candidate = NearestOnTriangle(point, a, b, c);
        float distance = Distance(point, candidate);
        if (distance >= best) continue;
        best = distance;
        nearest = candidate;
    }
    if (isOutside) return best;
    nearest = point;
    return 0;
}

float Shape::Nearest(const Vector3& point, float within, Vector3& nearest) const {
    if (kind != Kind::Mesh) {
        float distance = NearestOnCore(point, nearest);
        if (distance <= radius) {
            nearest = point;
            return 0;
        }
        // From the core out to the surface: with radius 0.5 and distance 2 it goes a quarter of
        // the way, which leaves 1.5. The distance cannot be 0 here, as it exceeds the radius.
        if (radius > 0) nearest += (point - nearest) * (radius / distance);
        return distance - radius <= within ? distance - radius : infinity;
    }
    float best = infinity;
    auto visit = [&](const std::array<Vector3, 3>& t) {
        Vector3 candidate = NearestOnTriangle(point, t[0], t[1], t[2]);
        float distance = Distance(point, candidate);
        if (distance > within || distance >= best) return;
        best = distance;
        nearest = candidate;
    };
    mesh->VisitTriangles(size, {point, Vector3{within, within, within} * 2}, std::ref(visit));
    return best;
}

float Shape::Nearest(const Vector3& point, Vector3& nearest) const {
    if (kind != Kind::Mesh) return Nearest(point, infinity, nearest);
    Box bounds = Bounds();
    // Starts a metre beyond the bounds, as triangles need not lie where the bounds are nearest.
    float reach = Distance(point, bounds.ClosestPoint(point)) + 1;
    float farthest = Distance(point, bounds.centre) + bounds.size.Length();
    while (true) {
        float distance = Nearest(point, reach, nearest);
        // Whatever is found within reach is truly the nearest. Once reach exceeds the farthest
        // point of the bounds, infinity means that there are no triangles at all.
        if (distance < infinity || reach > farthest) return distance;
        reach *= 4;
    }
}

bool Shape::CastAtCore(const Vector3& from, const Vector3& direction, float length, ShapeHit& hit) const {
    return kind == Kind::Hull ? CastAtHull(*hull, from, direction, length, hit)
                              : CastAtBox(size, from, direction, length, hit);
}

bool Shape::CastAtMesh(const Vector3& from, float ballRadius, const Vector3& direction, float length,
                       bool backFaces, ShapeHit& hit) const {
    Vector3 unused;
    // A ball that touches the mesh from the start hits nothing, as with the other shapes.
    if (ballRadius > 0 && Nearest(from, ballRadius, unused) <= ballRadius) return false;
    bool isHit = false;
    auto visit = [&](const std::array<Vector3, 3>& t) {
        // A triangle seen exactly edge-on counts as a back face too.
        bool isBack = Dot(Cross(t[1] - t[0], t[2] - t[0]), direction) >= 0;
        if (isBack && !backFaces) return;
        ShapeHit found;
        auto nearestTo = [&](const Vector3& p) { return NearestOnTriangle(p, t[0], t[1], t[2]); };
        bool meets = ballRadius > 0 ? Advance(from, ballRadius, direction, length, nearestTo, found)
                                    : CastAtTriangle(t, from, direction, length, found);
        if (!meets) return;
        isHit = true;
        // Shortens the cast for the triangles still to come, so a farther one cannot replace this
        // hit.
        length = found.distance;
        hit = found;
    };
    mesh->VisitTrianglesAlong(size, from, from + direction * length, ballRadius, std::ref(visit));
    return isHit;
}

bool Shape::Cast(const Vector3& from, float ballRadius, const Vector3& direction, float length,
                 bool backFaces, ShapeHit& hit) const {
    if (kind == Kind::Mesh) return CastAtMesh(from, ballRadius, direction, length, backFaces, hit);
    // A ball of 0.25 against one of radius 1 is the same as a ball of 1.25 against the bare core.
    float reach = radius + ballRadius;
    if (reach == 0) return CastAtCore(from, direction, length, hit);
    Vector3 core;
    if (NearestOnCore(from, core) <= reach) return false;
    auto nearestTo = [this](const Vector3& point) {
        Vector3 nearest;
        NearestOnCore(point, nearest);
        return nearest;
    };
    if (!Advance(from, reach, direction, length, nearestTo, hit)) return false;
    // Advance reports the point on the core; the shape's own radius brings it out to the surface.
    hit.point += hit.normal * radius;
    return true;
}

std::unique_ptr<btCollisionShape> Shape::MakeBullet() const {
    switch (kind) {
    case Kind::Box: {
        auto box = std::make_unique<btBoxShape>(ToBullet(Max(size, Vector3{1e-3f, 1e-3f, 1e-3f})));
        // Keeps the margin within a thin box: a half measure of 0.004 allows 0.0021, while from
        // about 0.02 upwards the full margin applies.
        box->setMargin(std::min({margin, size.x / 2 + 1e-4f, size.y / 2 + 1e-4f, size.z / 2 + 1e-4f}));
        return box;
    }
    case Kind::Ball: return std::make_unique<btSphereShape>(std::max(radius, 1e-3f));
    // Bullet also takes the height between the centres of the round ends, not the whole height.
    case Kind::Capsule: return std::make_unique<btCapsuleShape>(std::max(radius, 1e-3f), size.y * 2);
    case Kind::Hull: {
        // Bullet copies the corners, so this form does not depend on the hull afterwards. At least
        // one corner has to exist.
        auto made = std::make_unique<btConvexHullShape>(&hull->corners[0].x, int(hull->corners.size()),
                                                        sizeof(Vector3));
        made->setMargin(margin / 2);
        return made;
    }
    // This form only points to the tree, so the shape that owns the mesh has to outlive it.
    case Kind::Mesh: return std::make_unique<btScaledBvhTriangleMeshShape>(&mesh->Tree(), ToBullet(size));
    case Kind::Nothing: break;
    }
    return nullptr;
}

} // namespace engine
