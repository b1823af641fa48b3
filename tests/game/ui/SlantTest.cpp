/*
 * Tests of text and images that are slanted by moving the corners of their meshes. Corners adds a
 * graphic of 100 by 40 with a MeshProbe behind the effect under test, runs a frame and returns
 * what the probe noted. Expected values are the differences from the plain mesh.
 */
#include "game/ui/spare/SkewText.h"
#include "game/ui/spare/SkewedLabel.h"
#include "tests/support/TextTest.h"

#include "engine/ui/Image.h"

namespace Lotmark {

using namespace engine;

// Notes the corners of the mesh that is drawn.
class MeshProbe : public MeshEffect {
    DESCRIBED(MeshProbe)

public:
    void ChangeMesh(UiMesh& mesh) override {
        // The mesh may be built more than once, so only the latest corners are kept.
        corners.clear();
        for (const CanvasVertex& vertex : mesh.vertices)
            corners.push_back({vertex.position.x, vertex.position.y});
    }

    std::vector<Vector2> corners;
};
DESCRIBE(MeshProbe) {
    c.Base<MeshEffect>();
}

namespace {

struct SlantTest : Nembrio::TextTest {
    SlantTest() { StartCore(); }

    template <class T>
    std::vector<Vector2> Corners(const std::string& attributes, const std::string& effect = "") {
        // The probe comes last, so it sees the mesh after the effect has changed it.
        Handle<T> graphic = Add<T>(attributes, {100, 40}, effect + "<MeshProbe/>");
        RunFrames();
        return graphic->template Get<MeshProbe>()->corners;
    }
};

TEST_F(SlantTest, EachCharacterIsMovedByItself) {
    std::vector<Vector2> plain = Corners<TextElement>(R"(text="ABC")");
    std::vector<Vector2> spread = Corners<SkewText>(R"(text="ABC" charactersDistanceStep="2")");
    std::vector<Vector2> slanted =
        Corners<SkewText>(R"(text="ABC" skewX="8" skewY="4" characterSizeReductionStep="1")");
    ASSERT_EQ(plain.size(), 12u);
    ASSERT_EQ(spread.size(), 12u);
    // Four corners belong to each character, and i / 4 + 1 is its number: A moves by 2, B by 4, C
    // by 6.
    for (std::size_t i = 0; i < 12; ++i) EXPECT_EQ(spread[i] - plain[i], Vector2(float(i / 4 + 1) * 2, 0));
    // B is the second character, so its edges draw in by 2 * 1. Its first corner thus moves by (8
    // + 2, 4 - 2) = (10, 2).
    const Vector2 movesOfB[] = {{10, 2}, {6, -6}, {-10, -2}, {-6, 6}};
    for (std::size_t i = 0; i < 4; ++i) EXPECT_EQ(slanted[4 + i] - plain[4 + i], movesOfB[i]);
}

TEST_F(SlantTest, WholeElementsLean) {
    for (const char* effect : {R"(<ShearEffect shear="10"/>)", R"(<ShearEffectText shear="10"/>)"}) {
        // Only the upper corners lean, by 10; without that, each lies 50 from the middle.
        for (Vector2 corner : Corners<Image>("", effect))
            EXPECT_EQ(std::abs(corner.x - (corner.y > 0 ? 10 : 0)), 50);
    }
    // One rectangle for the whole text, with corners at 50 and 20 before the skew: (-50 - 5, -20 -
    // 1) is the first.
    EXPECT_EQ(Corners<SkewedLabel>(R"(text="ABC" skewX="5" skewY="1")"),
              (std::vector<Vector2>{{-55, -21}, {-45, 19}, {55, 21}, {45, -19}}));
}

} // namespace
} // namespace Lotmark
