#include "tools/content/RayScene.h"

#include <algorithm>

namespace content {

void RayScene::Add(const Facet& facet, const Matrix4& transform) {
    std::vector<int> order = Triangulate(facet.points);
    bool mirrors = transform.Determinant() < 0;
    Matrix4 ofNormals = transform.Inverse().Transposed();
    Vector3 normal = ofNormals.Direction(facet.Normal()).Normalized();
    for (size_t i = 0; i < order.size(); i += 3) {
        RayTriangle triangle{.facet = &facet};
        for (int corner = 0; corner < 3; corner++) {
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
    nodes.reserve(triangles.size() * 2 + 1);
    Split(0, static_cast<int>(triangles.size()));
}

void RayScene::Split(int first, int count) {
    size_t index = nodes.size();
    Node node{.first = first, .count = count};
    if (count > 0) node.min = node.max = triangles[first].corners[0];
    for (int i = first; i < first + count; i++) {
        for (const Vector3& corner : triangles[i].corners) {
            node.min = Min(node.min, corner);
            node.max = Max(node.max, corner);
        }
    }
    nodes.push_back(node);
    if (count <= 4) return;
    Vector3 size = node.max - node.min;
    int axis = size.x >= size.y && size.x >= size.z ? 0 : size.y >= size.z ? 1 : 2;
    auto middle = [axis](const RayTriangle& t) {
        return t.corners[0][axis] + t.corners[1][axis] + t.corners[2][axis];
    };
    std::stable_sort(triangles.begin() + first, triangles.begin() + first + count,
                     [&](const RayTriangle& a, const RayTriangle& b) { return middle(a) < middle(b); });
    int half = count / 2;
    Split(first, half);
    nodes[index].first = static_cast<int>(nodes.size());
    nodes[index].count = 0;
    nodes[index].axis = axis;
    Split(first + half, count - half);
}

RayHit RayScene::Cast(const Vector3& origin, const Vector3& direction, float limit, bool outsideOnly) const {
    RayHit hit{.distance = limit};
    if (triangles.empty()) return hit;
    auto inverse = [](float v) { return 1 / (std::abs(v) < 1e-12f ? 1e-12f : v); };
    Vector3 speed{inverse(direction.x), inverse(direction.y), inverse(direction.z)};
    int stack[64] = {0};
    int depth = 1;
    while (depth > 0) {
        int index = stack[--depth];
        const Node& node = nodes[index];
        Vector3 a = Scale(node.min - origin, speed);
        Vector3 b = Scale(node.max - origin, speed);
        Vector3 near = Min(a, b);
        Vector3 far = Max(a, b);
        float enter = std::max({near.x, near.y, near.z, 0.0f});
        if (enter > std::min({far.x, far.y, far.z, hit.distance})) continue;
        if (node.count == 0) {
            // The nearer child first: what the ray meets there often spares the other.
            bool turned = direction[node.axis] < 0;
            stack[depth++] = turned ? index + 1 : node.first;
            stack[depth++] = turned ? node.first : index + 1;
            continue;
        }
        for (int i = node.first; i < node.first + node.count; i++) {
            const Vector3* c = triangles[i].corners;
            Vector3 e1 = c[1] - c[0];
            Vector3 e2 = c[2] - c[0];
            Vector3 p = Cross(direction, e2);
            float determinant = Dot(e1, p);
            if (std::abs(determinant) < 1e-12f || (outsideOnly && determinant < 0)) continue;
            Vector3 t = origin - c[0];
            float u = Dot(t, p) / determinant;
            if (u < 0 || u > 1) continue;
            Vector3 q = Cross(t, e1);
            float v = Dot(direction, q) / determinant;
            if (v < 0 || u + v > 1) continue;
            float distance = Dot(e2, q) / determinant;
            // Of faces in one place the first one counts, whichever the ray comes upon first.
            bool nearer = distance < hit.distance || (distance == hit.distance && i < hit.triangle);
            if (distance > 1e-4f && nearer) hit = {distance, u, v, i};
        }
    }
    return hit;
}

} // namespace content
