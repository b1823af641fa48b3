#pragma once

#include "engine/render/MeshHolder.h"

namespace PM {

// Shows parts of a picture on flat meshes.
class TextureOperations : public engine::Component {
    DESCRIBED(TextureOperations)

public:
    inline static engine::Handle<TextureOperations> instance; // the first one

    // Both change the coordinates in place.
    static void MoveUvByOffset(std::span<engine::Vector2> coordinates, const engine::Vector2& offset);
    static void ScaleUv(std::span<engine::Vector2> coordinates, float scale);

    // Type 0 is the upper part of a picture; no other is known, and gives nothing.
    static engine::Vector2 TilingToAtlasElementOfType(int type);
    static engine::Ref<engine::Mesh> CreateMeshOfType(int type);
    static engine::Handle<engine::MeshHolder> CreateMeshFilterOfType(int type); // on an object of its own

    // Into the log.
    static void DebugMeshVertices(const engine::Mesh& mesh);
    static void DebugMeshTriangles(const engine::Mesh& mesh);
    static void DebugMeshUv(const engine::Mesh& mesh);

    void OnStarted() override;
};

} // namespace PM
