/*
 * Runs videos, interstitials, banners and clickable icons in a started core with test plug-ins
 * behind it. A test lays JSON over the configuration through Start, whose arguments go to the
 * plug-ins, the adverts and the general configuration, in that order. Callbacks and events write
 * short texts into the shared notes, so one comparison checks both what came and in which order.
 * Time moves on by simulated frames, which makes the number of frames between two checks part of
 * the test.
 */
#include "engine/audio/AudioGroup.h"
#include "framework/core/services/IActivityService.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/core/services/IAudioService.h"
#include "framework/core/services/IStateService.h"
#include "framework/plugins/adverts/IInterstitials.h"
#include "framework/plugins/adverts/IVideos.h"
#include "framework/plugins/interfaces/IAds.h"
#include "framework/plugins/testplugins/CoreUIInteractiveIcon.h"
#include "framework/ui/audio/SoundType.h"
#include "framework/ui/controls/Button.h"
#include "framework/ui/dialogs/MessageDialogWindow.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/states/State.h"
#include "framework/ui/windows/StandardWindow.h"
#include "tests/framework/plugins/PluginsTest.h"

namespace Nembrio::Advertisements {
namespace {

class BareState : public States::State {
    DESCRIBED(BareState)
};
DESCRIBE(BareState) {
    c.Name("Nembrio.Advertisements.BareState").Base<States::State>();
}

class AdvertsTest : public PluginsTest {
protected:
    static constexpr const char* crate = "videoForCrate";
    // The list begins with yard but the game begins in road, so a test gets into yard only by
    // switching.
    static constexpr const char* twoStates = R"({"states": {"initialState": "road", "states": [
        {"identifier": "yard", "type": "Nembrio.Advertisements.BareState", "scenes": []},
        {"identifier": "road", "type": "Nembrio.Advertisements.BareState", "scenes": []}]}})";

    static IVideos& Videos() { return Core::Adverts()->Videos(); }
    static IInterstitials& Interstitials() { return Core::Adverts()->Interstitials(); }
    static bool IsBlocked() { return Core::Activity()->IsEntered(); }
    static float Volume() { return Core::Audio()->GroupOf(Audio::SoundType::Music)->volume; }

    // Holds its own copy of the name, as the callback may run many frames later. The key is
    // ignored: a finished video asked for with Noting("next") leaves "next Finished".
    IVideos::Callback Noting(std::string name) {
        return [this, name](const std::string&, VideoPlaybackResult result) {
            notes.push_back(engine::Format("{0} {1}", name, InWords(result)));
        };
    }
    void NoteVideoEvents() {
        Note(Videos().PlaybackWillStart, "start");
        Note(Videos().PlaybackFinished, "finished");
        Note(Videos().PlaybackFailed, "failed");
        Note(Videos().PlaybackCancelled, "cancelled");
    }
    // Whether a click gets through to a button.
    bool TakesInput() {
        if (!button) button = OpenControl<UI::Button>("Button");
        bool wasClicked = false;
        // The handler writes to a local variable, so the subscription must end with this call. It
        // is made anew each time, so an earlier click is not counted.
        engine::Subscription clicks = button->Click.Add([&](UI::Button&) { wasClicked = true; });
        Click(PixelOf(button->Rect()));
        return wasClicked;
    }

    Handle<UI::Button> button;
};

