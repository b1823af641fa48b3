/*
 * Works the testers' screens in a running game with keys, pointer and typed text, and checks what
 * they do to the configuration, the adverts, the log, the store and the driving. The fixture
 * grants consent and permits the partners before the game starts; most tests then wait for the
 * start screen and open a screen by its key. Captions in the GUI pass show what is visible, while
 * questions and adverts are awaited as outside screens. The function keys toggle their screens, so
 * each helper and test depends on what was left open before it. Parameterised tests repeat a
 * question for each input device and an early key stroke for several frames.
 */
#include "engine/base/PercentEncoding.h"
#include "engine/base/Text.h"
#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "engine/device/OutsideScreen.h"
#include "engine/device/ScreenDialogs.h"
#include "engine/input/DeviceEvents.h"
#include "engine/render/Screen.h"
#include "engine/ui/GuiPass.h"
#include "framework/core/services/IStoreService.h"
#include "framework/plugins/consent/IConsentService.h"
#include "pluginmanager/ads/PMProvidersManager.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/partners/AdvertScreen.h"
#include "pluginmanager/partners/SimulatedMediation.h"
#include "pluginmanager/platform/MainParameters.h"
#include "pluginmanager/platform/PlatformPluginManager.h"
#include "pluginmanager/platform/ProviderStart.h"
#include "tests/app/cars/OpenWorldTest.h"
#include "tests/support/TestServer.h"
#include "tools/debug/tester/ConfigEditorGUI.h"
#include "tools/debug/tester/Console.h"
#include "tools/debug/tester/FPSCounter.h"
#include "tools/debug/tester/TesterGUI.h"
#include "tools/debug/window/DebugMode.h"

namespace PM {

using namespace engine;

// Accepts each request, shows its advert, and says at the end that it has failed.
class UnluckyNetwork : public IProvider, public IAdsProvider {
    DESCRIBED(UnluckyNetwork)

public:
    void Initialize(Handle<SceneObject>, const Texts&) override {}
    bool IsAdShowed() const override { return false; }
    bool ShowMoreGames(const std::string&) override { return false; }
    bool ShowAd(const std::string&) override {
        partners::Advert advert;
        // The failure is raised only when the advert closes, long after ShowAd has returned true.
        // The lambda holds a bare pointer, so the provider must outlive the screen.
        advert.closed = [this](bool) { AdFailEvent.Raise(); };
        OutsideScreen::Show(std::make_shared<partners::AdvertScreen>(advert));
        return true;
    }
};

DESCRIBE(UnluckyNetwork) {
    c.Base<IProvider>();
}

} // namespace PM

namespace Lotmark {

using namespace engine;
using PM::PluginManager;
using PM::Testing::TesterGUI;

namespace {

// As main starts the game.
void PermitPartners(bool areForTesters) {
    // Must run before Begin. Debug logging is asked for in both cases; the test of an ordinary
    // player expects it to be off again after the start.
    PM::Surroundings::Permit();
    PM::Surroundings::isForTesters = areForTesters;
    PM::PMLogger::EnableDebug();
    if (areForTesters) Performance::DebugMode::SwitchOn();
}

class TesterScreens : public OpenWorldTest {
protected:
    TesterScreens() {
        preferences.SetInt("consent_status_PrivacyPolicy", int(Nembrio::Privacy::ConsentStatus::Granted));
        PermitPartners(true);
    }

