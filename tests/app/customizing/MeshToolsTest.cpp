/*
 * Checks the mesh helpers on two small meshes whose results can be worked out by hand: a square
 * made of two coloured triangles, and the engine's cube. Tests that edit the cube take a copy
 * first, since the helpers change a mesh in place.
 */
#include "game/common/spare/MeshUtils.h"
#include "game/common/spare/MeshWelder.h"
#include "tests/support/EngineTest.h"

namespace Lotmark {

using namespace engine;

class MeshToolsTest : public EngineTest {
protected:
    using Corners = std::vector<std::uint32_t>;

    // Two triangles that share an edge, each a submesh with a colour of its own.
    static Ref<Mesh> TwoHalves() {
        auto mesh = Make<Mesh>();
        // Vertices 3 and 4 repeat 0 and 2. The -0.0f equals 0 but has other bits, so a comparison
        // by bits would miss that pair.
        mesh->SetPositions(
            std::vector<Vector3>{{0, 0, 0}, {0, 1, 0}, {1, 1, 0}, {-0.0f, 0, 0}, {1, 1, 0}, {1, 0, 0}});
        Color red = Color::Red(), blue = Color::Blue();
        mesh->SetColors(std::vector{red, red, red, blue, blue, blue});
        mesh->SetSubmeshCount(2);
        mesh->SetTriangles(Corners{0, 1, 2}, 0);
        mesh->SetTriangles(Corners{3, 4, 5}, 1);
        return mesh;
    }
    static Corners CornersOf(const Mesh& mesh, int submesh) {
        return {mesh.Triangles(submesh).begin(), mesh.Triangles(submesh).end()};
    }
};

TEST_F(MeshToolsTest, WeldingMergesEqualVerticesAndKeepsTheFirstColour) {
    Ref<Mesh> mesh = TwoHalves(), cube = Mesh::Cube()->Copy();
    MeshHelper::MeshWelder(mesh).Weld();
    EXPECT_EQ(mesh->VertexCount(), 4);
    // Vertex 3 becomes 0, 4 becomes 2, and 5 moves up to 3. Colour does not keep vertices apart:
    // vertex 2 stays red although its twin was blue.
    EXPECT_EQ(CornersOf(*mesh, 1), (Corners{0, 2, 3}));
    EXPECT_EQ(mesh->Colors()[2].r, 255);
    MeshHelper::MeshWelder(cube).Weld();
    // The cube's corners coincide in position but belong to different faces, so all 24 vertices
    // must survive.
    EXPECT_EQ(cube->VertexCount(), 24);
}

TEST_F(MeshToolsTest, ASubmeshTakesOnlyItsOwnVertices) {
    Ref<Mesh> mesh = TwoHalves();
    mesh->SetTriangles(Corners{5, 2, 5}, 1);
    Ref<Mesh> part = MeshExtension::GetSubmesh(*mesh, 1);
    EXPECT_EQ(part->VertexCount(), 2);
    // Vertices are numbered by first use: 5 becomes 0 and 2 becomes 1. Submesh 2 does not exist
    // and gives an empty reference.
    EXPECT_EQ(CornersOf(*part, 0), (Corners{0, 1, 0}));
    EXPECT_FALSE(MeshExtension::GetSubmesh(*mesh, 2));
}

TEST_F(MeshToolsTest, EditsMoveVerticesOrOnlyTheBounds) {
    Ref<Mesh> cube = Mesh::Cube()->Copy();
    MeshUtils::Rescale(cube, {1, 4, 1});
    MeshUtils::MovePivot(cube, {0.5f, 0, 0.5f});
    MeshUtils::RescaleBounds(cube, {2, 1, 1});
    MeshUtils::SetColor(cube, Color::Red());
    // At a height of 4, a pivot at the bottom puts the centre at y = 2. RescaleBounds then doubles
    // the width to 2.
    EXPECT_EQ(cube->Bounds().centre, Vector3(0, 2, 0));
    EXPECT_EQ(cube->Bounds().size, Vector3(2, 4, 1));
    EXPECT_EQ(cube->Colors().size(), 24u);
}

} // namespace Lotmark
