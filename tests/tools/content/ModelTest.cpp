/*
 * Tests the content tools from their sources to the finished result: expressions in a Scope,
 * shapes and models with the faults that CheckModel must refuse, and pictures down to their pixels
 * and PNG bytes. Models and pictures are written as small XML texts, which Source puts into
 * temporary files for the readers. Expected volumes, lights and pixels are worked out by hand from
 * the numbers in those texts.
 */
#include "tools/content/GltfWriter.h"
#include "tools/content/ModelCheck.h"
#include "tools/content/ModelReader.h"
#include "tools/content/PictureReader.h"
#include "tools/content/Shapes.h"

#include <fstream>
#include <gtest/gtest.h>

namespace content {

namespace {

// Process id and counter keep the names apart, also when several test processes run at once. The
// stream is a temporary, so the file is written and closed before its path is returned.
std::filesystem::path Source(const std::string& text) {
    static int number = 0;
    std::filesystem::path path =
        std::filesystem::temp_directory_path() /
        ("source" + std::to_string(getpid()) + "_" + std::to_string(number++) + ".xml");
    std::ofstream(path) << text;
    return path;
}

// Success gives "none", so that a table of cases can expect it in the same way as an error.
std::string ErrorOf(const std::string& text) {
    try {
        CheckModel(ModelReader().Read(Source(text)));
    } catch (const std::exception& error) {
        return error.what();
    }
    return "none";
}

} // namespace

TEST(Scope, ComputesExpressions) {
    Scope outer;
    outer.Set("width", 4);
    outer.Set("wall", "#ff8800");
    outer.SetCurve("roof", engine::Curve::Linear(0, 1, 2, 5));
    // Names missing here are looked up in `outer`: width is 4, so half is 2 and half-.5 is 1.5.
    // The roof runs from 1 at 0 to 5 at 2, hence 3 at 1.
    Scope scope(&outer);
    scope.Set("half", "width/2");
    struct {
        const char* text;
        double value;
    } cases[] = {{"1+2*3", 7},
                 {"-(1+2)*3", -9},
                 {"half-.5", 1.5},
                 {"roof(1)", 3},
                 {"max(1,width)", 4},
                 {"if(width>3,7,8)", 7},
                 {"8/2/2", 2},
                 {"2--1", 3},
                 {"mod(-1,4)", 3},
                 {"arch(0,0,1,2,0)", 3},
                 {"arch(3,0,1,2,.5)", .5}};
    for (auto& c : cases) EXPECT_NEAR(scope.Number(c.text), c.value, 1e-6) << c.text;
    // Commas and spaces both separate, and a minus after a space and right before a digit starts a
    // new number: 1, 2, 3, -4, not 3 - 4.
    EXPECT_EQ(scope.Numbers("1, 2 max(3,half) -4"), (std::vector<double>{1, 2, 3, -4}));
    EXPECT_EQ(scope.Numbers("spread(0,4,2,1)"), (std::vector<double>{0.5, 1.5, 2.5, 3.5}));
    EXPECT_EQ(scope.Text("Wheel{half+1} {wall}"), "Wheel3 #ff8800");
    // "1 2" is fine as a list but not as one number, and "wall" is known but holds a colour.
    for (const char* wrong : {"", "1+", "nothing", "wall", "max(1)", "(1", "1 2", "unknown(1)"}) {
        EXPECT_THROW(scope.Number(wrong), std::runtime_error) << wrong;
    }
}

// The L has an area of 3 * 1 + 1 * 2 = 5, so 2 deep and without a bevel it holds 10. With its
// notch filled straight across it would hold 14.
TEST(Model, ShapesAreClosedAndLookOutwards) {
    Finish finish;
    Facets shapes[] = {
        MakeBox({.size = {2, 3, 4}, .bevel = 0.2f, .top = {0.5f, 0.8f}, .lean = {0.3f, 0}}, finish),
        MakeTurned({{0, 0}, {1, 0}, {1, 2}, {0, 2}}, 7, false, finish),
        MakeTurned({{1, 0}, {2, 0}, {2, 1}, {1, 1}}, 9, true, finish),
        MakeExtruded({{0, 0}, {3, 0}, {3, 1}, {1, 1}, {1, 3}, {0, 3}}, 2, 0.1f, finish)};
    for (Facets& shape : shapes) {
        for (bool mirrored : {false, true}) {
            Facets copy = shape;
            // A mirror image reverses the winding of the facets. The volume stays positive only if
            // Transform turns them back.
            Transform(copy, Matrix4::Scale({mirrored ? -1.0f : 1.0f, 1, 1}));
            EXPECT_GT(Volume(copy), 0);
            Model model{.meshes = {{"Shape", copy}}};
            EXPECT_NO_THROW(CheckModel(model));
            FlipAll(model.meshes[0].facets);
            EXPECT_THROW(CheckModel(model), std::runtime_error);
            model.meshes[0].facets.pop_back();
            EXPECT_THROW(CheckModel(model), std::runtime_error);
        }
    }
    // The corner cut out of the L is not filled.
    EXPECT_NEAR(Volume(MakeExtruded({{0, 0}, {3, 0}, {3, 1}, {1, 1}, {1, 3}, {0, 3}}, 2, 0, finish)), 10,
                1e-4f);
}

TEST(Model, HalfAJoinWithAPaneClosesByItsMirrorImage) {
    std::string join = R"(<model>
        <join mirror="x" places="0 1 2">
            <rail x="0" y="0"/><rail x="1" y="0"/><rail name="side" x="1" y="1"/><rail x="0" y="1"/>
            <pane strip="side" from="1" border=".1" depth=".2"/>
        </join></model>)";
    Model model = ModelReader().Read(Source(join));
    CheckModel(model);
    // With its mirror image the join is 2 wide, 1 high and 2 long, which makes 4. The pane, 2 by 1
    // less a border of .1 all round, sinks 1.8 * 0.8 by 0.2 into it and leaves 3.712.
    EXPECT_NEAR(Volume(model.meshes[0].facets), 4 - 1.8f * 0.8f * 0.2f, 1e-4f);
}