    // The dialogs are exchanged only after the start screen has come; from then on the questions
    // appear as outside screens, which AnswerAlert can see and press.
    void BeginOnStartScreen() {
        Begin();
        player.WaitFor("UIStartScreen");
        player.WaitUntil("the partners", [] { return PluginManager::IsPluginManagerReady(); });
        Device::Use<Dialogs>(dialogs); // the notice of the first start has been accepted
    }
    // F11 toggles, so the screen must be shut when this is called.
    void OpenTesterScreen() {
        Strike(Key::F11);
        ASSERT_TRUE(TesterGUI::IsShown());
        player.Wait(0.5);
    }
    // The step between down and up lets the game see the key held before it is released.
    void Strike(Key key) {
        DeviceEvents::KeyDown(key);
        player.Step();
        DeviceEvents::KeyUp(key);
        player.Step();
    }
    // Down the list that is open.
    void ScrollTo(const std::string& text) {
        // The wheel acts where the pointer is, so it is first put over the list.
        DeviceEvents::MouseMove({float(Screen::Width()) * 0.4f, float(Screen::Height()) * 0.5f});
        // The condition itself turns the wheel by one notch at each look that does not find the
        // text. It only goes down: a text above the present place is not reached.
        player.WaitUntil(text, [&] {
            bool isThere = player.Sees(text);
            if (!isThere) DeviceEvents::Wheel({0, -1});
            return isThere;
        });
        player.Step(2);
    }
    // The button of this caption in the row of a partner; false while it is not there.
    bool PressBeside(const std::string& partner, const std::string& button) {
        const std::vector<GuiPass::Caption>& captions = GuiPass::Get().captions;
        // The space after the name keeps a partner "SS" from matching a row that begins with
        // "SSX".
        auto row = std::ranges::find_if(captions, [&](const GuiPass::Caption& caption) {
            return caption.text.starts_with(partner + " ");
        });
        auto isMeant = [&](const GuiPass::Caption& caption) {
            return caption.text == button && caption.area.y == row->area.y;
        };
        // Without a row the second search is skipped, since isMeant reads the row's height. Both
        // misses end as captions.end(), and nothing is pressed.
        auto found = row == captions.end() ? row : std::ranges::find_if(captions, isMeant);
        if (found == captions.end()) return false;
        // Captions count from the top and the pointer from the bottom: on a screen 720 high, a
        // centre at 100 is pressed at 620.
        Vector2 place = {found->area.Centre().x, float(Screen::Height()) - found->area.Centre().y};
        DeviceEvents::MouseDown(MouseButton::Left, place);
        player.Step();
        DeviceEvents::MouseUp(MouseButton::Left, place);
        player.Step();
        return true;
    }
    // Returns only when no outside screen is open any more, so the next step cannot hit the alert
    // that is closing.
    void AnswerAlert(const std::string& text, const std::string& button = "OK") {
        player.WaitUntil(text, [&] { return OutsideScreen::IsAnyOpen() && player.Sees(text); });
        player.Press(button);
        player.WaitUntil("its end", [] { return !OutsideScreen::IsAnyOpen(); });
        player.Step(2);
    }
    // Changes one value in the running game, as text, by the same call that takes a whole
    // configuration.
    void Configure(const std::string& key, const std::string& value) {
        PM::ValueMap values;
        values.Set(key, Value::Of(value));
        PM::PlatformPluginManager::Instance()->mainParameters->UpdateConfiguration(values);
    }

