/*
 * Answers questions about a model whose parts refer to each other by their place in its lists.
 * Names are looked up one by one, and the walks from a node to the root follow the parent numbers
 * until -1.
 */
#include "tools/content/Model.h"

#include <stdexcept>

namespace content {
namespace {

// The place in the list; -1 when nothing there has this name.
template <class T>
int PlaceOf(const std::vector<T>& list, const std::string& name) {
    // Takes the first match when a name occurs twice.
    auto found = std::ranges::find(list, name, &T::name);
    return found == list.end() ? -1 : static_cast<int>(found - list.begin());
}

} // namespace

int Model::MeshNamed(const std::string& name) {
    int place = PlaceOf(meshes, name);
    if (place >= 0) return place;
    // New meshes go to the end, so numbers given out earlier stay valid, but references into the
    // list may not.
    meshes.push_back({name, {}});
    return static_cast<int>(meshes.size()) - 1;
}

int Model::NodeNamed(const std::string& name) const {
    int place = PlaceOf(nodes, name);
    if (place < 0) throw std::runtime_error("no object is named \"" + name + "\"");
    return place;
}

int Model::MaterialNamed(const std::string& name) const {
    int place = PlaceOf(materials, name);
    if (place < 0) throw std::runtime_error("unknown material \"" + name + "\"");
    return place;
}

Matrix4 Model::WorldOf(int node) const {
    Matrix4 world;
    for (; node >= 0; node = nodes[node].parent) {
        const ModelNode& n = nodes[node];
        // The parent goes on the left, so a point passes through its own node first and the root
        // last.
        world = Matrix4::Pose(n.position, n.rotation, n.scale) * world;
    }
    return world;
}

int Model::LevelOf(int node) const {
    for (int parent = nodes[node].parent; parent >= 0; node = parent, parent = nodes[node].parent) {
        std::vector<float> heights = nodes[parent].levels;
        // A repeated height is no level of its own: 0.5, 0.5, 0.2 counts as two levels. The first
        // two children then have levels 0 and 1, and for a third child the search goes on further
        // up.
        heights.erase(std::unique(heights.begin(), heights.end()), heights.end());
        auto earlier = std::ranges::count(nodes.begin(), nodes.begin() + node, parent, &ModelNode::parent);
        if (earlier < std::ssize(heights)) return static_cast<int>(earlier);
    }
    return -1;
}

bool Model::IsUsed(int mesh) const {
    for (const ModelNode& node : nodes) {
        if (node.mesh == mesh) return true;
    }
    return false;
}

bool Model::IsClear(const Facet& facet) const {
    const std::string& shader = materials[facet.finish.material].shader;
    return shader == "glass" || shader == "transparent" || shader == "ghost" || shader == "glow";
}

int CountTriangles(const ModelMesh& mesh) {
    int count = 0;
    // A face with n corners splits into n - 2 triangles.
    for (const Facet& facet : mesh.facets) count += static_cast<int>(facet.points.size()) - 2;
    return count;
}

} // namespace content
