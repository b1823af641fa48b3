/*
 * Measures how loud the game is while windows open and close, states change and volumes are set.
 * The fixture starts a core with two empty states and waits for "menu"; ShowWindow and Enter then
 * bring about the situation. Time passes inside Listen, so the order of the calls and their
 * seconds decide where a fade or a song stands. Expect announces a log message and comes before
 * the step that causes it.
 */
#include "framework/core/services/IStateService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/states/State.h"
#include "framework/ui/windows/FreeWindow.h"
#include "game/audio/MuteAudioSystem.h"
#include "game/audio/PlayBackgroundMusic.h"
#include "game/missions/scoring/ComfortRules.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "tests/framework/ui/audio/SoundTest.h"
#include "tests/game/BareGameplay.h"

namespace GameAudio {

class BareState : public Nembrio::States::State {
    DESCRIBED(BareState)
};
DESCRIBE(BareState) {
    c.Base<Nembrio::States::State>();
}

namespace {

using namespace engine;
using namespace Nembrio;
using namespace Lotmark;
using Audio::SoundType;

class GameAudioTest : public Audio::SoundTest {
protected:
    // The text starts with a comma because it adds members to a JSON object that SoundTest has
    // begun.
    GameAudioTest()
        : SoundTest(
              R"(, "MissionsSystem": {"dataContainerKey": "Local"}, "states": {"initialState": "menu", "states": [
              {"identifier": "menu", "type": "GameAudio.BareState", "showLoadingWindow": false},
              {"identifier": "gameplay", "type": "GameAudio.BareState", "showLoadingWindow": false}]})") {
        RunUntil([] { return !Core::States()->IsSwitchingState(); });
    }

    // The key names the template, the object and the registered window, so two windows of one test
    // need different keys.
    Handle<UI::Window> ShowWindow(const std::string& key, bool hasMusic) {
        AddContent(key + ".template.xml", Format(R"(<template><object name="{0}">
            <RectTransform/><FreeWindow/>{1}</object></template>)",
                                                 key, hasMusic ? "<PlayBackgroundMusic/>" : ""));
        auto window = As<UI::Window>(Core::UI()->LoadAndRegisterWindow(key, key));
        window->ShowWithoutTransition();
        return window;
    }
    void Enter(const std::string& state) {
        Core::States()->SwitchState(state);
        RunUntil([] { return !Core::States()->IsSwitchingState(); });
    }
};

TEST_F(GameAudioTest, MenusShareOneTrackThatFadesAndGoesOn) {
    Handle<UI::Window> first = ShowWindow("First", true);
    Handle<UI::Window> second = ShowWindow("Second", true);
    // Fading in takes about 1.4 s: half of 0.8 is reached after 0.7 s and the whole after twice
    // that.
    EXPECT_NEAR(Listen(0.7), 0.4, 0.03);
    EXPECT_NEAR(Listen(0.7), 0.8, 0.01);
    first->HideWithoutTransition();
    // The second window still needs the track, so hiding the first changes nothing.
    EXPECT_NEAR(Listen(2), 0.8, 0.01);
    second->HideWithoutTransition();
    EXPECT_NEAR(Listen(0.84), 0.4, 0.03);
    EXPECT_EQ(Listen(5), 0);
    // The track stands still once it is silent: 0.7 + 0.7 + 2 s of play and about 1.7 s of fading
    // out make 5.05, though Listen(5) ran far longer.
    EXPECT_NEAR(PlayBackgroundMusic::Music()->Time(), 5.05, 0.1);

    first->ShowWithoutTransition();
    EXPECT_NEAR(Listen(2), 0.8, 0.01);
    // It goes on from 5.05 rather than from the start, and two seconds later stands near 7.
    EXPECT_NEAR(PlayBackgroundMusic::Music()->Time(), 7, 0.1);
    first->HideWithoutTransition();
    RunSeconds(1);
    second->ShowWithoutTransition(); // in the middle of the fade-out
    EXPECT_NEAR(Listen(2), 0.8, 0.01);

    Core::UI()->UnloadAndUnregisterWindow(second); // as when the game is entered
    EXPECT_EQ(Listen(2), 0);
    RestartCore();
    ShowWindow("Third", true);
    EXPECT_NEAR(Listen(2), 0.8, 0.01);
}

