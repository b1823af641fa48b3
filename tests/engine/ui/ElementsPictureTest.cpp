/*
 * Draws screens into pictures and judges them by their pixels. One test saves the template with
 * the elements as PNG files for a person to look at; the others compare pictures or count bright
 * pixels. CountLit is the measure they share, and it also guards against pictures that are simply
 * empty.
 */
#include "engine/base/Files.h"
#include "engine/render/PictureFile.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Gui.h"
#include "engine/ui/TextElement.h"
#include "tests/support/WindowTest.h"

namespace engine {
namespace {

class ElementsPictureTest : public WindowTest {
protected:
    // Looks at red alone, so white and red count as lit while pure green or blue do not.
    static int CountLit(const Texture& picture) {
        return int(
            std::ranges::count_if(picture.Pixels(), [](const Color32& pixel) { return pixel.r > 127; }));
    }
};

// To be looked at after changes of the drawing of texts and elements.
TEST_F(ElementsPictureTest, EveryElementIsSavedAtThreeSizes) {
    Load("UI/Elements");
    // Takes the folder of the running program, so the pictures land beside it whatever the working
    // directory is. The link exists on Linux.
    Path folder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "pictures";
    MakeFolder(folder);
    // Two sizes have the ratio 16:9, the middle one is wider with 20:9. The height becomes part of
    // the file name, as in elements720.png, and must therefore differ.
    for (auto [width, height] : {std::pair(960, 540), {1600, 720}, {1920, 1080}}) {
        Screen::SetResolution(width, height, false);
        RunFrames(2);
        Ref<Texture> picture = Picture();
        EXPECT_EQ(picture->Width(), width);
        EXPECT_GT(CountLit(*picture), width * height / 10);
        EXPECT_TRUE(WriteBytes(folder / ("elements" + std::to_string(height) + ".png"), WritePng(*picture)));
    }
}

TEST_F(ElementsPictureTest, ACanvasThatIsMirroredWithItsCameraReadsAsBefore) {
    Handle<Camera> camera = AddCamera({0, 0, -150}, {});
    camera->clearMode = ClearMode::Color;
    Handle<Canvas> board = Create("Board")->Add<Canvas>();
    board->SetMode(CanvasMode::World);
    board->Transform().SetPosition({});
    Handle<TextElement> text = board->Object().CreateChild("Text")->Add<TextElement>();
    text->SetText("Fuel");
    text->SetFontSize(40);
    Ref<Texture> plain = Picture();

    // Mirrors the whole picture, and the board's scale of -1 mirrors it back, so the text must
    // read as before.
    camera->SetProjectionFactor(Matrix4::Scale({-1, 1, 1}));
    // A mirrored projection reverses the winding of triangles, so culling has to be turned around
    // with it.
    camera->invertsCulling = true;
    board->Transform().SetLocalScale({-1, 1, 1});
    // Without this, two empty pictures would pass as equal.
    EXPECT_GT(CountLit(*plain), 500);
    Ref<Texture> mirrored = Picture();
    EXPECT_TRUE(std::ranges::equal(mirrored->Pixels(), plain->Pixels()));
}

class Counter : public Component, public GuiHook {
    DESCRIBED(Counter)

public:
    void OnGui(Gui& gui) override { gui.Label(Rect{10, 10, 200, 40}, "60 frames a second"); }
};
DESCRIBE(Counter) {
    c.Base<Component, GuiHook>();
}

TEST_F(ElementsPictureTest, AnImmediateScreenLeavesThePictureWhenItIsSwitchedOff) {
    Handle<Counter> counter = Create()->Add<Counter>();
    RunFrames();
    EXPECT_GT(CountLit(*Picture()), 100);
    counter->showsGui = false;
    // The label was the only thing lit, so not one bright pixel may remain.
    EXPECT_EQ(CountLit(*Picture()), 0);
}

} // namespace
} // namespace engine
