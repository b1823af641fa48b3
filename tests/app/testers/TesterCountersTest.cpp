/*
 * Lays the testers' displays over a running game and checks that none of their captions covers a
 * text or control of the game, or another such caption. The fixture sets consent and the testers'
 * switches before the start, then turns the displays on through the partners' configuration and
 * the window service. The captions come from the GUI pass and the game's items from the scenes,
 * and both are brought to one measure from the lower left before they are compared. One routine
 * does this in three screen sizes and is called on the start screen, in town and in a mission.
 */
#include "engine/base/Format.h"
#include "engine/device/Preferences.h"
#include "engine/input/DeviceEvents.h"
#include "engine/ui/GuiPass.h"
#include "engine/ui/TextElement.h"
#include "framework/plugins/consent/IConsentService.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMActivityTracker.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/platform/MainParameters.h"
#include "pluginmanager/platform/PlatformPluginManager.h"
#include "tests/app/offer/OfferTest.h"
#include "tests/support/player/Sight.h"
#include "tools/debug/tester/FPSCounter.h"
#include "tools/debug/window/DebugMode.h"

namespace Lotmark {

using namespace engine;
using PM::PMActivityTracker;
using PM::PMActivityType;

namespace {

// A tester's run with partners, in which everything is shown that can lie over the game.
class TesterCounters : public OfferTest {
protected:
    // These settings are made in the constructor because it runs before the test body, and so
    // before Begin starts the game.
    TesterCounters() {
        preferences.SetInt("consent_status_PrivacyPolicy", int(Nembrio::Privacy::ConsentStatus::Granted));
        PM::Surroundings::Permit();
        PM::Surroundings::isForTesters = true;
        PM::PMLogger::EnableDebug();
        Performance::DebugMode::SwitchOn();
    }
    // The order matters: the values are handed over only once the partners report that they are
    // ready and have had three more seconds.
    void BeginWithCounters() {
        Begin([] { OpenCareerUpTo("tail"); });
        player.WaitFor("UIStartScreen");
        player.WaitUntil("the partners", [] { return PM::PluginManager::IsPluginManagerReady(); });
        player.Wait(3); // they are busy at first
        PM::ValueMap values;
        for (const char* key : {"PM_SHOW_FPS", "PM_MEM_COUNTER_SHOW"})
            values.Set(key, Value::Of(std::string("TRUE")));
        PM::PlatformPluginManager::Instance()->mainParameters->UpdateConfiguration(values);
        Core::UI()->LoadAndRegisterWindow("Debug/FrameRate");
        Core::UI()->ShowWindow("DebugFrameRate");
    }

    struct Seen {
        std::string text;
        Rect area; // from the lower left
    };
    static std::vector<Seen> OfTesters() {
        std::vector<Seen> seen;
        for (const GuiPass::Caption& caption : GuiPass::Get().captions) {
            Rect area = caption.area;
            // GUI captions are measured from the top, so the lower edge is turned over: on a
            // screen 720 high, a caption from 10 to 30 gets y = 690.
            area.y = float(Screen::Height()) - area.Max().y;
            seen.push_back({caption.text, area});
        }
        return seen;
    }
    // Empty texts and items out of view are left out, as nothing can cover them. A button and its
    // caption may both be listed, for the game's items are not compared with each other.
    static std::vector<Seen> OfGame() {
        std::vector<Seen> seen;
        for (const Handle<TextElement>& text : scenes.FindAll<TextElement>()) {
            std::string words = Sight::TextOf(text->Object());
            if (!words.empty() && Sight::IsInView(text->Rect()))
                seen.push_back({words, Sight::AreaOf(text->Rect())});
        }
        for (const Handle<Selectable>& control : scenes.FindAll<Selectable>()) {
            auto* rect = As<RectTransform>(&control->Transform());
            if (rect && Sight::IsInView(*rect))
                seen.push_back({control->Object().Name(), Sight::AreaOf(*rect)});
        }
        return seen;
    }
    void ExpectNothingOnAnything(const std::string& where) {
        // The tracker is told that an interstitial runs while the pictures are measured; the id is
        // kept to end just this activity below.
        int advert =
            PMActivityTracker::StartTrackPluginActivityAndGetId(PMActivityType::ShowInterstitial, "SS");
        for (auto [width, height] : {std::pair(1280, 720), {800, 600}, {800, 1280}}) {
            SCOPED_TRACE(Format("{0}, {1} x {2}", where, width, height));
            Screen::SetResolution(width, height, false);
            player.Wait(0.6);
            if (takesPictures) player.Picture(Format("testers-{0}-{1}x{2}", where, width, height));
            std::vector<Seen> tools = OfTesters(), all = OfGame();
            // Without a least number, an empty list of captions would pass unnoticed.
            EXPECT_GE(tools.size(), 4u);
            for (const Seen& tool : tools) {
                for (const Seen& other : all) {
                    EXPECT_FALSE(tool.area.Overlaps(other.area)) << tool.text << " lies on " << other.text;
                }
                // Added only after its own comparison, a caption is not held against itself, yet
                // the later ones are: the second meets the first, the third meets both.
                all.push_back(tool);
            }
        }
        // The game goes on from here to the next place, so the usual size is set again and the
        // activity is ended.
        Screen::SetResolution(1280, 720, false);
        PMActivityTracker::StopTrackPluginActivity(advert);
    }

    void LookEverywhere() {
        ExpectNothingOnAnything("start");
        PressDrive();
        WaitForLevel();
        player.Wait(2);
        ExpectNothingOnAnything("town");
        StartMission("bakery-run");
        player.Wait(1);
        ExpectNothingOnAnything("mission");
    }

    bool takesPictures = false;
};

} // namespace

TEST_F(TesterCounters, LieOnNothing) {
    BeginWithCounters();
    LookEverywhere();
}

// To be looked at.
using LongTesterCounters = TesterCounters;

// The alias gives the same fixture a second suite name, by which this test can be chosen or left
// out on its own.
TEST_F(LongTesterCounters, ArePicturedInThreeSizes) {
    BeginWithCounters();
    player.Picture("testers-first"); // opens the window
    takesPictures = true;
    LookEverywhere();
}

} // namespace Lotmark
