#include "tools/content/Model.h"

namespace content {

Matrix4 Model::WorldOf(int node) const {
    Matrix4 world;
    for (; node >= 0; node = nodes[node].parent) {
        const ModelNode& n = nodes[node];
        world = Matrix4::Pose(n.position, n.rotation, n.scale) * world;
    }
    return world;
}

int Model::LevelOf(int node) const {
    for (int parent = nodes[node].parent; parent >= 0; node = parent, parent = nodes[node].parent) {
        std::vector<float> heights = nodes[parent].levels;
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
    for (const Facet& facet : mesh.facets) count += static_cast<int>(facet.points.size()) - 2;
    return count;
}

} // namespace content
