/*
 * Holds the geometry of flat faces: their area and direction, cutting them into triangles, and the
 * volume that they enclose. Nearly all of it rests on the order of the corners, which decides
 * where the outside is. Flip reverses that order, and Transform uses it to keep mirrored faces
 * pointing outwards.
 */
#include "tools/content/Facet.h"

#include <algorithm>
#include <numeric>

namespace content {
namespace {

// Twice the area, with the direction of the outside.
Vector3 AreaOf(const std::vector<Vector3>& points) {
    Vector3 sum;
    for (size_t i = 1; i + 1 < points.size(); i++) {
        // In a hollow face some triangles of this fan turn the other way and subtract themselves,
        // so the sum is right for these too.
        sum += Cross(points[i] - points[0], points[i + 1] - points[0]);
    }
    return sum;
}

bool IsInside(const Vector3& p, const Vector3& a, const Vector3& b, const Vector3& c, const Vector3& normal) {
    auto side = [&](const Vector3& from, const Vector3& to) {
        return Dot(Cross(to - from, p - from), normal);
    };
    // Points on an edge count as outside, so a corner that merely touches an ear does not block
    // it.
    return side(a, b) > 1e-9f && side(b, c) > 1e-9f && side(c, a) > 1e-9f;
}

// An order that is the same for a face, its back and its mirror image, so that all three are cut alike.
bool IsBefore(const Vector3& a, const Vector3& b) {
    auto key = [](const Vector3& p) { return std::tuple(p.z, p.y, std::abs(p.x)); };
    return key(a) < key(b);
}

} // namespace

Vector3 Facet::Area() const {
    return AreaOf(points);
}

Vector3 Facet::Normal() const {
    Vector3 area = Area();
    float length = area.Length();
    return length > 1e-9f ? area / length : Vector3{};
}

void Facet::Flip() {
    // The first corner stays in its place and the rest turn round. Every list that is filled has
    // to turn alike, or corners would get the values of others.
    std::reverse(points.begin() + 1, points.end());
    if (!uvs.empty()) std::reverse(uvs.begin() + 1, uvs.end());
    if (!shades.empty()) std::reverse(shades.begin() + 1, shades.end());
    if (!lights.empty()) std::reverse(lights.begin() + 1, lights.end());
    if (!normals.empty()) std::reverse(normals.begin() + 1, normals.end());
}

std::vector<int> Triangulate(const std::vector<Vector3>& points) {
    std::vector<int> triangles;
    std::vector<int> rest(points.size());
    std::iota(rest.begin(), rest.end(), 0);
    Vector3 normal = AreaOf(points).Normalized();
    // A face too small to be normalized still needs a direction for the tests of sign below, so
    // its area is scaled up instead.
    if (normal == Vector3{}) normal = AreaOf(points) * 1e6f;
    // Cuts off the ear with the shortest new edge until a triangle is left.
    while (rest.size() > 3) {
        int count = static_cast<int>(rest.size());
        int best = -1;
        float bestLength = 0;
        for (int i = 0; i < count; i++) {
            const Vector3& a = points[rest[(i + count - 1) % count]];
            const Vector3& b = points[rest[i]];
            const Vector3& c = points[rest[(i + 1) % count]];
            // Hollow and straight corners are no ears: their triangle would lie outside the face
            // or be empty.
            if (Dot(Cross(b - a, c - a), normal) <= 1e-9f) continue;
            bool isFree = std::ranges::none_of(rest, [&](int other) {
                const Vector3& p = points[other];
                // Corners are compared by place and not by number, so that a second corner at the
                // same place does not block the ear.
                return p != a && p != b && p != c && IsInside(p, a, b, c, normal);
            });
            float length = Distance(a, c);
            // Both diagonals of a square are equally long but for rounding, so IsBefore and not
            // the last digit decides between them.
            bool isTie = std::abs(length - bestLength) <= 1e-5f;
            if (isFree && (best < 0 || (isTie ? IsBefore(b, points[rest[best]]) : length < bestLength))) {
                best = i;
                bestLength = length;
            }
        }
        // Without a proper ear the first corner is cut off anyway. Each round thus removes one
        // corner and the loop ends; a face of n corners gives n - 2 triangles.
        if (best < 0) best = 0;
        for (int offset : {count - 1, 0, 1}) triangles.push_back(rest[(best + offset) % count]);
        rest.erase(rest.begin() + best);
    }
    triangles.insert(triangles.end(), rest.begin(), rest.end());
    return triangles;
}

float Volume(const Facets& facets) {
    float sum = 0;
    for (const Facet& facet : facets) {
        const auto& p = facet.points;
        // Each triangle forms a tetrahedron with the origin. Those facing the origin subtract what
        // lies outside the shape, so for a closed shape the place of the origin does not matter.
        for (size_t i = 1; i + 1 < p.size(); i++) sum += Dot(p[0], Cross(p[i], p[i + 1])) / 6;
    }
    return sum;
}

std::string PlaceText(const Vector3& p) {
    char text[64];
    std::snprintf(text, sizeof text, "(%.3f, %.3f, %.3f)", double(p.x), double(p.y), double(p.z));
    return text;
}

void FlipAll(Facets& facets) {
    for (Facet& facet : facets) facet.Flip();
}

void Transform(Facets& facets, const Matrix4& transform) {
    bool mirrors = transform.Determinant() < 0;
    for (Facet& facet : facets) {
        for (Vector3& point : facet.points) point = transform.Point(point);
        for (Vector3& normal : facet.normals) normal = transform.Direction(normal).Normalized();
        // The matrix has already mirrored the points and normals; what is left is the order of the
        // corners, which mirroring reversed.
        if (mirrors) facet.Flip();
    }
}

} // namespace content
