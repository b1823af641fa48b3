/*
 * Finds faces that overlap in one plane but look different, and throws at the first such pair.
 * FacetsOf places the faces of all nodes in the world, and CheckFlicker sorts them by the height
 * of their planes, so that each is compared just with the few that follow closely. Cheap tests
 * sift the pairs before SharedArea cuts their triangles against each other.
 */
#include "tools/content/FlickerCheck.h"

#include <stdexcept>

namespace content {
namespace {

constexpr float thinnest = 0.001f; // metres from one face to another that lies before it
constexpr float smallest = 0.02f;  // square metres that anybody would notice

struct PlacedFacet {
    Facet facet;
    Vector3 normal;
    float height = 0; // of its plane above the origin
    int level = -1;
};

// The part of a polygon on the inner side of an edge, which lies to its right.
std::vector<Vector3> CutAt(const std::vector<Vector3>& polygon, const Vector3& from, const Vector3& inwards) {
    std::vector<Vector3> left;
    for (size_t i = 0; i < polygon.size(); i++) {
        const Vector3 &a = polygon[i], &b = polygon[(i + 1) % polygon.size()];
        const float depthA = Dot(a - from, inwards), depthB = Dot(b - from, inwards);
        // A corner on the edge itself is kept, and as the product below is then 0, it is not added
        // a second time as a crossing. Depths 3 and -1 put the crossing at 3 / 4 of the way from a
        // to b.
        if (depthA >= 0) left.push_back(a);
        if (depthA * depthB < 0) left.push_back(a + (b - a) * (depthA / (depthA - depthB)));
    }
    return left;
}

// Square metres.
float SharedArea(const PlacedFacet& one, const PlacedFacet& other) {
    float area = 0;
    const std::vector<int> a = Triangulate(one.facet.points), b = Triangulate(other.facet.points);
    for (size_t i = 0; i + 2 < a.size(); i += 3) {
        for (size_t j = 0; j + 2 < b.size(); j += 3) {
            Facet shared;
            for (size_t k = 0; k < 3; k++) shared.points.push_back(one.facet.points[a[i + k]]);
            for (size_t k = 0; k < 3 && !shared.points.empty(); k++) {
                const Vector3 &from = other.facet.points[b[j + k]],
                              &to = other.facet.points[b[j + (k + 1) % 3]];
                // Corners run clockwise around the normal, so this cross product points into the
                // triangle. Its length does not matter, as CutAt uses signs and ratios. Triangles
                // are cut rather than whole faces because this way of cutting needs a convex shape
                // on the cutting side.
                shared.points = CutAt(shared.points, from, Cross(other.normal, to - from));
            }
            if (shared.points.size() > 2) area += shared.Area().Length() / 2;
        }
    }
    return area;
}

bool LooksLike(const Finish& a, const Finish& b) {
    return a.color == b.color && a.kind == b.kind && a.material == b.material;
}

// Nobody looks at it from below.
bool IsHidden(const PlacedFacet& facet) {
    constexpr float eyes = 1; // metres above the ground
    return facet.normal.y < -0.9f && facet.facet.points[0].y < eyes;
}

bool IsInPlaneOf(const PlacedFacet& one, const PlacedFacet& other) {
    // Nearly equal normals and heights are not enough: a slightly tilted face can leave the plane
    // further out, so each corner is measured.
    return std::ranges::all_of(one.facet.points, [&](const Vector3& point) {
        return std::abs(Dot(other.normal, point) - other.height) < thinnest;
    });
}

std::vector<PlacedFacet> FacetsOf(const Model& model) {
    std::vector<PlacedFacet> placed;
    for (size_t i = 0; i < model.nodes.size(); i++) {
        const int node = static_cast<int>(i), mesh = model.nodes[i].mesh;
        if (mesh < 0) continue;
        // A copy, since Transform changes the faces in place and the model must stay as it is.
        Facets facets = model.meshes[mesh].facets;
        Transform(facets, model.WorldOf(node));
        for (Facet& facet : facets) {
            const Vector3 normal = facet.Normal();
            const float height = Dot(normal, facet.points[0]);
            placed.push_back({std::move(facet), normal, height, model.LevelOf(node)});
        }
    }
    return placed;
}

} // namespace

void CheckFlicker(const Model& model) {
    std::vector<PlacedFacet> facets = FacetsOf(model);
    std::ranges::sort(facets, {}, &PlacedFacet::height);
    for (auto one = facets.begin(); one != facets.end(); ++one) {
        // Thanks to the sorting, the first face that is too high ends the search for this one.
        for (auto other = one + 1; other != facets.end() && other->height - one->height < thinnest; ++other) {
            // A negative level goes together with every other; two different levels from 0 upwards
            // are not compared.
            const bool areTogether = one->level < 0 || other->level < 0 || one->level == other->level;
            // Faces back to back have opposite normals and pass. SharedArea comes last because it
            // is by far the most work.
            if (!areTogether || IsHidden(*one) || Dot(one->normal, other->normal) < 0.99f ||
                LooksLike(one->facet.finish, other->facet.finish) || !IsInPlaneOf(*one, *other) ||
                SharedArea(*one, *other) < smallest)
                continue;
            const Vector3& place = one->facet.points[0];
            throw std::runtime_error("two faces lie in one plane at " + PlaceText(place));
        }
    }
}

} // namespace content
