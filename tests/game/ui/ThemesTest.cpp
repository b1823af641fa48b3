/*
 * Tests of how a configured theme changes images and texts that carry theming components.
 * StartWithThemes writes the configuration and starts the core; OpenScreen then adds one image and
 * two kinds of text, and runs a frame so that the theme can take hold. The designed look, red at
 * size 30, shows afterwards what the theme left alone.
 */
#include "framework/core/services/IDataService.h"
#include "game/ui/spare/LotmarkImage.h"
#include "game/ui/themes/UIThemesInfo.h"
#include "tests/support/TextTest.h"

namespace Lotmark::Themes {
namespace {

using namespace engine;

// "Day" appears twice but is listed once, and its colours, sizes and pictures come from the later
// entry. "Custom" has nothing of its own, so it shows the defaults at the end.
constexpr const char* themes = R"("items": [
    {"id": "Day", "isActive": true},
    {"id": "Custom"},
    {"id": "Day", "isActive": true,
     "colorInfo": {"colors": [{"key": "DETAIL", "val": {"r": 0, "g": 1, "b": 0, "a": 1}}]},
     "fontInfo": {"sizes": [{"key": "LARGE", "val": 50}], "priorities": [{"key": 0, "val": "Fonts/Latin"}]},
     "spriteImages": [{"id": "badge", "imageAssetPath": "Pictures/Ui/arrow", "color": {"r": 0, "g": 0, "b": 1, "a": 1}}]}],
    "defaultFontSize": 21, "defaultFont": "Fonts/BuiltIn", "defaultFontColor": {"r": 0, "g": 0, "b": 0, "a": 1})";

class ThemesTest : public Nembrio::TextTest {
protected:
    void StartWithThemes(const std::string& settings) {
        // Doubled braces are literal ones for Format. The themes go in as an argument, so theirs
        // stay single.
        StartCoreWith(Format(R"({{"lotmark_UIThemeConfig": {{{0}, {1}}}}})", themes, settings));
    }

    // All three are designed in red, the texts at size 30.
    void OpenScreen() {
        const std::string designed = R"(text="A" color="1 0 0 1" fontSize="30")";
        image = AddImage(R"(colorType="DETAIL")");
        label = Add(designed, {100, 100}, R"(<LotmarkLabel fontSizeEnum="LARGE"/>)");
        text = Add<TextElement>(designed, {100, 100}, R"(<LotmarkText fontSizeEnum="LARGE"/>)");
        RunFrames();
    }
    Handle<Image> AddImage(const std::string& theming) {
        return Add<Image>(R"(color="1 0 0 1")", {100, 100}, "<LotmarkImage " + theming + "/>");
    }
    static auto LookOf(const Handle<TextElement>& element) {
        // Only the red part of the colour is looked at, so white would read as "red" too.
        return Format("{0} {1} {2}", element->Font()->Name(), element->FontSize(),
                      element->Color().r ? "red" : "black");
    }

    Handle<Image> image;
    Handle<Nembrio::UI::Label> label;
    Handle<TextElement> text;
};

TEST_F(ThemesTest, WithoutAThemeAllLooksAsDesigned) {
    // The node has to go before the core starts, so that no theme is there to be applied.
    Nembrio::Config::ConfigTools::LoadConfig()->RemovePropertyTree(UIThemeConfigNode::configKey);
    StartCore();
    OpenScreen();
    EXPECT_EQ(image->Color(), Color::Red());
    EXPECT_EQ(LookOf(label), "Arial 30 red");
    EXPECT_EQ(LookOf(text), "Arial 30 red");
}

TEST_F(ThemesTest, TheDeliveredThemeReachesOnlyPlainTexts) {
    StartCore();
    OpenScreen();
    EXPECT_EQ(image->Color(), Color::Red());
    // The two kinds of text differ: the Label keeps its designed look here, while the plain text
    // turns white and takes size 36.
    EXPECT_EQ(label->Color(), Color::Red());
    EXPECT_EQ(text->Color(), Color::White());
    EXPECT_EQ(text->FontSize(), 36);
    EXPECT_FALSE(Core::Data()->ContainsPropertyKey(""));
}

TEST_F(ThemesTest, TheActiveThemeGivesColoursFontsAndPictures) {
    StartWithThemes(R"("changeTheme": true)");
    EXPECT_EQ(UIThemesInfo::GetAllIDs(), (std::vector<std::string>{"Day", "Custom"}));
    OpenScreen();
    EXPECT_EQ(image->Color(), Color::Green());
    // The label takes the theme's font and colour but keeps its size of 30, though it asks for
    // LARGE just like the text, which gets 50.
    EXPECT_EQ(LookOf(label), "Latin 30 black");
    EXPECT_EQ(LookOf(text), "Latin 50 black");

    Handle<Image> badge = AddImage(R"(id="badge" setSpriteToTheme="true" setColorToTheme="true")");
    EXPECT_TRUE(badge->GetSprite());
    EXPECT_EQ(badge->Color(), Color::Blue());
    // An id that the theme does not know leaves the image as designed.
    EXPECT_EQ(AddImage(R"(id="unknown" setSpriteToTheme="true")")->Color(), Color::Red());
}

TEST_F(ThemesTest, ThePlayersThemeFallsBackOnTheDefaults) {
    StartWithThemes(R"("setThemeFromSmartProperty": true, "themeSmartPropertyKey": "theme")");
    OpenScreen();
    // The player's property decides here, not the isActive of "Day". It holds "Custom", which has
    // no fonts or colours, so the default size of 21 and black are used.
    EXPECT_EQ(LookOf(text), "Arial 21 black");
    EXPECT_EQ(Core::Data()->GetProperty<std::string>("theme")->Value(), "Custom");
}

} // namespace
} // namespace Lotmark::Themes
