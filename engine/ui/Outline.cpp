/*
 * Builds an outline by appending eight copies of the mesh, then shifting and recolouring
 * everything except the last copy, which is drawn on top.
 */
#include "engine/ui/Outline.h"

namespace engine {

DESCRIBE(Outline) {
    c.Name("Outline").Base<MeshEffect>().FIELD(color).FIELD(width);
}

// Copies in eight directions come first, and the mesh itself lies on them.
void Outline::ChangeMesh(UiMesh& mesh) {
    constexpr float d = 0.7071f;
    constexpr Vector3 ways[] = {{1, 0, 0},  {d, d, 0},   {0, 1, 0},  {-d, d, 0},
                                {-1, 0, 0}, {-d, -d, 0}, {0, -1, 0}, {d, -d, 0}};
    const std::size_t vertexCount = mesh.vertices.size();
    const std::size_t indexCount = mesh.indices.size();
    for (std::size_t i = 0; i < vertexCount * std::size(ways); ++i) mesh.vertices.push_back(mesh.vertices[i]);
    // Reads on into what it has just appended, so the offset adds up: with 4 vertices, copy 1
    // starts at 4, copy 2 at 8.
    for (std::size_t i = 0; i < indexCount * std::size(ways); ++i)
        mesh.indices.push_back(mesh.indices[i] + std::uint32_t(vertexCount));
    for (std::size_t i = 0; i < vertexCount * std::size(ways); ++i) {
        CanvasVertex& vertex = mesh.vertices[i];
        vertex.position += ways[i / vertexCount] * width;
        // Multiplying the alphas lets the outline fade with its text.
        vertex.color = color.WithAlpha(color.a * engine::Color(vertex.color).a).To32();
    }
}

} // namespace engine
