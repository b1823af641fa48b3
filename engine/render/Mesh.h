#pragma once

#include "engine/base/Box.h"
#include "engine/base/Color.h"
#include "engine/base/Vector2.h"
#include "engine/scene/Resources.h"

namespace engine {

// The bones that move one vertex, by their place in the renderer's list. The weights add up to 1.
struct BoneWeights {
    std::array<std::uint8_t, 4> bones = {};
    std::array<float, 4> weights = {1, 0, 0, 0};

    bool operator==(const BoneWeights&) const = default;
};

// A surface of triangles. All its data stays readable; what changes is uploaded once before the next drawing.
// Triangles show the side from which their corners run clockwise. Data that does not fit the mesh is refused
// with a log line.
class Mesh final : public Resource {
    DESCRIBED(Mesh)

public:
    static constexpr int channels = 4; // sets of texture coordinates

    Mesh();

    // Shared shapes of size 1 around the origin; the quad faces -z.
    static Ref<Mesh> Cube();
    static Ref<Mesh> Sphere();
    static Ref<Mesh> Quad();

    struct Part {
        Ref<Mesh> mesh;
        Matrix4 matrix;
    };
    // All parts as one mesh, in one submesh or with one for each submesh of each part.
    static Ref<Mesh> Combine(std::span<const Part> parts, bool oneSubmesh = true);
    static Ref<Mesh> Combine(std::initializer_list<Part> parts, bool oneSubmesh = true) {
        return Combine(std::span(parts.begin(), parts.size()), oneSubmesh);
    }
    Ref<Mesh> Copy() const;

    std::string name;

    int VertexCount() const { return int(positions.size()); }
    std::span<const Vector3> Positions() const { return positions; }
    std::span<const Vector3> Normals() const { return normals; }
    std::span<const Vector4> Tangents() const { return tangents; }
    std::span<const Color32> Colors() const { return colors; }
    std::span<const Vector2> TextureCoordinates(int channel = 0) const { return coordinates[channel]; }
    std::span<const BoneWeights> Weights() const { return weights; }
    std::span<const Matrix4> BindPoses() const { return bindPoses; } // from the mesh to each bone

    // Another number of positions drops the other lists, and the triangles when they no longer fit.
    void SetPositions(std::span<const Vector3> list);
    // One entry for each position, or none at all.
    bool SetNormals(std::span<const Vector3> list);
    bool SetTangents(std::span<const Vector4> list);
    bool SetColors(std::span<const Color> list);
    bool SetColors(std::span<const Color32> list);
    bool SetTextureCoordinates(std::span<const Vector2> list, int channel = 0);
    bool SetWeights(std::span<const BoneWeights> list);
    void SetBindPoses(std::vector<Matrix4> poses);

    // Three corners for each triangle. Setting them renews the bounds.
    int SubmeshCount() const { return int(submeshes.size()); }
    void SetSubmeshCount(int count);
    std::span<const std::uint32_t> Triangles(int submesh = 0) const { return submeshes[submesh]; }
    bool SetTriangles(std::span<const std::uint32_t> corners, int submesh = 0);

    void Clear();
    void RecalculateNormals(); // smooth across shared vertices
    void RecalculateBounds();
    const Box& Bounds() const { return bounds; }
    void SetBounds(const Box& newBounds);

    std::uint32_t Version() const { return version; } // grows with every change

    // Gives its memory back early; every holder reads none from now on.
    void Destroy();
    ~Mesh() override;

private:
    friend class GpuMeshes; // keeps the copy on the graphics card
    friend class RenderWorld;

    template <class T>
    bool Assign(std::vector<T>& list, std::span<const T> from, const char* what);
    void Changed(bool boundsToo = false);

    std::vector<Vector3> positions;
    std::vector<Vector3> normals;
    std::vector<Vector4> tangents;
    std::vector<Color32> colors;
    std::array<std::vector<Vector2>, channels> coordinates;
    std::vector<BoneWeights> weights;
    std::vector<Matrix4> bindPoses;
    std::vector<std::vector<std::uint32_t>> submeshes = std::vector<std::vector<std::uint32_t>>(1);
    Box bounds;
    std::uint32_t id;
    std::uint32_t version = 1;
    std::uint32_t gpuSlot = 0; // 0: not on the graphics card yet
};

} // namespace engine
