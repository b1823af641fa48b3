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
