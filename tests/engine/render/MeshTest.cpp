/*
 * Checks joining meshes, refusing data that does not fit together, reading model files, measuring
 * bounds and destroying a mesh still in use. The geometry tests work from triangle corners, three
 * indices to a triangle, whose order decides which side is the front. Setters and the model reader
 * refuse differently: a setter returns false, the reader throws.
 */
#include "engine/render/Mesh.h"
#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "engine/render/MeshHolder.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/files/GltfReader.h"
#include "tests/support/EngineTest.h"

#include <map>

namespace engine {
namespace {

class MeshTest : public EngineTest {};

// Twice the volume inside, six times over; positive when all triangles show outwards.
float VolumeOf(const Mesh& mesh) {
    float volume = 0;
    std::span<const std::uint32_t> corners = mesh.Triangles();
    for (std::size_t i = 0; i < corners.size(); i += 3) {
        const Vector3& a = mesh.Positions()[corners[i]];
        // Each term is six times the signed volume between the origin and one triangle. For a
        // closed mesh the parts outside it cancel, so its place does not matter; a cube of side 1
        // gives 6.
        volume += Dot(a, Cross(mesh.Positions()[corners[i + 1]], mesh.Positions()[corners[i + 2]]));
    }
    return volume;
}

TEST_F(MeshTest, CombinedPartsShowOutwardsAlsoWhenMirrored) {
    std::vector<Mesh::Part> parts;
    for (int i = 0; i < 6; i++) {
        // Part 3 is mirrored, which turns its triangles inside out unless Combine swaps their
        // corners.
        Vector3 scale = {i == 3 ? -1.0f : 1.0f, 2, 1};
        parts.push_back({i % 2 ? Mesh::Cube() : Mesh::Sphere(),
                         Matrix4::Pose({float(i) * 3, 0, 0}, Quaternion::Euler(0, 30, 10), scale)});
    }
    Ref<Mesh> whole = Mesh::Combine(parts);
    EXPECT_EQ(whole->SubmeshCount(), 1);
    float expected = 0;
    // The scale multiplies each volume by 2, the mirrored one included. Left inside out, that cube
    // would add -12 instead of 12.
    for (const Mesh::Part& part : parts) expected += VolumeOf(*part.mesh) * 2;
    EXPECT_NEAR(VolumeOf(*whole), expected, 0.01f);
    std::span<const std::uint32_t> corners = whole->Triangles();
    for (std::size_t i = 0; i < corners.size(); i += 3) {
        const Vector3& a = whole->Positions()[corners[i]];
        Vector3 front = Cross(whole->Positions()[corners[i + 1]] - a, whole->Positions()[corners[i + 2]] - a);
        EXPECT_GT(Dot(front, whole->Normals()[corners[i]]), 0) << "triangle " << i / 3;
    }
}

TEST_F(MeshTest, RefusesWhatDoesNotFit) {
    auto mesh = Make<Mesh>();
    mesh->SetPositions(std::vector<Vector3>(4));
    EXPECT_FALSE(mesh->SetNormals(std::vector<Vector3>(3)));
    // Four positions allow the indices 0 to 3, so 4 is out of range. The next two calls fail for
    // an incomplete triangle and for a submesh that does not exist.
    EXPECT_FALSE(mesh->SetTriangles(std::vector<std::uint32_t>{0, 1, 4}));
    EXPECT_FALSE(mesh->SetTriangles(std::vector<std::uint32_t>{0, 1}));
    EXPECT_FALSE(mesh->SetTriangles(std::vector<std::uint32_t>{0, 1, 2}, 1));
    EXPECT_TRUE(mesh->SetTriangles(std::vector<std::uint32_t>{0, 1, 2}));
    // One message for the refused normals, then three for the refused triangle lists.
    Expect("3 normals");
    for (int i = 0; i < 3; i++) Expect("triangles that do not fit");
}

// Skid marks: one large list, cleared and handed over whole whenever a mark was added.
TEST_F(MeshTest, AModelFileWithAnIndexIntoNothingIsRefused) {
    const std::string sound = R"({"asset":{"version":"2.0"},"scene":0,"scenes":[{"nodes":[0]}],
        "nodes":[{"mesh":0,"skin":0},{"name":"Loose"}],"skins":[{"joints":[0]}],"materials":[{}],
        "meshes":[{"primitives":[{"attributes":{},"material":0}]}]})";
    Path file = folders.data / "Model.gltf";
    WriteText(file, sound);
    // The unchanged file must load, or the failures below would prove nothing.
    EXPECT_NO_THROW(GltfReader::Read(file));
    // Scene, mesh and material 3 do not exist. Joint 1 does name a node, but one that the scene
    // does not contain.
    for (auto [right, wrong] : {std::pair{R"("scene":0)", R"("scene":3)"},
                                {R"("mesh":0)", R"("mesh":3)"},
                                {R"("material":0)", R"("material":3)"},
                                {R"("joints":[0])", R"("joints":[1])"}}) {
        WriteText(file, Replace(sound, right, wrong));
        EXPECT_ANY_THROW(GltfReader::Read(file)) << wrong;
    }
}

TEST_F(MeshTest, BoundsFollowTheTrianglesInUse) {
    auto mesh = Make<Mesh>();
    std::vector<Vector3> positions(4096);
    std::vector<std::uint32_t> corners(6144);
    for (int mark = 0; mark < 2; mark++) {
        float z = float(mark + 1) * 100;
        positions[mark * 3] = {0, 0, z};
        positions[mark * 3 + 1] = {1, 0, z};
        positions[mark * 3 + 2] = {0, 0, z + 1};
        for (int k = 0; k < 3; k++) corners[mark * 3 + k] = std::uint32_t(mark * 3 + k);
        mesh->Clear();
        mesh->SetPositions(positions);
        mesh->SetTriangles(corners);
        // Unused corners are 0 and so repeat the first vertex, at z = 100, while unused positions
        // lie at the origin. Bounds over all positions would start at 0; those over the triangles
        // run from 100 to 101, then to 201.
        EXPECT_EQ(mesh->Bounds().Min().z, 100);
        EXPECT_EQ(mesh->Bounds().Max().z, z + 1);
    }
}

TEST_F(MeshTest, DestroyedMeshReadsNoneEverywhere) {
    Handle<SceneObject> object = Create();
    Handle<MeshHolder> holder = object->Add<MeshHolder>();
    Handle<MeshRenderer> renderer = object->Add<MeshRenderer>();
    renderer->SetMaterial(Make<Material>());
    holder->SetMesh(Mesh::Cube());
    object->Transform().SetPosition({10, 0, 0});
    object->Transform().SetLocalScale({2, 1, 1});
    EXPECT_EQ(renderer->Bounds(), (Box{{10, 0, 0}, {2, 1, 1}}));
    // The holder gets a mesh of its own here, so destroying it leaves the shared cube alone.
    Ref<Mesh> own = holder->OwnMesh();
    EXPECT_NE(own, Mesh::Cube());
    RunFrames();
    own->Destroy();
    RunFrames();
    EXPECT_FALSE(holder->SharedMesh());
    EXPECT_EQ(renderer->Bounds(), Box());
}

} // namespace
} // namespace engine