TEST_F(AdvertsTest, AVideoBlocksAndMutesThePausedGameUntilItsOneAnswer) {
    Start("{}", "{}", twoStates); // a game that has begun keeps its blocking state loaded
    NoteVideoEvents();
    ASSERT_TRUE(Videos().IsAvailable(crate));
    ASSERT_TRUE(TakesInput());
    const float volume = Volume();
    // With the time scale at 0 the game stands still, so the video, the fade of the music and the
    // release of the block must all run on unscaled time.
    engine::Clock::SetTimeScale(0);

    struct Case {
        std::string outcome, result, event;
        bool throws = false;
    };
    for (const Case& c :
         {Case{"Success", "Finished", "finished"}, Case{"Fail", "Failed", "failed"},
          Case{"Cancel", "Canceled", "cancelled"}, Case{"Success", "Finished", "finished", true}}) {
        SCOPED_TRACE(c.outcome + (c.throws ? ", throwing" : ""));
        LayOverPlugins(R"({"ads": {"video": {"showVideoResult": ")" + c.outcome + "\"}}}");
        if (c.throws) Expect("no room for the reward");
        // The callback makes its note before it throws, so the checks below are the same for the
        // throwing case: the event must still follow and the block must still go.
        Videos().Show(crate, [&](const std::string& key, VideoPlaybackResult result) {
            Noting("callback")(key, result);
            if (c.throws) throw std::runtime_error("no room for the reward");
        });
        // From 0.18 s to 0.52 s are 17 frames, so a frame lasts 0.02 s. Nine frames make 0.18 s:
        // six here, one below and two spent by the click in TakesInput. Another call of it would
        // shift the later checks.
        RunFrames(6);
        EXPECT_FALSE(TakesInput());
        RunFrames(1); // 0.18 s
        EXPECT_LT(Volume(), volume / 2);
        EXPECT_EQ(TakeNotes(), Notes{"start videoForCrate"});
        RunFrames(17); // 0.52 s
        EXPECT_EQ(TakeNotes(), (Notes{"callback " + c.result, c.event + " videoForCrate"}));
        RunFrames(50);
        EXPECT_EQ(notes, Notes{});
        EXPECT_TRUE(TakesInput());
        EXPECT_EQ(Volume(), volume);
    }
}

TEST_F(AdvertsTest, AnUnknownVideoFailsAndBlocksNothing) {
    Start();
    NoteVideoEvents();
    Expect("Videos 'nope' is not defined in Adverts Config");
    Videos().Show("nope", Noting("callback"));
    // No frame runs between Show and this check: start, callback and event all come within the
    // call.
    EXPECT_EQ(notes, (Notes{"start nope", "callback Failed", "failed nope"}));
    EXPECT_FALSE(IsBlocked());
}

TEST_F(AdvertsTest, ASecondVideoIsRefusedQuietlyButOneFromTheCallbackRuns) {
    Start();
    Note(Videos().PlaybackFailed, "failed");
    // The third video is asked for while the first is still giving its answer, so the service must
    // count the first as over before it calls back.
    Videos().Show(crate, [this](const std::string& key, VideoPlaybackResult result) {
        Noting("first")(key, result);
        Videos().Show(crate, Noting("third"));
    });
    Videos().Show(crate, Noting("second"));
    EXPECT_EQ(TakeNotes(), Notes{"second Failed"});
    RunSeconds(2);
    EXPECT_EQ(notes, (Notes{"first Finished", "third Finished"}));
    EXPECT_TRUE(TakesInput());
}

TEST_F(AdvertsTest, ARestartDuringAVideoPaysNothingAndTheNextWorks) {
    Start();
    const float volume = Volume();
    Videos().Show(crate, Noting("lost"));
    RunFrames(5);
    // Five frames in, the video is still running. The restart must drop its callback and also undo
    // the block and the muting, which are checked without further waiting.
    Restart();
    EXPECT_TRUE(TakesInput());
    EXPECT_EQ(Volume(), volume);
    Videos().Show(crate, Noting("next"));
    RunSeconds(1);
    EXPECT_EQ(notes, Notes{"next Finished"});
}

TEST_F(AdvertsTest, AFailedVideoSaysSoWhereThePopupsAreOn) {
    Start(R"({"ads": {"video": {"showVideoResult": "Fail"}}})",
          R"({"video": {"configs": [{"showFailurePopups": true}]}})");
    Videos().Show(crate);
    RunSeconds(2);
    auto dialog = engine::As<UI::MessageDialogWindow>(Core::UI()->GetCurrentFocusedWindow());
    ASSERT_TRUE(dialog && dialog->IsEnabled());
    EXPECT_EQ(dialog->message->Text(), "That didn’t work. Please try again later.");
}

TEST_F(AdvertsTest, InterstitialsShowOnEveryNthRequest) {
    // The remote text overrides the configured 5 if it is a number: with "2" the requests 2 and 4
    // show, with "x" the 5 holds and just the fifth shows. 0 shows each request and -1 none.
    const std::pair<std::string, std::string> cases[] = {
        {"2", "-+-+-"}, {"x", "----+"}, {"0", "+++++"}, {"-1", "-----"}};
    for (const auto& [remote, expected] : cases) {
        Start(R"({"config": {"parameters": {"CROSSPROMO_INTERVAL": ")" + remote + "\"}}}",
              R"({"interstitials": {"configs": [{"key": "crosspromo", "interval": 5}]}})");
        std::string shown;
        for (int request = 0; request < 5; ++request) {
            Interstitials().Show("crosspromo", [&](bool wasShown) { shown += wasShown ? '+' : '-'; });
            // Time for the interstitial to end and report before the next request. The callback
            // writes to shown, which lives for just one case.
            RunSeconds(0.6);
        }
        EXPECT_EQ(shown, expected) << "remote interval " << remote;
        EXPECT_FALSE(IsBlocked());
        StopCore();
    }
}