    ScreenDialogs dialogs;
};

} // namespace

// Uses the plain fixture, because the constructor of TesterScreens would already have switched the
// testers' tools on.
TEST_F(OpenWorldTest, APlayerMeetsNoneOfTheTestersScreens) {
    PermitPartners(false);
    Begin();
    player.WaitUntil("the partners", [] { return PluginManager::IsPluginManagerReady(); });
    for (const char* name : {"TesterGUI", "PMSDKConsole", "FPSCounter", "MemCounter"})
        EXPECT_FALSE(scenes.FindObject(name)) << name;
    EXPECT_FALSE(PM::PMLogger::Debug());
}

TEST_F(TesterScreens, TheCarAnswersExactlyWhileBothAreShut) {
    DriveOff();
    Handle<PM::Testing::Console> console = PM::Testing::Console::Instance();
    auto expectDriving = [&](bool expected, const char* when) {
        player.Wait(0.5);
        // The car is set down on its own place before the start is noted, so that the distance is
        // counted from there.
        Vehicle().PlaceAt(Position(), Vehicle().Body()->Rotation());
        Vector3 start = Position();
        player.Hold("Throttle", 1);
        EXPECT_EQ(Distance(start, Position()) > 0.5f, expected) << when;
    };
    // Two orders of opening times two orders of closing make four rounds, each of which begins and
    // ends with both screens shut.
    for (auto [first, second] : {std::pair(Key::F11, Key::F10), {Key::F10, Key::F11}}) {
        for (Key closedFirst : {first, second}) {
            Strike(first);
            expectDriving(false, "one is open");
            Strike(second);
            Strike(closedFirst);
            expectDriving(false, "one is still open");
            // Shuts the one that is left: if F11 was opened first and F10 shut first, this strikes
            // F11.
            Strike(closedFirst == first ? second : first);
            expectDriving(true, "both are shut");
        }
    }

    Strike(Key::F10);
    // The console is open while the game is paused, so that switching the logging off has to shut
    // the one and end the other.
    player.Press("Pause");
    EXPECT_EQ(Clock::TimeScale(), 0);
    Expect("Config disabling DEBUG log");
    Configure("PM_DEBUG_ON", "FALSE");
    EXPECT_EQ(Clock::TimeScale(), 1);
    EXPECT_FALSE(console->IsActive());
    expectDriving(true, "logging was switched off");
    // The console was only put away: its key must bring it back although logging is off.
    Strike(Key::F10);
    EXPECT_TRUE(console->IsShown() && console->IsActive());
}

TEST_F(TesterScreens, AStrokeThroughTheCornersOpensThemAndPressesNothingElse) {
    BeginOnStartScreen();
    float right = float(Screen::Width()) - 10, top = float(Screen::Height()) - 10;
    Vector2 last = {10, 10};
    DeviceEvents::MouseDown(MouseButton::Left, last);
    player.Step();
    // The button stays down along the whole path. After a tiny move in the lower left corner it
    // goes up, across to the right, down, and up again.
    for (Vector2 corner : {Vector2(12, 12), {10, top}, {right, top}, {right, 10}, {right, top}}) {
        for (int i = 1; i <= 5; ++i) {
            // Five moves make one side, and the fifth ends exactly in the corner. From (12, 12) to
            // (10, 710) the first move reaches a height of 151.6.
            DeviceEvents::MouseMove(Lerp(last, corner, float(i) / 5));
            player.Step();
        }
        last = corner;
    }
    DeviceEvents::MouseUp(MouseButton::Left, last);
    player.Wait(0.5);
    EXPECT_TRUE(TesterGUI::IsShown());
    // With the tester screen shut again, the start screen must still be there, which shows that
    // neither the press nor the release set off a button of the game.
    Strike(Key::F11);
    player.WaitFor("UIStartScreen");
}

TEST_F(TesterScreens, EditedValuesReachTheGameAndOutlastItAsAFile) {
    // Read anew at each call, so the waits below follow the value as it changes: 25 edited, 10
    // served, 25 from the file.
    auto price = [] { return PluginManager::GetParameter("VESTREL_NAME_SAVE_COST"); };
    BeginOnStartScreen();
    OpenTesterScreen();
    player.Type("editedKey", "VESTREL_NAME_SAVE_COST");
    player.Type("editedValue", "25");
    player.Press("EDIT/ADD");
    AnswerAlert("has new value '25'");
    player.Press("Apply changes");
    player.WaitUntil("the edited value", [&] { return price() == "25"; });
    player.Press("Save to file");

    // Going back to the served value first matters: after that, 25 can only come from the saved
    // file.
    player.Press("Load Original config");
    player.WaitUntil("the served value", [&] { return price() == "10"; });
    player.Press("Load from file");
    player.WaitUntil("the saved value", [&] { return price() == "25"; });

    // The display is checked to be off beforehand, so its coming can be put down to the test
    // configuration.
    EXPECT_FALSE(PM::Testing::FPSCounter::IsFpsShown());
    player.Press("Load Test config");
    player.WaitUntil("the frame rate", [] { return PM::Testing::FPSCounter::IsFpsShown(); });
    EXPECT_FALSE(PluginManager::IsInReview());
}

TEST_F(TesterScreens, OnlyAGoodDocumentReplacesTheList) {
    TestServer server;
    player.KeepToWallClock();
    // This document breaks off inside an element, and "/missing" is not set up on the server at
    // all. Both must fail and leave the list as it was.
    server.On("/half", {"<config><A>1</A><B>"});
    server.On("/good", {"<config><!-- a remark "
                        "--><PM_FPS_POS>TLEFT</PM_FPS_POS><PM_MEM_COUNTER_POS>TLEFT</"
                        "PM_MEM_COUNTER_POS><ZZ>9</ZZ></config>"});
    BeginOnStartScreen();
    OpenTesterScreen();
    // This key is in none of the documents served here, so its presence tells whether the list has
    // been replaced.
    player.Type("editedKey", "AA_OWN");
    player.Press("EDIT/ADD");
    AnswerAlert("Added key 'AA_OWN'");
    // Another word is put into the field, for otherwise player.Sees could find AA_OWN there and
    // not in the list.
    player.Type("editedKey", "spare");
    auto load = [&](const std::string& path) {
        player.Type("custConfName", server.Address(path));
        player.Press("Load custom config");
    };
    for (const char* path : {"/missing", "/half"}) {
        Expect("Download of config FAILED");
        load(path);
        AnswerAlert("Download of config FAILED");
        EXPECT_TRUE(player.Sees("AA_OWN")) << path;
    }
    load("/good");
    player.WaitUntil("the new list", [&] { return player.Sees("ZZ"); });
    EXPECT_FALSE(player.Sees("AA_OWN"));
    player.Type("value of ZZ", "10");
    player.Press("Apply changes");
    player.WaitUntil("the edited value", [] { return PluginManager::GetParameter("ZZ") == "10"; });

    // A space is not allowed in the name of an XML element. The list takes such a key, but
    // applying it brings up an alert that names it, and the list stays.
    player.Type("editedKey", "my key");
    player.Press("EDIT/ADD");
    AnswerAlert("Added key 'my key'");
    player.Press("Apply changes");
    AnswerAlert("'my key'");
    EXPECT_TRUE(player.Sees("my key") && player.Sees("ZZ"));
    // The field still holds "my key", so this is the key that the question names.
    player.Press("REMOVE");
    AnswerAlert("Really remove 'my key'?", "REMOVE");
    EXPECT_FALSE(player.Sees("Added key")) << "the alert is gone";
    player.Press("Apply changes");
    // Half a second gives an alert the time to appear; with the bad key removed, none may come.
    player.Wait(0.5);
    EXPECT_FALSE(OutsideScreen::IsAnyOpen());
}

TEST_F(TesterScreens, EachAdvertThatATesterStartsIsSeenAndLeadsBackToTheList) {
    // Set before the game starts, so that it already holds when the partners come up.
    partners::SimulatedMediation::Get().chance = 1;
    BeginOnStartScreen();
    PM::PMProvidersManager& providers = *PM::PMProvidersManager::Instance();
    Handle<PM::IProvider> unlucky = Create()->Add<PM::UnluckyNetwork>();
    // The provider is entered under one name in two places, with the starter and with the manager,
    // so that it can be tried out from the list like the others.
    PM::PlatformPluginManager::Instance()->providerStart->Join(unlucky, "UN");
    providers.Add("UN", unlucky);
    for (const char* key : {"LINK_POPUP_TITLE", "LINK_POPUP_TEXT", "LINK_POPUP_URL"})
        Configure(key, "https://drive.example");
    Strike(Key::F12);
    player.Press("partners");
    // LP must not be running yet, or the press on its button would prove nothing.
    EXPECT_FALSE(providers.Started().Contains("LP"));
    player.Press("Start LP");
    player.WaitUntil("LP", [&] { return providers.Started().Contains("LP"); });
    player.Wait(0.5);
    player.Picture("testers-partners-page");
    player.Press("partners"), player.Press("partners"); // closed and opened again it stands at its top
    player.Press("Tester screen");
    player.Wait(0.5);
    EXPECT_TRUE(TesterGUI::IsShown());
    player.Press("Show Providers");
    player.Step();
    // This caption stands for the list of providers: it must vanish while an advert shows and be
    // back afterwards.
    auto isListThere = [&] { return player.Sees("TEST SHOW (BETA)"); };
    auto tryOut = [&](const std::string& partner, const std::string& button, const std::string& way) {
        ScrollTo(partner + " ");
        // The press is tried again until the row has the button, since an advert may take a while
        // to be ready.
        player.WaitUntil(partner, [&] { return PressBeside(partner, button); });
        player.WaitUntil("its advert", [] { return OutsideScreen::IsAnyOpen(); });
        player.Step(3);
        EXPECT_FALSE(isListThere()) << partner;
        player.Press(way);
        player.WaitUntil("the list after " + partner, isListThere);
    };
    tryOut("LP", "Show AD", "No, thanks");
    Expect("You are listening"); // the game's own service has not asked for it
    ScrollTo("SS ");
    // The result is not looked at: where the button is missing, tryOut simply goes on to wait for
    // "Show VIDEO".
    PressBeside("SS", "Cache VIDEO"); // unless it has one
    tryOut("SS", "Show VIDEO", "Leave");
    // Here closing the advert raises a failure, and the list must come back all the same.
    tryOut("UN", "Show AD", "Close");
}

class TesterQuestions : public TesterScreens, public testing::WithParamInterface<InputDevice> {};
INSTANTIATE_TEST_SUITE_P(, TesterQuestions, EveryDevice(), DeviceName);

TEST_P(TesterQuestions, AreAnsweredByEachDevice) {
    BeginOnStartScreen();
    OpenTesterScreen();
    player.Type("editedKey", "ENABLE_VIDEO");
    player.Press("REMOVE");
    // The device changes only now, after typing and pressing, so that just the answer to the
    // question is given with the device under test.
    player.Use(GetParam());
    AnswerAlert("Really remove 'ENABLE_VIDEO'?", "REMOVE");
    // As long as the field holds the removed key, the last check could find it there.
    player.Type("editedKey", "spare");
    EXPECT_FALSE(player.Sees("ENABLE_VIDEO"));
}

TEST_F(TesterScreens, LettersStayInTheFieldInWhichTheyWereTyped) {
    BeginOnStartScreen();
    OpenTesterScreen();
    Handle<PM::Testing::ConfigEditorGUI> editor = scenes.Find<PM::Testing::ConfigEditorGUI>();
    int arrived = 0;
    // Counts the refreshes. The subscription is kept in a variable so that it lasts through both
    // fields.
    Subscription arrivals = PluginManager::RefreshConfigSuccessEvent.Add([&] { ++arrived; });
    auto type = [&](const std::string& field) {
        player.Type(field, "a");
        player.Press(field);
        // Pressing the field may put the caret anywhere, and End takes it behind the "a", so that
        // the letters come out in order.
        Strike(Key::End);
        for (int i = 0; i < 9; ++i) {
            // In the middle of the word, after four letters, the configuration is loaded anew. The
            // five letters after it must still land in the same field.
            if (i == 4) {
                // Set back to zero so that an earlier refresh does not end the wait.
                arrived = 0;
                editor->SwitchConfig(PM::Testing::ConfigEditorGUI::ConfigType::Original);
                player.WaitUntil("the configuration", [&] { return arrived > 0; });
            }
            DeviceEvents::Text("b");
            player.Step(2);
        }
        EXPECT_TRUE(player.Sees("abbbbbbbbb")) << field;
        // Ends the input, so that the next field starts afresh.
        Strike(Key::Return);
    };
    type("custConfName");
    ScrollTo("VESTREL_NAME_SAVE_COST"); // the last key
    type("value of VESTREL_NAME_SAVE_COST");

    player.Press("editedKey");
    player.Step(2);
    DeviceEvents::KeyDown(Key::F11);
    player.Step(5);
    DeviceEvents::KeyUp(Key::F11);
    player.Step(2);
    EXPECT_FALSE(TesterGUI::IsShown()) << "the key works from within a field, and once";
}

TEST_F(TesterScreens, TheLogGoesIntoAMailOnlyWhenTheTesterSaysSo) {
    BeginOnStartScreen();
    Strike(Key::F10);
    // These lines come to 18893 characters, far more than the mail holds, so the log has to be
    // cut.
    for (int i = 1; i <= 2000; ++i) LogInfo("line " + std::to_string(i));
    // Without this the newest lines might not have reached the console when the mail is written.
    FlushLog();
    player.Step(2);
    // A reference to the list itself, so what is opened later shows up in it. The cast throws if
    // the device's Apps are of another kind.
    std::vector<std::string>& opened = dynamic_cast<DesktopApps&>(Device::Get<Apps>()).opened;
    player.Press("Send Log");
    player.WaitUntil("the question", [] { return OutsideScreen::IsAnyOpen(); });
    player.Step(3);
    // Escape counts as a refusal: the console comes back and nothing has been opened.
    Strike(Key::Escape);
    player.WaitUntil("the console", [] { return PM::Testing::Console::Instance()->IsShown(); });
    EXPECT_TRUE(opened.empty());
    player.Step(2);
    player.Press("Send Log");
    AnswerAlert("Do you want to send the debug logs?", "Send");
    ASSERT_EQ(opened.size(), 1u);
    std::string start = "mailto:?subject=PMSDK%20v.2.129.1%20Debug%20Log%20of%20town.drive&body=";
    ASSERT_EQ(opened[0].substr(0, start.size()), start);
    // Decoded first, so that the length counts the text itself and not its percent escapes, in
    // which one line break takes three characters.
    std::string body = PercentDecode(opened[0].substr(start.size()));
    EXPECT_EQ(Utf16Length(body), 4064);
    // The last line must be in the mail, so what is cut off has to come from the older ones.
    EXPECT_NE(body.find("line 2000\n"), std::string::npos);
}

TEST_F(TesterScreens, ATesterBeginsAnewWithoutWhatHeHasBought) {
    BeginOnStartScreen();
    // Asks the store at each call, because the answer is compared before the reset, after it,
    // after a restore and after a second start.
    auto owns = [] { return Core::Store()->GetItemCount("NoAds") > 0; };
    bool isBought = false;
    // Subscribed before the purchase is begun, so that its success cannot be missed.
    Subscription purchases =
        Core::Store()->ItemPurchaseSuccess.Add([&](const std::string&) { isBought = true; });
    Core::Store()->TryItemPurchaseForRealMoney("NoAds");
    player.WaitUntil("the store's question", [] { return OutsideScreen::IsAnyOpen(); });
    player.Step(3);
    player.Tap("Submit");
    player.WaitUntil("the purchase", [&] { return isBought; });
    ASSERT_TRUE(owns());
    player.WaitUntil("its end", [] { return !OutsideScreen::IsAnyOpen(); });

    OpenTesterScreen();
    player.Press("Reset\nInapps");
    player.Wait(1);
    PM::PMLogger::SetLogsToShow(PM::ShowLogs::None); // a new player has given no consent, which is a warning
    player.Press("Clear all Prefs");
    // A refusal comes first: the tester screen must stay open, and only the second round clears
    // anything.
    AnswerAlert("Really delete all", "CANCEL");
    EXPECT_TRUE(TesterGUI::IsShown()) << "nothing has happened";
    player.Press("Clear all Prefs");
    player.WaitUntil("the question", [] { return OutsideScreen::IsAnyOpen(); });
    player.Press("CLEAR");
    player.WaitUntil("the notice of the first start", [] { return OutsideScreen::IsAnyOpen(); });
    player.Step(3);
    player.Picture("testers-first-start");
    // The notice of the first start has to be accepted again, as the consent set by the fixture
    // has gone with the other preferences.
    player.Tap("Submit");
    player.WaitFor("UIStartScreen");
    EXPECT_FALSE(owns());
    // Restoring must not bring the purchase back either; two seconds are left for a late answer.
    Core::Store()->RestoreItems();
    player.Wait(2);
    EXPECT_FALSE(owns());
    // Driving a stretch shows that the game is still playable after being cleared while it ran.
    GameplayState::LoadLevel("level00");
    WaitForCar();
    Vector3 start = Position();
    player.Hold("Throttle", 2);
    EXPECT_GT(Distance(start, Position()), 1);

    // A second start reads what was stored, so it shows that the purchase is gone from there as
    // well and not just from memory.
    StopCore();
    Begin();
    player.WaitFor("UIStartScreen");
    EXPECT_FALSE(owns());
}

TEST_F(TesterScreens, TheConsoleFindsEachLineWhileTheLogGrows) {
    BeginOnStartScreen();
    for (int i = 0; i < 300; ++i) // the newest 200 show
        LogInfo((i / 10 == 20 ? "<b>needle</b> " : "straw ") + std::to_string(i));
    Strike(Key::F10);
    LogInfo("the newest");
    FlushLog(); // another thread passes the lines on
    player.Step(2);
    EXPECT_TRUE(player.Sees("the newest"));
    player.Type("findText", "needle");
    // Gives the number behind the last space of the marked line, so "needle</b> 203" yields "203",
    // or an empty text while nothing is marked.
    auto marked = [] {
        for (const GuiPass::Caption& caption : GuiPass::Get().captions) {
            if (Contains(caption.text, "<color=fuchsia>needle"))
                return caption.text.substr(caption.text.rfind(' ') + 1);
        }
        return std::string();
    };
    for (int needle = 200; needle < 210; ++needle) {
        player.Press("Find Next");
        // A line arrives after each find and moves the others along. The mark must stay on its
        // needle, and the next search must go on from there.
        LogInfo("one more");
        FlushLog();
        player.Step(2);
        EXPECT_EQ(marked(), std::to_string(needle));
    }
}

TEST_F(TesterScreens, APressOnTheFrameRateReachesNothingBeneath) {
    BeginOnStartScreen();
    Configure("PM_FPS_POS", "MLEFT"); // where "Play" is
    Configure("PM_SHOW_FPS", "TRUE");
    player.Step(2);
    // Presses one fixed place and tells whether the game has begun to change its state half a
    // second later.
    auto press = [&] {
        Vector2 place = {200, float(Screen::Height()) / 2};
        DeviceEvents::MouseDown(MouseButton::Left, place);
        player.Step();
        DeviceEvents::MouseUp(MouseButton::Left, place);
        player.Wait(0.5);
        return Core::States()->IsSwitchingState();
    };
    EXPECT_FALSE(press());
    Configure("PM_SHOW_FPS", "FALSE");
    player.Step(2);
    // The same press without the display must start the game; this proves that "Play" really lies
    // there and that the first check was not empty.
    EXPECT_TRUE(press());
}

// Strikes the testers' three keys in one of the first frames.
class EarlyKeys : public Component {
    DESCRIBED(EarlyKeys)

public:
    // Frames left until the strokes. At 0 the keys go down, at -1 they come up, and below that
    // nothing more happens. A value of 2 lets two frames pass and strikes in the third.
    int frame = 0;