TEST(Model, LightRunsSoftlyOverTheEdgesOfRoundThings) {
    // The edges of a panel bend towards it, which stays flat itself. The smallest face has light too.
    Model model = ModelReader().Read(Source(R"(<model>
        <material name="Paint" round="yes"/>
        <box size="1,.5,1" bevel=".02" material="Paint"/><box at="3,0,0" size=".001" material="Paint"/>
        <box at="6,0,0" size="1,1,1" bevel=".02"/></model>)"));
    for (const Facet& facet : model.meshes[0].facets) {
        // Only the third box, around x = 6, lies beyond 4. It has no round material, so its facets
        // carry no normals although it is bevelled.
        bool isFlat = facet.points[0].x > 4;
        ASSERT_EQ(facet.normals.size(), isFlat ? 0 : facet.points.size());
        for (std::size_t i = 0; i < facet.normals.size(); ++i) {
            EXPECT_NEAR(facet.normals[i].Length(), 1, 1e-4);
            // The large faces, and the whole tiny box at x = 3, must be lit as flat: a product
            // above 0.97 means within about 14 degrees of the face. On the bevels the light has to
            // bend farther than that.
            bool isPanel = facet.Area().Length() > 0.5f || facet.points[0].x > 2;
            EXPECT_EQ(Dot(facet.normals[i], facet.Normal()) > 0.97f, isPanel);
        }
    }
}

// In the object's own coordinates, wherever a group puts the shape.
TEST(Model, LightIsPaintedOnCorners) {
    // The group shifts the face by 1, so its corners lie at x = 1 and 2 of the object: 1/4 and
    // 2/4. The light is written before `near` is set, yet has to use it.
    Model model = ModelReader().Read(Source(R"hall(<model><object name="Hall" light="clamp(x/near,0,1)">
        <set name="near" value="4"/>
        <group at="1,0,0"><face points="0,0,0 0,0,1 1,0,1 1,0,0"/></group></object></model>)hall"));
    EXPECT_EQ(model.meshes.at(0).facets.at(0).lights, (std::vector<float>{0.25f, 0.25f, 0.5f, 0.5f}));
}

TEST(Model, RefusesWhatIsWrongAndNamesThePlace) {
    struct {
        const char* text;
        const char* error;
    } cases[] = {
        {"<model><box/></model>", "none"},
        {"<model><join places='0 1' ends='no' closed='yes'><rail/><rail x='1'/><rail y='1'/></join></model>",
         "a hole"},
        {"<model triangles='11'><box/></model>", "has 12 triangles"},
        {"<model><box color='#ff0000'/><box at='.5,0,0' color='#00ff00'/></model>", "one plane"},
        {"<model><box color='#ff0000'/><box at='.5,0,.01' size='1,.98,1' color='#00ff00'/></model>", "none"},
        {"<model>\n<bax/></model>", ".xml:2: <bax>: unknown element"},
        {"<model>\n\n<group><box size='1,q,1'/></group></model>", ".xml:3: <box>: unknown name 'q'"},
        {"<model><box color='nocolour'/></model>", "unknown colour"},
        {"<model><box></model>", ".xml:1"},
        {"<model><include file='missing.xml'/></model>", "no file"},
    };
    // Looks for a part of the message only, as the path in front differs from run to run. The box
    // has 6 sides of two triangles, one more than 11 allows; the pair that passes is shifted and
    // slimmer, so that no faces coincide.
    for (auto& c : cases) EXPECT_NE(ErrorOf(c.text).find(c.error), std::string::npos) << ErrorOf(c.text);
}

TEST(Picture, CarriesItsBorderAndItsShapes) {
    Picture picture = PictureReader().Read(Source(
        "<picture width='20' height='10' border='3 3 3 3'><box size='1,.5' color='#ff0000'/></picture>"));
    EXPECT_EQ(picture.At(10, 5), (Color32{255, 0, 0, 255}));
    EXPECT_EQ(picture.At(10, 0).a, 0);
    // The signature takes 8 bytes and the header chunk 25, hence 33. The text is 6 + 1 + 7 = 14
    // bytes, 0x0E, and with length and kind 22. The count is given because the literal contains
    // zero bytes.
    std::string png = picture.ToPng();
    // The length, the kind and the text, right after the header.
    EXPECT_EQ(png.substr(33, 22), std::string("\0\0\0\x0EtEXtborder\0003 3 3 3", 22));
}

// What a group or a layer draws must come out in the same place whatever the shape of the picture.
TEST(Picture, PlacesWhatIsTurnedLayeredAndCutOff) {
    constexpr const char* source =
        "<picture width='200' height='100'><define name='dot' color='red'><circle radius='.1' "
        "color='{color}'/></define>"
        "<group at='.5,.5' size='.8' turn='90'><group at='.5,0'><use name='dot' "
        "color='#ff0000'/></group></group>"
        "<layer><box at='.1,.5' size='.1,.2' color='#0000ff'/><fill color='#00ff00' blend='inside' "
        "range='0,.01'/></layer>"
        "<group at='1,0' size='.1'><pixels rows='ab' at='-2,0' colors='a #ffffff'/></group></picture>";
    for (int width : {200, 400}) {
        Picture picture = PictureReader().Read(Source(source), width, 100);
        // Lengths go by the height, 100 in both runs: half of the group's 80 pixels above the
        // middle is 50 - 40 = 10 from the top.
        EXPECT_EQ(picture.At(width / 2, 10), (Color32{255, 0, 0, 255})) << "turned from the right to the top";
        EXPECT_EQ(picture.At(width / 10, 50), (Color32{0, 255, 0, 255}));
        EXPECT_EQ(picture.At(width / 4, 50).a, 0) << "a fill goes no farther than what it lies in";
        // A cell is 10 pixels wide, and the two end at the right edge: `a` covers the middle at 15
        // from it, and `b`, without a colour, leaves 5 from it clear.
        EXPECT_EQ(picture.At(width - 15, 95), (Color32{255, 255, 255, 255}));
        EXPECT_EQ(picture.At(width - 5, 95).a, 0);
    }
}

} // namespace content
