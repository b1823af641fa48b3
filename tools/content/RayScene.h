#pragma once

#include "tools/content/Model.h"

#include "engine/base/Box.h"

namespace content {

// What a ray met.
struct RayHit {
    float distance = 0;
    float u = 0, v = 0; // weights of the triangle's second and third corner
    int triangle = -1;
};

struct RayTriangle {
    Vector3 corners[3]{};
    const Facet* facet = nullptr;
    int points[3] = {};   // corners of the facet
    Vector3 normal{};     // of the whole facet
    Vector3 normals[3]{}; // of the corners, as light sees them

    Vector3 NormalAt(const RayHit& hit) const {
        return (normals[0] * (1 - hit.u - hit.v) + normals[1] * hit.u + normals[2] * hit.v).Normalized();
    }
};

// Triangles in which rays find what they meet.
class RayScene {
public:
    // Facets must outlive the scene.
    void Add(const Facets& facets, const Matrix4& transform, const auto& take) {
        for (const Facet& facet : facets) {
            if (take(facet)) Add(facet, transform);
        }
    }
    void Add(const Facet& facet, const Matrix4& transform);
    // Sorts the triangles; to be called once after all were added.
    void Build();

    // The nearest hit closer than the limit; triangle -1 when there is none. Faces are hit from both sides,
    // or from their outside only.
    RayHit Cast(const Vector3& origin, const Vector3& direction, float limit, bool outsideOnly = false) const;
    const RayTriangle& Triangle(int index) const { return triangles[index]; }
    int Count() const { return static_cast<int>(triangles.size()); }
    const engine::Box& Bounds() const { return bounds; }

private:
    // Numbers that are reckoned with at once: x, y and z of a point, or one of them of four triangles.
    using Four = float __attribute__((vector_size(16)));
    struct Four3 {
        Four x{}, y{}, z{};
    };
    static constexpr int LeafSize = 4;

    struct Node {
        Four min{}, max{};
        int first = 0; // first triangle, or the second child; the first child follows its parent
        int leaf = -1; // its triangles, -1 for an inner node
        int axis = 0;  // along which the children lie
    };
    // Triangles of one place, as rays need them; what is left over has no area and is never hit.
    struct Leaf {
        Four3 corner, toSecond, toThird;
    };
    void Split(int first, int count);
    Leaf MakeLeaf(int first, int count) const;
    static void Meet(const Leaf& leaf, int first, const Vector3& origin, const Vector3& direction,
                     bool outsideOnly, RayHit& hit);

    std::vector<RayTriangle> triangles{};
    std::vector<Node> nodes{};
    std::vector<Leaf> leaves{};
    engine::Box bounds{};
};

} // namespace content