TEST_F(GameAudioTest, ASongThatEndsWhileItFadesOutIsTheLast) {
    for (Audio::SoundData& sound :
         Core::Config()->GetDeserializedPropertyTree<Audio::AudioConfigNode>("audio")->soundsData)
        sound.soundPlaybackData.loop = false;
    // Looping was switched off above, before the window first asks for the song, so that the song
    // can run out.
    Handle<UI::Window> menu = ShowWindow("Menu", true);
    EXPECT_NEAR(Listen(10), 0.8, 0.01); // of 11
    menu->HideWithoutTransition();
    // Ten of eleven seconds are played, so the song ends one second into the fade, before the fade
    // is through. Showing the menu again must still bring music.
    EXPECT_EQ(Listen(3), 0);
    menu->ShowWithoutTransition();
    EXPECT_NEAR(Listen(2), 0.8, 0.01);
}

TEST_F(GameAudioTest, WithoutItsMusicAMenuIsSilent) {
    Core::Config()->GetDeserializedPropertyTree<Audio::AudioConfigNode>("audio")->soundsData.clear();
    Expect("There is no sound with a key: 'menuBGMusic'");
    Handle<UI::Window> menu = ShowWindow("Menu", true);
    EXPECT_EQ(Listen(1), 0);
    menu->HideWithoutTransition();
}

TEST_F(GameAudioTest, QuittingDuringALoadingScreenKeepsThePlayersVolume) {
    // Zero is the edge case: a volume that was already nothing must come back as nothing, not as a
    // default.
    for (float volume : {0.3f, 0.0f}) {
        Service().SetVolume(volume, SoundType::Sfx);
        MuteAudioSystem::MuteSFX();
        RestartCore();
        MuteAudioSystem::TryUnmuteSFX();
        EXPECT_EQ(Service().GetVolume(SoundType::Sfx), volume);
    }
}

TEST_F(GameAudioTest, EffectsAreSilentWhileARegisteredWindowIsUp) {
    Handle<UI::Window> loading = ShowWindow("Loading", false);
    Handle<UI::Window> tutorial = ShowWindow("Tutorial", false);
    MuteAudioSystem::AddWindow(loading);
    MuteAudioSystem::AddWindow(tutorial);
    MuteAudioSystem::MuteSFX();
    Service().Play("hum");
    loading->HideWithoutTransition();
    // One registered window is still up, so this call has no effect yet.
    MuteAudioSystem::TryUnmuteSFX();
    EXPECT_EQ(Listen(0.6), 0);
    // Destroying the last window is enough; the effects fade in within about half a second without
    // another call to TryUnmuteSFX.
    tutorial->Object().Destroy();
    EXPECT_NEAR(Listen(0.25), 0.5, 0.1);
    EXPECT_NEAR(Listen(0.4), 1, 0.01);
}

TEST_F(GameAudioTest, TheWorldSoundsOnceTheCarIsThereAndFollowsTheSettings) {
    FromText(R"(<template><object name="World">
        <object name="Ears"><FollowCarTransform/></object>
        <object name="Fountain">
            <PlayAudioInGameplay followCarTransform="../Ears"/>
            <AudioSource clip="Test/tone" volume="0.8" loop="true"/>
        </object>
    </object></template>)")
        ->KeepForGood();
    Enter("gameplay");
    EXPECT_EQ(Listen(), 0);
    Expect("[MessagesWindow] Could not load config"); // this configuration has only sounds
    Expect("The GPS has no arrows");
    // One message is announced for each comfort rule, so the test keeps up when rules are added.
    for (std::size_t i = 0; i < ComfortRules::All().size(); ++i)
        Expect("has no entry in comfortPointSettings");
    Lotmark::BareGameplay gameplay(Create("Car")->Add<Lotmark::CompoundVehicle>());
    EXPECT_NEAR(Listen(), 0.8, 0.01);
    Service().SetVolume(0.5f);
    Service().SetVolume(0.5f, SoundType::Sfx);
    // The volumes multiply: 0.8 of the source, 0.5 overall and 0.5 for effects give 0.2.
    EXPECT_NEAR(Listen(), 0.2, 0.01);

    // Three separate ways to mute; each must bring back 0.2 when undone, not full volume.
    std::function<void(bool)> mutes[] = {
        [](bool mute) { Service().SetMute(mute, SoundType::Sfx); },
        [](bool mute) { Service().SetTemporaryMute(mute); },
        [](bool mute) { mute ? MuteAudioSystem::MuteSFX() : MuteAudioSystem::TryUnmuteSFX(); },
    };
    for (const auto& setMute : mutes) {
        setMute(true);
        EXPECT_EQ(Listen(), 0);
        setMute(false);
        EXPECT_NEAR(Listen(), 0.2, 0.01);
    }
    Enter("menu");
    // Lifting the mute outside gameplay must not start the sounds of the world.
    MuteAudioSystem::TryUnmuteSFX();
    EXPECT_EQ(Listen(), 0);
}

} // namespace
} // namespace GameAudio
