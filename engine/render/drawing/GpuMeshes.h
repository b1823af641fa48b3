#pragma once

#include "engine/render/Mesh.h"

namespace engine {

// A vertex as all world shaders read it.
struct GpuVertex {
    Vector3 position;
    std::uint32_t normal; // 10 bits for each axis
    Color32 color;
    Vector2 coordinates;

    static std::uint32_t Pack(const Vector3& normal);
};

// The copy of a mesh on the graphics card.
struct GpuMesh {
    std::uint32_t vertexArray = 0;
    std::uint32_t buffers[3] = {};          // vertices, corners, bones
    std::size_t sizes[3] = {};              // in bytes
    std::vector<std::uint32_t> firstCorner; // of each submesh, and the end
    std::uint32_t version = 0;
};

// Keeps the meshes on the graphics card. Main thread only, but for Free.
class GpuMeshes {
public:
    // Uploads what changed. None while the frame has no time left for a mesh that is new, unless it must be
    // now.
    static const GpuMesh* Prepare(Mesh& mesh, bool now);
    static void Free(Mesh& mesh);
    static void FreeUnused(); // once a frame: those whose meshes are gone

    // Describes GpuVertex to the bound vertex array.
    static void DescribeVertices();

private:
    static void Upload(const Mesh& mesh, GpuMesh& gpu);
    static std::size_t UploadCorners(const Mesh& mesh, GpuMesh& gpu);
    static void UploadVertices(const Mesh& mesh, GpuMesh& gpu, std::size_t used);
    static void UploadBones(const Mesh& mesh, GpuMesh& gpu, std::size_t used);
};

} // namespace engine
