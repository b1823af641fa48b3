/*
 * Copies meshes into OpenGL buffers and keeps them in a table, where a mesh finds its copy by its
 * gpuSlot. Prepare uploads again when the versions differ: corners first, since they tell how many
 * vertices are used, then vertices and bones. Freeing has two halves: Free notes the place under a
 * lock, and FreeUnused later deletes the buffers on the main thread and gives the place back.
 */
#include "engine/render/drawing/GpuMeshes.h"

#include "engine/render/SurfaceKind.h"
#include "engine/render/drawing/UploadBudget.h"

#include <epoxy/gl.h>

namespace engine {
namespace {

std::vector<GpuMesh> meshes(1); // place 0 stands for none
std::vector<std::uint32_t> freeMeshPlaces;
std::mutex freedLock;
std::vector<std::uint32_t> freedMeshes; // noted by any thread, freed by the main one

// A mesh with room to spare hands over long lists; only the part that triangles show is uploaded.
std::size_t UsedCorners(std::span<const std::uint32_t> corners) {
    std::size_t count = corners.size();
    // Cuts triangles with three equal corners from the end only: 0 1 2, 2 3 0, 0 0 0, 0 0 0 leaves
    // 6 corners. One in the middle stays, so the order of the rest is untouched.
    while (count >= 3 && corners[count - 1] == corners[count - 2] && corners[count - 1] == corners[count - 3])
        count -= 3;
    return count;
}

void Fill(GLenum target, GpuMesh& gpu, int buffer, const void* data, std::size_t size) {
    if (!gpu.buffers[buffer]) glGenBuffers(1, &gpu.buffers[buffer]);
    glBindBuffer(target, gpu.buffers[buffer]);
    bool isFirst = gpu.sizes[buffer] == 0;
    // A buffer grows but never shrinks, so sizes holds its capacity, not what is filled. One that
    // has to grow again is marked as changing often.
    if (size > gpu.sizes[buffer]) {
        glBufferData(target, GLsizeiptr(size), data, isFirst ? GL_STATIC_DRAW : GL_DYNAMIC_DRAW);
        gpu.sizes[buffer] = size;
    } else if (size > 0) {
        glBufferSubData(target, 0, GLsizeiptr(size), data);
    }
}

} // namespace

std::uint32_t GpuVertex::Pack(const Vector3& normal) {
    // The mask keeps the lower ten bits of the two's complement: 1 becomes 511 and -1 becomes 513,
    // which the signed format reads as -511. Values must lie within -1 to 1, or they wrap around.
    auto bits = [](float value) { return std::uint32_t(std::int32_t(std::lround(value * 511))) & 1023; };
    return bits(normal.x) | bits(normal.y) << 10 | bits(normal.z) << 20;
}

void GpuMeshes::DescribeVertices() {
    constexpr GLsizei stride = sizeof(GpuVertex);
    auto offset = [](std::size_t bytes) { return reinterpret_cast<const void*>(bytes); };
    // Each pointer also records the buffer bound to GL_ARRAY_BUFFER at this moment, so the
    // vertices' buffer has to be bound before the call.
    glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, stride, offset(offsetof(GpuVertex, position)));
    glVertexAttribPointer(1, 4, GL_INT_2_10_10_10_REV, GL_TRUE, stride, offset(offsetof(GpuVertex, normal)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, stride, offset(offsetof(GpuVertex, color)));
    glVertexAttribPointer(3, 2, GL_FLOAT, GL_FALSE, stride, offset(offsetof(GpuVertex, coordinates)));
    for (GLuint attribute = 0; attribute < 4; attribute++) glEnableVertexAttribArray(attribute);
}

const GpuMesh* GpuMeshes::Prepare(Mesh& mesh, bool now) {
    // The pointer leads into a vector that grows with new meshes, so it holds only until the next
    // mesh gets a place.
    if (mesh.gpuSlot && meshes[mesh.gpuSlot].version == mesh.version) return &meshes[mesh.gpuSlot];
    if (!mesh.gpuSlot) {
        // Only a mesh without a copy can be put off; one that changed is uploaded whatever the
        // budget says.
        if (!now && UploadBudget::IsOver()) return nullptr;
        if (freeMeshPlaces.empty()) {
            mesh.gpuSlot = std::uint32_t(meshes.size());
            meshes.emplace_back();
        } else {
            mesh.gpuSlot = freeMeshPlaces.back();
            freeMeshPlaces.pop_back();
        }
    }
    UploadBudget::Use use;
    GpuMesh& gpu = meshes[mesh.gpuSlot];
    Upload(mesh, gpu);
    gpu.version = mesh.version;
    return &gpu;
}

// All submeshes behind one another. Answers how many vertices they use.
std::size_t GpuMeshes::UploadCorners(const Mesh& mesh, GpuMesh& gpu) {
    static std::vector<std::uint32_t> corners;
    corners.clear();
    gpu.firstCorner.clear();
    for (const auto& submesh : mesh.submeshes) {
        gpu.firstCorner.push_back(std::uint32_t(corners.size()));
        std::size_t count = UsedCorners(submesh);
        corners.insert(corners.end(), submesh.begin(), submesh.begin() + std::ptrdiff_t(count));
    }
    // With this last entry, submesh i runs from firstCorner[i] to firstCorner[i + 1], even for the
    // last one.
    gpu.firstCorner.push_back(std::uint32_t(corners.size()));
    Fill(GL_ELEMENT_ARRAY_BUFFER, gpu, 1, corners.data(), corners.size() * sizeof(std::uint32_t));
    // The highest corner plus one: vertices beyond it are shown by no triangle and are not
    // uploaded.
    return corners.empty() ? 0 : *std::ranges::max_element(corners) + std::size_t(1);
}

void GpuMeshes::UploadVertices(const Mesh& mesh, GpuMesh& gpu, std::size_t used) {
    static std::vector<GpuVertex> vertices;
    constexpr Color32 uncolored = {255, 255, 255, ToAlpha(SurfaceKind::Paint)};
    vertices.resize(used);
    for (std::size_t i = 0; i < used; i++) {
        GpuVertex& vertex = vertices[i];
        vertex.position = mesh.positions[i];
        // Lists that a mesh lacks are filled with defaults, so that one vertex layout serves all
        // meshes. Lists that it has must reach at least as far as used.
        vertex.normal = GpuVertex::Pack(mesh.normals.empty() ? Vector3::Up() : mesh.normals[i]);
        vertex.color = mesh.colors.empty() ? uncolored : mesh.colors[i];
        vertex.coordinates = mesh.coordinates[0].empty() ? Vector2() : mesh.coordinates[0][i];
    }
    Fill(GL_ARRAY_BUFFER, gpu, 0, vertices.data(), vertices.size() * sizeof(GpuVertex));
    DescribeVertices();
}

void GpuMeshes::UploadBones(const Mesh& mesh, GpuMesh& gpu, std::size_t used) {
    if (mesh.weights.empty()) {
        // The mesh may have had bones at an earlier upload, and the vertex array remembers enabled
        // attributes.
        glDisableVertexAttribArray(4);
        glDisableVertexAttribArray(5);
        return;
    }
    struct Bones {
        std::array<std::uint8_t, 4> bones;
        std::array<std::uint8_t, 4> weights;
    };
    std::vector<Bones> bones(used);
    for (std::size_t i = 0; i < used; i++) {
        bones[i].bones = mesh.weights[i].bones;
        int rest = 255;
        for (int k = 1; k < 4; k++) {
            // The first weight takes what the others leave. Weights of 0.5, 0.25 and 0.25 become
            // 127, 64 and 64; rounding each by itself would give 128 and a sum of 256.
            bones[i].weights[k] = std::uint8_t(std::lround(Clamp01(mesh.weights[i].weights[k]) * 255));
            rest -= bones[i].weights[k];
        }
        bones[i].weights[0] = std::uint8_t(std::max(rest, 0)); // so that they add up to exactly 1
    }
    Fill(GL_ARRAY_BUFFER, gpu, 2, bones.data(), bones.size() * sizeof(Bones));
    glVertexAttribPointer(4, 4, GL_UNSIGNED_BYTE, GL_FALSE, sizeof(Bones), nullptr);
    glVertexAttribPointer(5, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Bones),
                          reinterpret_cast<const void*>(offsetof(Bones, weights)));
    glEnableVertexAttribArray(4);
    glEnableVertexAttribArray(5);
}