    void OnFrame() override {
        for (Key key : {Key::F10, Key::F11, Key::F12}) {
            if (frame == 0) DeviceEvents::KeyDown(key);
            if (frame == -1) DeviceEvents::KeyUp(key);
        }
        --frame;
    }
};
DESCRIBE(EarlyKeys) {
    c.Base<Component>();
}

class TestersInAHurry : public TesterScreens, public testing::WithParamInterface<int> {};
// The numbers are frames to wait, so the strokes fall at different points of the start.
INSTANTIATE_TEST_SUITE_P(, TestersInAHurry, testing::Values(2, 5, 9, 14, 30));

TEST_P(TestersInAHurry, HoldUpNoStart) {
    Handle<SceneObject> tester = Create("Tester");
    // Created before Begin and kept, so that the count runs through the start and is not lost with
    // a scene.
    tester->KeepForGood();
    tester->Add<EarlyKeys>()->frame = GetParam();
    Begin();
    player.WaitUntil("the start", [] {
        return Core::States()->CurrentState()->Identifier() == "start" && !Core::States()->IsSwitchingState();
    });
    player.Wait(1);
    // Which screens have opened depends on the frame, so each is shut only if it is there;
    // striking its key otherwise would open it.
    if (TesterGUI::IsShown()) Strike(Key::F11);
    if (PM::Testing::Console::Instance()->IsShown()) Strike(Key::F10);
    if (player.Sees("F12 closes this window")) Strike(Key::F12);
    player.WaitFor("UIStartScreen");
}

// To be looked at: no caption is cut off.
using LongTesterPictures = TesterScreens;

TEST_F(LongTesterPictures, OfAllScreensInFourSizes) {
    BeginOnStartScreen();
    player.Picture("testers-first"); // opens the window
    for (auto [width, height] : {std::pair(1024, 768), {1920, 1080}, {2560, 1080}, {800, 1280}}) {
        Screen::SetResolution(width, height, false);
        auto picture = [&](const std::string& name) {
            // The short wait lets the screen settle; the height comes first in the name, as in
            // "testers-768-1024-counters".
            player.Wait(0.3);
            player.Picture("testers-" + std::to_string(height) + "-" + std::to_string(width) + "-" + name);
        };
        Configure("PM_SHOW_FPS", "TRUE");
        Configure("PM_MEM_COUNTER_SHOW", "TRUE");
        picture("counters");
        OpenTesterScreen();
        picture("editor");
        ScrollTo("Config:");
        // ScrollTo has left the pointer over the list, so this large turn takes it back up, where
        // the next key is pressed.
        DeviceEvents::Wheel({0, 100});
        player.Step(2);
        player.Press("ADS_CAMPAIGN");
        // The button that leads back to the editor shows that the other page has come.
        player.WaitUntil("the campaign", [&] { return player.Sees("Show Config Editor"); });
        picture("campaign");
        player.Press("Show Config Editor");
        player.Step(2);
        ScrollTo("PM_CROSS_PROMO_CONFIG");
        player.Press("PM_CROSS_PROMO_CONFIG");
        player.WaitUntil("the document", [&] { return player.Sees("Copy config"); });
        picture("text");
        player.Press("Show Plist");
        picture("plist");
        player.Press("Show Config Editor");
        player.Step(2);
        player.Press("Show Providers");
        picture("providers");
        Strike(Key::F10);
        picture("console");
        // The console is shut again before the help is opened, since it would otherwise stay open
        // for the pictures that follow.
        Strike(Key::F10);
        player.Press("Open HELP");
        player.WaitUntil("the help", [&] { return player.Sees("Copy config"); });
        picture("help");
        // The tester screen must be shut at the end of a round, because OpenTesterScreen toggles
        // it at the start of the next.
        Strike(Key::F11);
    }
}

} // namespace Lotmark
