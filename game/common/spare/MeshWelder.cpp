/*
 * Welds a mesh in place in two passes. The first gives every old vertex a new index, through a
 * hash map keyed by position, normal and first texture coordinates. The second rewrites the
 * triangles with those indices and cuts each vertex list down to the kept vertices.
 */
#include "game/common/spare/MeshWelder.h"

#include "game/common/spare/MeshUtils.h"

#include <bit>
#include <unordered_map>

namespace Lotmark::MeshHelper {

using namespace engine;

namespace {

// What tells one vertex from another.
struct WeldedVertex {
    Vector3 pos, normal;
    Vector2 uv1;

    // Equality and hash both use this list, so equal vertices get equal hashes. A new criterion
    // belongs here.
    std::array<float, 8> Numbers() const {
        return {pos.x, pos.y, pos.z, normal.x, normal.z, normal.y, uv1.x, uv1.y};
    }
    bool operator==(const WeldedVertex& other) const { return Numbers() == other.Numbers(); }
};

struct WeldedVertexHash {
    std::size_t operator()(const WeldedVertex& vertex) const {
        std::uint32_t hash = 0;
        for (float number : vertex.Numbers())
            hash = hash * 397 ^ (number == 0 ? 0 : std::bit_cast<std::uint32_t>(number)); // -0 equals 0
        return hash;
    }
};

} // namespace

void MeshWelder::Weld() {
    // The old lists are read until the end while the mesh itself is overwritten, hence the copy.
    Ref<Mesh> before = mesh->Copy();
    std::unordered_map<WeldedVertex, std::uint32_t, WeldedVertexHash> newIndexOf;
    std::vector<std::uint32_t> kept, map;
    for (int i = 0; i < before->VertexCount(); ++i) {
        // Without normals or coordinates all vertices get the same zeros, so the remaining values
        // decide alone.
        WeldedVertex vertex = {
            before->Positions()[i], before->Normals().empty() ? Vector3() : before->Normals()[i],
            before->TextureCoordinates().empty() ? Vector2() : before->TextureCoordinates()[i]};
        // Vertices A, B, A, C give kept 0, 1, 3 and map 0, 1, 0, 2; a triangle 1, 2, 3 then
        // becomes 1, 0, 2.
        auto [entry, isNew] = newIndexOf.try_emplace(vertex, std::uint32_t(kept.size()));
        if (isNew) kept.push_back(std::uint32_t(i));
        map.push_back(entry->second);
    }

    // The triangles go first, so that they always fit the vertices.
    for (int submesh = 0; submesh < before->SubmeshCount(); ++submesh)
        mesh->SetTriangles(MeshExtension::Pick<std::uint32_t>(map, before->Triangles(submesh)), submesh);
    MeshExtension::CopyVertices(*before, kept, *mesh);
    mesh->SetTangents(MeshExtension::Pick(before->Tangents(), kept));
    mesh->SetWeights(MeshExtension::Pick(before->Weights(), kept));
    // Starts at 1 because CopyVertices has already done the first channel.
    for (int channel = 1; channel < Mesh::channels; ++channel)
        mesh->SetTextureCoordinates(MeshExtension::Pick(before->TextureCoordinates(channel), kept), channel);
}

} // namespace Lotmark::MeshHelper
