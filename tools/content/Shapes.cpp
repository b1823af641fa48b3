/*
 * Builds boxes, turned bodies and extruded outlines as lists of flat facets. Corner points go
 * through one helper that merges those that coincide, so the same loops serve sharp tips and
 * tapers. Facets must end up facing outwards: the box turns each facet on its own, while the other
 * two makers wind all facets alike and then flip the whole shape if its volume is negative.
 */
#include "tools/content/Shapes.h"

#include <algorithm>

namespace content {
namespace {

// The last point is compared with the first as well, as a face closes on itself. A quad with two
// equal corners becomes a triangle, and one that shrinks to a line adds nothing.
void AddFace(Facets& facets, std::vector<Vector3> points, const Finish& finish) {
    std::vector<Vector3> distinct;
    for (const Vector3& point : points) {
        if (distinct.empty() || Distance(distinct.back(), point) > 1e-5f) distinct.push_back(point);
    }
    while (distinct.size() > 1 && Distance(distinct.back(), distinct.front()) <= 1e-5f) distinct.pop_back();
    if (distinct.size() >= 3) facets.push_back({std::move(distinct), finish});
}

// A corner of a box is cut off, so that it has one point on each of the three faces that meet there.
Vector3 CornerOf(const BoxShape& box, float bevel, const Vector3& sign, int face) {
    Vector3 p;
    // The face's own axis keeps the full half size: with size 2 and bevel 0.1 the corner lies at 1
    // there and at 0.9 on the other two axes.
    for (int axis = 0; axis < 3; axis++)
        p[axis] = sign[axis] * (box.size[axis] / 2 - (axis == face ? 0 : bevel));
    p.y += box.size.y / 2;
    // From 0 at the bottom to 1 at the top, so y must be lifted first. A top of 0.5 scales x by
    // 0.75 at half height.
    float height = p.y / box.size.y;
    p.x = p.x * (1 + (box.top.x - 1) * height) + box.lean.x * height;
    p.z = p.z * (1 + (box.top.y - 1) * height) + box.lean.y * height;
    return p;
}

} // namespace

Facets MakeBox(const BoxShape& box, const Finish& finish) {
    // Stays below half of each side, or the cuts from opposite edges would meet.
    float bevel = std::min({box.bevel, box.size.x * 0.49f, box.size.y * 0.49f, box.size.z * 0.49f});
    auto corner = [&](const Vector3& sign, int face) { return CornerOf(box, bevel, sign, face); };
    Facets facets;
    for (int face = 0; face < 3; face++) {
        int u = (face + 1) % 3;
        int v = (face + 2) % 3;
        auto signs = [&](float alongFace, float alongU, float alongV) {
            Vector3 sign;
            sign[face] = alongFace;
            sign[u] = alongU;
            sign[v] = alongV;
            return sign;
        };
        for (float side : {-1.0f, 1.0f}) {
            if (box.withoutBottom && face == 1 && side < 0) continue;
            AddFace(facets,
                    {corner(signs(side, -1, -1), face), corner(signs(side, 1, -1), face),
                     corner(signs(side, 1, 1), face), corner(signs(side, -1, 1), face)},
                    finish);
        }
        if (bevel <= 0) continue;
        // The four edges along this axis lie between the faces u and v.
        for (Vector2 edge : {Vector2{-1, -1}, Vector2{-1, 1}, Vector2{1, -1}, Vector2{1, 1}}) {
            Vector3 low = signs(-1, edge.x, edge.y);
            Vector3 high = signs(1, edge.x, edge.y);
            AddFace(facets, {corner(low, u), corner(high, u), corner(high, v), corner(low, v)}, finish);
        }
    }
    for (int i = 0; i < 8 && bevel > 0; i++) {
        Vector3 sign{i & 1 ? 1.0f : -1.0f, i & 2 ? 1.0f : -1.0f, i & 4 ? 1.0f : -1.0f};
        AddFace(facets, {corner(sign, 0), corner(sign, 1), corner(sign, 2)}, finish);
    }
    // Both sides of an axis list their corners in the same order, so one of the two faces inwards.
    // A normal that points towards the centre gives it away.
    Vector3 centre{box.lean.x / 2, box.size.y / 2, box.lean.y / 2};
    for (Facet& facet : facets) {
        if (Dot(facet.Normal(), facet.points[0] - centre) < 0) facet.Flip();
    }
    return facets;
}

Facets MakeTurned(const std::vector<Vector2>& profile, int sides, bool ring, const Finish& finish) {
    std::vector<Vector2> directions;
    for (int i = 0; i <= sides; i++) {
        // The remainder makes the last direction equal to the first, so that the seam closes
        // without a gap. The half step puts the corners of 4 sides at 45 degrees.
        float angle = 2 * engine::Pi * (static_cast<float>(i % sides) + 0.5f) / static_cast<float>(sides);
        directions.push_back({engine::Sin(angle), engine::Cos(angle)});
    }
    auto place = [&](const Vector2& p, int side) {
        return Vector3{p.x * directions[side].x, p.y, p.x * directions[side].y};
    };
    Facets facets;
    size_t count = ring ? profile.size() : profile.size() - 1;
    for (size_t i = 0; i < count; i++) {
        const Vector2& low = profile[i];
        const Vector2& high = profile[(i + 1) % profile.size()];
        // A flat end is one face instead of many thin ones.
        if (low.y == high.y && (low.x == 0 || high.x == 0)) {
            std::vector<Vector3> disc;
            // One of the two radii is 0, so the sum is the other.
            for (int side = 0; side < sides; side++) disc.push_back(place({low.x + high.x, low.y}, side));
            // A disc that runs in towards the axis needs the opposite winding to match the side
            // faces, since TurnOutside can only flip everything.
            if (low.x != 0) std::reverse(disc.begin(), disc.end());
            AddFace(facets, disc, finish);
            continue;
        }
        for (int side = 0; side < sides; side++) {
            AddFace(facets,
                    {place(low, side), place(high, side), place(high, side + 1), place(low, side + 1)},
                    finish);
        }
    }
    TurnOutside(facets);
    return facets;
}

Facets MakeExtruded(const std::vector<Vector2>& outline, float depth, float bevel, const Finish& finish) {
    float area = 0;
    size_t count = outline.size();
    for (size_t i = 0; i < count; i++) {
        const Vector2& a = outline[i];
        const Vector2& b = outline[(i + 1) % count];
        area += a.x * b.y - b.x * a.y;
    }
    // Each corner moves inwards by the bevel, measured from both of its edges.
    std::vector<Vector2> inner;
    for (size_t i = 0; i < count; i++) {
        Vector2 in = (outline[i] - outline[(i + count - 1) % count]).Normalized();
        Vector2 out = (outline[(i + 1) % count] - outline[i]).Normalized();
        float side = area > 0 ? 1.0f : -1.0f;
        Vector2 normals = Vector2{-in.y - out.y, in.x + out.x} * side;
        // At a right angle this is 1, and the corner moves by the bevel along both axes of a
        // square; on a straight run it is 2 and cancels the doubled normal. The floor of 0.3 keeps
        // very sharp corners from shooting away.
        float stretch = 1 + Dot(in, out);
        inner.push_back(outline[i] + normals * (bevel / std::max(stretch, 0.3f)));
    }
    auto ring = [&](const std::vector<Vector2>& points, float z) {
        std::vector<Vector3> result;
        for (const Vector2& p : points) result.push_back({p.x, p.y, z});
        return result;
    };
    std::vector<std::vector<Vector3>> rings{ring(inner, -depth / 2)};
    if (bevel > 0) {
        rings.push_back(ring(outline, -depth / 2 + bevel));
        rings.push_back(ring(outline, depth / 2 - bevel));
    }
    rings.push_back(ring(inner, depth / 2));
    Facets facets;
    for (size_t r = 0; r + 1 < rings.size(); r++) {
        for (size_t i = 0; i < count; i++) {
            size_t next = (i + 1) % count;
            AddFace(facets, {rings[r][i], rings[r][next], rings[r + 1][next], rings[r + 1][i]}, finish);
        }
    }
    AddFace(facets, rings.back(), finish);
    // Reversed only now, since the side faces above read this ring in its first order.
    std::reverse(rings.front().begin(), rings.front().end());
    AddFace(facets, rings.front(), finish);
    TurnOutside(facets);
    return facets;
}

void TurnOutside(Facets& facets) {
    if (Volume(facets) < 0) FlipAll(facets);
}

} // namespace content