TEST_F(AdvertsTest, AnInterstitialLeavesOnlyTheBlockThatItEntered) {
    Start();
    Note(Interstitials().WillShow, "will show");
    Note(Interstitials().Hidden, "hidden");
    Note(Interstitials().ShowFailed, "failed");
    Plugins::IInterstitial& plugin = Core::Plugins()->Ads().Interstitial();

    // Blocks are counted. The failure has no block of its own to leave, and the plug-in's Show
    // must leave as many as it enters, so this one remains and a single Exit frees the game.
    Core::Activity()->Enter(); // somebody else's
    plugin.InterstitialShowFail.Raise("unannounced");
    plugin.Show("unasked");
    RunSeconds(1);
    EXPECT_EQ(notes, (Notes{"failed ", "will show ", "hidden "}));
    EXPECT_TRUE(IsBlocked());
    Core::Activity()->Exit();
    EXPECT_FALSE(IsBlocked());
}

TEST_F(AdvertsTest, TheBannerFollowsStatesAndFocusedWindows) {
    // While Shop has the focus in yard both entries fit, and SHOP, the first in the list, is
    // expected. Map is excluded by one and not named by the other, so it leaves no banner.
    Start("{}", R"({"banners": {"configs": [
        {"key": "shop", "pmVariant": "SHOP", "contexts": [
            {"stateKey": "yard", "uiWindowContext": "SpecifiedWindows", "specifiedWindows": ["Shop"]}]},
        {"key": "yard", "pmVariant": "YARD", "contexts": [
            {"stateKey": "yard", "uiWindowContext": "ExcludedWindows", "excludedWindows": ["Map"]}]}]}})",
          twoStates);
    auto banner = [this] {
        RunSeconds(3);
        return Core::Plugins()->Ads().Banner().ShownVariant();
    };
    auto window = [this](const std::string& key) {
        auto made = FromText("<template><object name='W'><RectTransform/><Nembrio.UI.StandardWindow key='" +
                             key + "'/></object></template>")
                        ->Get<UI::Window>();
        Core::UI()->RegisterWindow(made);
        made->SetSourceScene("");
        return made;
    };
    Handle<UI::Window> shop = window("Shop");
    Handle<UI::Window> map = window("Map");

    Core::States()->SwitchState("yard");
    EXPECT_EQ(banner(), "YARD");
    shop->Show();
    EXPECT_EQ(banner(), "SHOP");
    shop->Hide();
    EXPECT_EQ(banner(), "YARD");
    map->Show();
    EXPECT_EQ(banner(), "");
    map->Hide();
    EXPECT_EQ(banner(), "YARD");
    Core::States()->SwitchState("road");
    EXPECT_EQ(banner(), "");
}

TEST_F(AdvertsTest, AnIconTellsOfItsWindowAndOfClicks) {
    Start();
    auto window = Open("<object name='Icon'><RectTransform sizeDelta='200 200'/><RawImage/>"
                       "<InteractiveIconInitializer/></object>");
    auto icon = window->GetBelow<TestPlugins::CoreUIInteractiveIcon>();
    ASSERT_TRUE(icon && icon->image);
    Note(icon->Clicked, "clicked");
    Note(icon->Hidden, "hidden");
    Note(icon->Shown, "shown");
    Click(PixelOf(*window->Get<engine::RectTransform>()));
    // Hiding and showing without a transition lets the events come at once, with no frames run in
    // between.
    window->HideWithoutTransition();
    window->ShowWithoutTransition();
    EXPECT_EQ(notes, (Notes{"clicked", "hidden", "shown"}));

    Expect("has to be placed in a window");
    FromText("<template><object name='Lost'><InteractiveIconInitializer/></object></template>");
}

} // namespace
} // namespace Nembrio::Advertisements