void GpuMeshes::Upload(const Mesh& mesh, GpuMesh& gpu) {
    if (!gpu.vertexArray) glGenVertexArrays(1, &gpu.vertexArray);
    // Has to be bound first: it records the corner buffer and the attributes that the three steps
    // below set.
    glBindVertexArray(gpu.vertexArray);
    std::size_t used = UploadCorners(mesh, gpu);
    UploadVertices(mesh, gpu, used);
    UploadBones(mesh, gpu, used);
}

void GpuMeshes::Free(Mesh& mesh) {
    if (!mesh.gpuSlot) return;
    std::lock_guard guard(freedLock);
    freedMeshes.push_back(mesh.gpuSlot);
    // Makes a second call harmless. The place itself is not handed out again before FreeUnused has
    // emptied it.
    mesh.gpuSlot = 0;
}

void GpuMeshes::FreeUnused() {
    std::lock_guard guard(freedLock);
    for (std::uint32_t place : freedMeshes) {
        GpuMesh& gpu = meshes[place];
        glDeleteVertexArrays(1, &gpu.vertexArray);
        glDeleteBuffers(3, gpu.buffers);
        // The sizes must return to 0, or the next mesh here would skip allocating its new buffers.
        // OpenGL ignores names of 0, so a mesh without bones needs no special case above.
        gpu = {};
        freeMeshPlaces.push_back(place);
    }
    freedMeshes.clear();
}

} // namespace engine
