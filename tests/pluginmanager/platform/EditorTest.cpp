/*
 * Checks the plugin manager that takes over when the game runs in the editor: it answers some
 * requests at once, draws dialogs that keys can answer, and looks up icons for a popup. The choice
 * hangs on the static Surroundings::isInEditor, which has to be set before Begin creates the
 * manager. The destructor clears it again so that later tests get the manager of a device.
 */
#include "engine/input/DeviceEvents.h"
#include "engine/scene/Scene.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/platform/EditorPluginManager.h"
#include "pluginmanager/spare/EditorPopupWithIcon.h"
#include "tests/pluginmanager/support/AdvertsTest.h"
#include "tests/support/TestServer.h"

namespace PM {
namespace {

using namespace engine;

// What designers get who look at a single scene.
class EditorTest : public AdvertsTest {
protected:
    EditorTest() { Surroundings::isInEditor = true; }
    ~EditorTest() override { Surroundings::isInEditor = false; }

    void Press(Key key) {
        // Two frames let a dialog that was just shown appear before the key arrives. Key down and
        // key up then get a frame each, so that the press is seen.
        RunFrames(2);
        DeviceEvents::KeyDown(key);
        RunFrames(1);
        DeviceEvents::KeyUp(key);
        RunFrames(1);
    }
};

TEST_F(EditorTest, ItTakesThePlaceOfTheDevicesManager) {
    Begin();
    EXPECT_TRUE(scenes.FindObject("EditorPluginManager"));
    EXPECT_FALSE(scenes.FindObject("AndroidPluginManager"));
    std::string rank;
    Subscription hearing =
        PluginManager::GetWorldRankSuccessfulEvent.Add([&](const std::string& found) { rank = found; });
    // The expected message has to be announced before the call that logs it.
    Expect("GetWorldRank NOT IMPLEMENTED FOR EDITOR");
    PluginManager::GetWorldRank("board.distance");
    EXPECT_EQ(rank, "100") << "told inside the call";
}

TEST_F(EditorTest, KeysAnswerItsDialogs) {
    Begin();
    auto manager = As<EditorPluginManager>(PlatformPluginManager::Instance());
    std::string answers;
    auto note = [&](const std::string& text) { answers += text + ";"; };
    Subscription clicking = PluginManager::PopupButtonClickEvent.Add(note);
    Subscription typing = PluginManager::PromptWithOneFieldFinishedEvent.Add(note);
    Subscription cancelling = PluginManager::PromptCancelledEvent.Add([&] { answers += "cancelled;"; });
    // The prompt is shown first and the popup over it. The first Return therefore presses "Yes",
    // the first button of the popup, and only the second reaches the prompt and sends its
    // prefilled "abc".
    manager->ShowNativePrompt("Code", "Yours?", {"abc"}, "OK", "Cancel");
    manager->ShowNativePopup("New", "Now?", {"Yes", "No"});
    Press(Key::Return);
    EXPECT_EQ(answers, "Yes;") << "the alert lies over the prompt";
    Press(Key::Return);
    EXPECT_EQ(answers, "Yes;abc;");
    manager->ShowNativePrompt("Code", "Yours?", {"abc"}, "OK", "Cancel");
    Press(Key::Escape);
    EXPECT_EQ(answers, "Yes;abc;cancelled;");
}

TEST_F(EditorTest, AnIconIsLookedUpOnce) {
    TestServer server;
    // Three kinds of answer: fox has an icon, gone gets a 404 and owl an object without the field.
    // The last two both end as an empty address, but only gone is reported in the log.
    server.On("/WebObjects/MZStoreServices.woa/wa/wsLookup", [](const TestRequest& request) {
        if (request.query == "id=gone") return TestReply("", 404);
        return TestReply(request.query == "id=fox" ? R"({"artworkUrl60":"http://icons/fox.png"})" : "{}");
    });
    // Must be added before Begin, and the server must already run, because its address is written
    // into the configuration.
    AddContent("PluginManager/Editor/editorConfig.xml",
               "<plist><dict><key>isLandscape</key><true/><key>PM_DEBUG_ON</key><true/>"
               "<key>xmlUrl</key><string>content:Partners/Server/main.xml</string>"
               "<key>PM_APP_LOOKUP_URL</key><string>" +
                   server.Address("") + "</string></dict></plist>");
    Begin();
    Handle<EditorPopupWithIcon> popup = Create()->Add<EditorPopupWithIcon>();
    Expect("problem with connections to get info about app gone");
    popup->Initialize(nullptr, {"fox", "gone", "owl"});
    // Failed lookups are entered too, so three entries mean that all of them are finished.
    WaitUntil([&] { return popup->IconsUrl().Size() == 3; });
    EXPECT_EQ(popup->IconsUrl(), (TextMap{{"fox", "http://icons/fox.png"}, {"gone", ""}, {"owl", ""}}));
    std::string pressed;
    Subscription pressing =
        popup->ClickButtonEvent.Add([&](const std::string& caption) { pressed = caption; });
    // Owl has no icon, yet its popup opens and Return presses the first button.
    popup->ShowPopup("owl", "Owl", "Play it?", {"Play", "Later"});
    Press(Key::Return);
    EXPECT_EQ(pressed, "Play");
}

} // namespace
} // namespace PM
