/*
 * Checks a finished model and throws at the first thing that is wrong. CheckModel looks for empty
 * meshes and faces first, then treats the faces of all meshes together as surfaces, then looks for
 * flicker, and last compares triangle counts with the limits of the nodes. The surface check
 * counts in which direction edges run, and then measures the volume of each connected shape.
 */
#include "tools/content/ModelCheck.h"

#include "tools/content/FlickerCheck.h"
#include "tools/content/PointIndex.h"

#include <numeric>
#include <stdexcept>

namespace content {
namespace {

void CheckSurfaces(const Model& model) {
    PointIndex index(1e-4f);
    std::map<std::pair<int, int>, int> edges; // how often each runs forth minus back
    std::vector<std::vector<int>> corners;
    std::vector<const Facet*> facets;
    for (const ModelMesh& mesh : model.meshes) {
        for (const Facet& facet : mesh.facets) {
            if (facet.finish.open) continue;
            std::vector<int> ring;
            for (const Vector3& point : facet.points) ring.push_back(index.Find(point));
            for (size_t i = 0; i < ring.size(); i++) {
                int a = ring[i];
                int b = ring[(i + 1) % ring.size()];
                // Where two faces meet in a closed surface, one runs along the edge forth and the
                // other back, which gives 0. Meshes are counted together, so a pane in another
                // mesh still closes its hole. An edge split by a corner on one side alone does not
                // cancel.
                if (a != b) edges[std::minmax(a, b)] += a < b ? 1 : -1;
            }
            corners.push_back(std::move(ring));
            facets.push_back(&facet);
        }
    }
    for (const auto& [edge, balance] : edges) {
        if (balance != 0) {
            throw std::runtime_error("a hole at the edge from " + PlaceText(index.points[edge.first]) +
                                     " to " + PlaceText(index.points[edge.second]));
        }
    }
    // Faces that share corners make one shape.
    std::vector<int> shapes(index.points.size());
    // Each point starts as its own shape, and the points of a face are then merged. Following the
    // links also shortens them, which keeps later searches quick.
    std::iota(shapes.begin(), shapes.end(), 0);
    auto shapeOf = [&](int point) {
        while (shapes[point] != point) point = shapes[point] = shapes[shapes[point]];
        return point;
    };
    for (const auto& ring : corners) {
        for (int point : ring) shapes[shapeOf(point)] = shapeOf(ring[0]);
    }
    std::map<int, Facets> groups;
    for (size_t i = 0; i < facets.size(); i++) groups[shapeOf(corners[i][0])].push_back(*facets[i]);
    for (const auto& [shape, group] : groups) {
        // Measured shape by shape, since a small one turned inside out would vanish in the total.
        // The margin lets flat shapes pass despite rounding.
        if (Volume(group) < -1e-6f) {
            throw std::runtime_error("a shape is turned inside out at " + PlaceText(group[0].points[0]));
        }
    }
}

int TrianglesBelow(const Model& model, int top) {
    int count = 0;
    for (size_t i = 0; i < model.nodes.size(); i++) {
        // Climbs from each node towards the root and counts it if it meets the top, which includes
        // the top itself. A mesh shown by two nodes counts twice.
        int node = static_cast<int>(i);
        while (node >= 0 && node != top) node = model.nodes[node].parent;
        if (node == top && model.nodes[i].mesh >= 0)
            count += CountTriangles(model.meshes[model.nodes[i].mesh]);
    }
    return count;
}

} // namespace

void CheckModel(const Model& model) {
    for (const ModelMesh& mesh : model.meshes) {
        if (mesh.facets.empty()) throw std::runtime_error("the mesh \"" + mesh.name + "\" is empty");
        for (const Facet& facet : mesh.facets) {
            if (facet.Normal() == Vector3{}) {
                throw std::runtime_error("an empty face at " + PlaceText(facet.points[0]) + " in \"" +
                                         mesh.name + "\"");
            }
        }
    }
    CheckSurfaces(model);
    CheckFlicker(model);
    for (size_t i = 0; i < model.nodes.size(); i++) {
        int limit = model.nodes[i].triangleLimit;
        // Without a limit the count stays 0 and passes.
        int count = limit > 0 ? TrianglesBelow(model, static_cast<int>(i)) : 0;
        if (count > limit) {
            throw std::runtime_error("\"" + model.nodes[i].name + "\" has " + std::to_string(count) +
                                     " triangles, " + std::to_string(limit) + " are allowed");
        }
    }
}

} // namespace content
