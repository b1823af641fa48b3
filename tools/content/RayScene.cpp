/*
 * Sorts triangles into a binary tree of boxes and casts rays through it. Add places facets as
 * triangles, Build has Split order them and lay out the nodes depth first, and MakeLeaf packs up
 * to four of them so that Meet can test them at once. Cast walks the tree with a stack and passes
 * one hit along, which shrinks as nearer faces are found. Build reorders the triangles, so it must
 * run after the last Add and before Cast, and indices are good only from then on.
 */
#include "tools/content/RayScene.h"

#include <algorithm>

namespace content {

void RayScene::Add(const Facet& facet, const Matrix4& transform) {
    std::vector<int> order = Triangulate(facet.points);
    bool mirrors = transform.Determinant() < 0;
    // The inverse transpose keeps normals at right angles to their faces under uneven scaling.
    Matrix4 ofNormals = transform.Inverse().Transposed();
    Vector3 normal = ofNormals.Direction(facet.Normal()).Normalized();
    for (size_t i = 0; i < order.size(); i += 3) {
        RayTriangle triangle{.facet = &facet};
        for (int corner = 0; corner < 3; corner++) {
            // A mirroring transform reverses the turn of the corners. Taking them as 2, 1, 0 turns
            // them back, so that the outside stays the outside for Meet.
            int point = order[i + (mirrors ? 2 - corner : corner)];
            triangle.points[corner] = point;
            triangle.corners[corner] = transform.Point(facet.points[point]);
            triangle.normals[corner] =
                facet.normals.empty() ? normal : ofNormals.Direction(facet.normals[point]).Normalized();
        }
        triangle.normal = normal;
        triangles.push_back(triangle);
    }
}

void RayScene::Build() {
    nodes.clear();
    leaves.clear();
    nodes.reserve(triangles.size() * 2 + 1);
    Split(0, static_cast<int>(triangles.size()));
}

void RayScene::Split(int first, int count) {
    // An index is kept because the calls below append to the same nodes.
    size_t index = nodes.size();
    Vector3 min, max;
    if (count > 0) min = max = triangles[first].corners[0];
    for (int i = first; i < first + count; i++) {
        for (const Vector3& corner : triangles[i].corners) {
            min = Min(min, corner);
            max = Max(max, corner);
        }
    }
    Vector3 size = max - min;
    if (index == 0) bounds = {(min + max) * 0.5f, size};
    Node& node = nodes.emplace_back();
    node.min = Four{min.x, min.y, min.z};
    node.max = Four{max.x, max.y, max.z};
    node.first = first;
    if (count <= LeafSize) {
        node.leaf = static_cast<int>(leaves.size());
        leaves.push_back(MakeLeaf(first, count));
        return;
    }
    int axis = size.x >= size.y && size.x >= size.z ? 0 : size.y >= size.z ? 1 : 2;
    auto middle = [axis](const RayTriangle& t) {
        // The sum is three times the middle, which sorts just the same.
        return t.corners[0][axis] + t.corners[1][axis] + t.corners[2][axis];
    };
    std::stable_sort(triangles.begin() + first, triangles.begin() + first + count,
                     [&](const RayTriangle& a, const RayTriangle& b) { return middle(a) < middle(b); });
    int half = count / 2;
    Split(first, half);
    // The first child lies at index + 1. Where the second begins is known only now that the first
    // one's whole subtree is laid out.
    nodes[index].first = static_cast<int>(nodes.size());
    nodes[index].axis = axis;
    Split(first + half, count - half);
}

RayScene::Leaf RayScene::MakeLeaf(int first, int count) const {
    Leaf leaf;
    auto put = [](Four3& to, int lane, const Vector3& from) {
        to.x[lane] = from.x;
        to.y[lane] = from.y;
        to.z[lane] = from.z;
    };
    for (int lane = 0; lane < count; lane++) {
        const Vector3* corners = triangles[first + lane].corners;
        put(leaf.corner, lane, corners[0]);
        put(leaf.toSecond, lane, corners[1] - corners[0]);
        put(leaf.toThird, lane, corners[2] - corners[0]);
    }
    return leaf;
}

void RayScene::Meet(const Leaf& leaf, int first, const Vector3& origin, const Vector3& direction,
                    bool outsideOnly, RayHit& hit) {
    auto dot = [](const auto& a, const Four3& b) { return a.x * b.x + a.y * b.y + a.z * b.z; };
    auto cross = [](const auto& a, const Four3& b) {
        return Four3{a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
    };
    const auto& [corner, toSecond, toThird] = leaf;
    Four3 p = cross(direction, toThird);
    Four determinant = dot(toSecond, p);
    // The determinant is positive where the ray runs against the cross product of the two edges,
    // so this alone meets the outside. Unfilled lanes have zero edges, give 0 and fail both tests.
    auto isMet = determinant >= 1e-12f;
    if (!outsideOnly) isMet |= determinant <= -1e-12f;
    Four3 t{origin.x - corner.x, origin.y - corner.y, origin.z - corner.z};
    Four u = dot(t, p) / determinant;
    Four3 q = cross(t, toSecond);
    Four v = dot(direction, q) / determinant;
    Four distance = dot(toThird, q) / determinant;
    // Hits up to 1e-4 are dropped, so a ray that starts on a face does not meet it again. Equal
    // distances pass, for the loop to settle.
    isMet &= (u >= 0) & (u <= 1) & (v >= 0) & (u + v <= 1) & (distance > 1e-4f) & (distance <= hit.distance);
    for (int lane = 0; lane < LeafSize; lane++) {
        // Of faces in one place the first one counts, whichever the ray comes upon first.
        int triangle = first + lane;
        bool nearer =
            distance[lane] < hit.distance || (distance[lane] == hit.distance && triangle < hit.triangle);
        if (isMet[lane] && nearer) hit = {distance[lane], u[lane], v[lane], triangle};
    }
}

RayHit RayScene::Cast(const Vector3& origin, const Vector3& direction, float limit, bool outsideOnly) const {
    RayHit hit{.distance = limit};
    if (triangles.empty()) return hit;
    // With a tiny number in place of zero, a start on a box's very plane gives 0 and not the
    // undefined 0 times infinity.
    auto inverse = [](float v) { return 1 / (std::abs(v) < 1e-12f ? 1e-12f : v); };
    Four start{origin.x, origin.y, origin.z};
    Four speed{inverse(direction.x), inverse(direction.y), inverse(direction.z)};
    // Each inner node takes one entry and puts back two, so the stack grows by one a level, and
    // halving keeps the levels few.
    int stack[64];
    int depth = 0;
    stack[depth++] = 0;
    while (depth > 0) {
        int index = stack[--depth];
        const Node& node = nodes[index];
        Four a = (node.min - start) * speed;
        Four b = (node.max - start) * speed;
        Four near = b < a ? b : a;
        Four far = a < b ? b : a;
        float enter = std::max({near[0], near[1], near[2], 0.0f});
        // Only a box strictly behind the nearest hit is skipped; one at the same distance may hold
        // an earlier triangle.
        if (enter > std::min({far[0], far[1], far[2], hit.distance})) continue;
        if (node.leaf >= 0) {
            Meet(leaves[node.leaf], node.first, origin, direction, outsideOnly, hit);
            continue;
        }
        // The nearer child first: what the ray meets there often spares the other.
        bool turned = direction[node.axis] < 0;
        stack[depth++] = turned ? index + 1 : node.first;
        stack[depth++] = turned ? node.first : index + 1;
    }
    return hit;
}

} // namespace content
