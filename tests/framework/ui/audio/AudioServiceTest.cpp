/*
 * Plays sounds through the audio service and compares the measured loudness with the product of
 * the volumes that should apply. Sounds that play together add up, so the expected level also
 * tells how many are heard. Listening moves the time on, which makes the order and length of the
 * listens part of each fade test. Errors that a step should log are announced with Expect before
 * that step.
 */
#include "engine/audio/AudioListener.h"
#include "framework/core/services/IDataService.h"
#include "framework/ui/audio/AudioCommands.h"
#include "framework/ui/audio/DynamicAudioListener.h"
#include "tests/framework/ui/audio/SoundTest.h"

namespace Nembrio::Audio {
namespace {

using namespace engine;
using enum SoundType;
using Source = IAudioService::Source;

// What follows the level goes to Listen as seconds, so EXPECT_HEARD(0, 0.5) lets half a second
// pass and then expects silence.
#define EXPECT_HEARD(level, ...) EXPECT_NEAR(Listen(__VA_ARGS__), level, 0.02)

TEST_F(SoundTest, ThePoolGrowsAndAnEndedSourceLeavesItsSuccessorAlone) {
    Source last;
    int ended = 0;
    for (int i = 0; i < 6; ++i) last = Service().Play("soft", {.playbackEnded = [&] { ++ended; }});
    // Six sounds at 0.1 each. The tone lasts half a second, so the next listen finds them ended.
    EXPECT_HEARD(0.6);
    EXPECT_HEARD(0, 0.5);
    EXPECT_EQ(ended, 6);
    EXPECT_EQ(Service().AudioSourceObjectPool().Inactive(), 6);

    AudioCommands::PlayPredefinedButtonSound();
    // The sound of last is over, but the handle is still held. These calls must not reach the
    // button's sound, which may play on a source from the same pool and is still heard at 0.1.
    last->SetVolume(1);
    last->FadeOut(0);
    last->Stop();
    EXPECT_HEARD(0.1);
    Handle<ICoreAudioSource> forgotten = std::exchange(last, nullptr);
    RunFrames();
    EXPECT_FALSE(forgotten);
}

TEST_F(SoundTest, SoundsThatCannotBeLoadedEndAndLoseNoSource) {
    // If a failed load kept its source, these rounds would leave hundreds in the pool; the count
    // of 5 at the end shows that they come back.
    for (int i = 0; i < 300; ++i) {
        Expect(
            "There is no sound with a key: 'missing' and a source: 'Resources' at a path: 'Test/missing'.");
        Service().Play("missing");
    }
    for (const char* key : {"missing", "lost", "horn"}) {
        Expect(key == std::string("horn") ? "forgot to load the Asset Bundle" : key);
        bool hasEnded = false;
        Service().Play(key, {.playbackEnded = [&] { hasEnded = true; }});
        // The end is not told from within Play, so the caller has its source before the callback
        // runs, also when loading fails.
        EXPECT_FALSE(hasEnded);
        RunUntil([&] { return hasEnded; });
    }
    Expect("There is no sound with a key: 'unknown' in the Audio Config Node.");
    EXPECT_FALSE(Service().Play("unknown"));
    Service().Play("beep");
    EXPECT_HEARD(1);
    EXPECT_EQ(Service().AudioSourceObjectPool().Count(), 5);
    EXPECT_EQ(Service().AudioSourceObjectPool().Active(), 1);
}

TEST_F(SoundTest, WithoutADeviceASoundEndsOnTimeButNotWhileItIsHeld) {
    AudioOutput::Use(AudioOutput::Kind::Silence);
    double endedAt = 0;
    auto secondsUntilEnd = [&](const std::function<void(Source)>& meanwhile) {
        double start = Clock::RealTime();
        meanwhile(Service().Play("beep", {.playbackEnded = [&] { endedAt = Clock::RealTime(); }}));
        RunSeconds(1);
        return endedAt - start;
    };
    EXPECT_NEAR(secondsUntilEnd([](Source) {}), 0.5, 0.03);
    // Two seconds paused by the source, three by the listener and the half second of the tone make
    // 5.5. Time spent in either pause does not use up the sound.
    EXPECT_NEAR(secondsUntilEnd([&](Source source) {
                    source->Pause();
                    RunSeconds(2);
                    source->Play();
                    AudioListener::SetPaused(true);
                    RunSeconds(3);
                    AudioListener::SetPaused(false);
                }),
                5.5, 0.03);
}

TEST_F(SoundTest, GroupsPlayInTurnOrAllAndHandDownTheirSettings) {
    std::string keys;
    for (int i = 0; i < 4; ++i) {
        keys += Service().GetAudioSource("turns")->Key() + " ";
        // The restart falls between the second and third turn. That hum follows, and not beep,
        // shows that the position in the group is kept beyond the core's life.
        if (i == 1) RestartCore();
    }
    EXPECT_EQ(keys, "beep soft hum beep ");

    // Two of the group's four keys cannot play: one is not configured and one has no file. Both
    // are logged and passed over, so soft is followed by streamed.
    Expect("'nobody' in the Audio Config Node");
    Expect("'missing' and a source");
    Source all = Service().Play("all");
    int stops = 0;
    Subscription counting = all->SoundPlaybackStopped.Add([&] { ++stops; });
    EXPECT_HEARD(0.1);
    RunUntil([&] { return all->Key() == "streamed" && all->IsPlaying(); });
    EXPECT_HEARD(1);
    // Going from one sound to the next is no stop of the group; the stop is told once, after the
    // last sound.
    EXPECT_EQ(stops, 0);
    EXPECT_HEARD(0, 1);
    EXPECT_EQ(stops, 1);

    Service().GetAudioSource("quiet");
    Service().Play("beep");
    // Beep has no volume of its own in the configuration and would be heard at 1. Asking for the
    // group has handed its 0.2 down to the sound, which keeps it when played by its own key.
    EXPECT_HEARD(0.2);
    EXPECT_FALSE(Core::Data()->ContainsPropertyKey("beep_PlayOneSound"));
}

TEST_F(SoundTest, VolumesMultiplyAreSavedAndFollowTheSliders) {
    Source rain = Service().Play("rain");
    // Volumes are held between 0 and 1: 1.5 becomes 1 and the -1 below becomes 0, as the reads
    // after the restart show.
    Service().SetVolume(1.5f);
    Service().SetVolume(-1, Music);
    Service().SetVolume(0.8f, "weather"); // becomes its own volume too
    // The tag's 0.8 and the sound's own volume, now 0.8 instead of 0.3, give 0.64. Halving the
    // effects below makes it 0.32.
    EXPECT_HEARD(0.64);
    Core::Data()->GetProperty<float>("sfxVolume")->SetValue(0.5f);
    EXPECT_HEARD(0.32);
    Core::Data()->GetProperty<bool>("AudioCoreSfxMute")->SetValue(true);
    EXPECT_HEARD(0);

    RestartCore();
    EXPECT_FALSE(rain->IsPlaying());
    EXPECT_EQ(Service().GetVolume(), 1);
    EXPECT_EQ(Service().GetVolume(Music), 0);
    Service().Play("rain");
    EXPECT_HEARD(0);
    Service().SetMute(false, Sfx, 1);
    // A sound played anew starts from its configured 0.3 again, while the volumes of the tag and
    // of the effects were saved. The listen outlasts the fade of one second.
    EXPECT_HEARD(0.3 * 0.8 * 0.5, 1.1);
}

TEST_F(SoundTest, WhileEffectsAreMutedLoopsStartAndOneShotsAreDropped) {
    Service().SetMute(true, Sfx);
    Source engine = Service().GetAudioSource("engine", Create("Car"));
    engine->Play();
    Service().Play("beep", {.playbackEnded = [] { ADD_FAILURE() << "a dropped sound calls nobody"; }});
    // The engine plays on a source that belongs to the car and is not counted here, so 0 means
    // that the beep took none.
    EXPECT_EQ(Service().AudioSourceObjectPool().Active(), 0);
    EXPECT_HEARD(0, 1);
    Service().SetMute(false, Sfx);
    EXPECT_GT(Listen(), 0.6);
}

TEST_F(SoundTest, TheMasterMuteIsSetWhenItsFadeHasEnded) {
    std::vector<bool> told;
    Subscription telling = Service().MutedAllAudio.Add([&](bool muted) { told.push_back(muted); });
    Service().Play("hum");
    RunFrames();
    Service().SetMute(true, 1.0f);
    // About half of the one-second fade has passed. The unmute that follows starts from there and
    // is back at 1 after another half second.
    EXPECT_HEARD(0.5, 0.48);
    Service().SetMute(false, 1.0f);
    EXPECT_HEARD(1, 0.5);
    Service().SetMute(true, 1.0f);
    RunFrames(1, 0.2); // counts as three frames
    // Had the long frame counted in full, 0.2 and 0.86 would exceed the second and nothing would
    // be heard.
    EXPECT_HEARD(0.07, 0.86);
    EXPECT_FALSE(Service().IsMuted());
    EXPECT_TRUE(told.empty());
    EXPECT_HEARD(0, 0.2);
    EXPECT_TRUE(Service().IsMuted());
    // Three calls, but one message: the unmute came before the first fade had ended, so the state
    // had not changed until now.
    EXPECT_EQ(told, std::vector{true});
}

TEST_F(SoundTest, TemporaryMutesAreCounted) {
    Service().Play("hum");
    Service().SetTemporaryMute(true, 0.2f);
    // Both names work on the same count. After two mutes and one unmute it stays silent, and
    // IsMuted does not report this kind of mute.
    Service().SetMuteTemporary(true, 0.2f);
    Service().SetTemporaryMute(false, 0.2f);
    EXPECT_HEARD(0, 1);
    EXPECT_FALSE(Service().IsMuted());
    Service().SetTemporaryMute(false, 0.2f);
    EXPECT_HEARD(1, 0.3);
}

TEST_F(SoundTest, FadesOfTagsAndTypesLeaveOwnVolumesAlone) {
    Source rain = Service().Play("rain");
    Service().SetMute(true, "weather", 0.5f);
    EXPECT_HEARD(0, 0.6);
    EXPECT_TRUE(Service().IsMuted("weather"));
    Service().SetMute(false, "weather", 0.5f);
    EXPECT_HEARD(0.3, 0.6);

    Service().SetMute(true, Sfx, 1);
    EXPECT_HEARD(0.15, 0.48);
    rain->SetTag(""); // the fade of a type reaches only sounds with a tag
    // Without its tag the sound leaves the running fade and jumps back to 0.3. Once the fade is
    // over the mute itself applies, and that reaches it without a tag.
    EXPECT_HEARD(0.3);
    EXPECT_HEARD(0, 0.6);
}

TEST_F(SoundTest, ASourceHasOneFadeAtATime) {
    Source hum = Service().GetAudioSource("hum");
    hum->SetVolume(0.6f);
    RunFrames();
    hum->FadeIn(1);
    EXPECT_HEARD(0.3, 0.48);
    hum->FadeOut(1);
    // The new fade begins at the 0.3 just reached and takes its full second, so half of it leaves
    // 0.15.
    EXPECT_HEARD(0.15, 0.48);
    hum->FadeIn(0.2f);
    // Two seconds are longer than the replaced fade out would have needed; it neither lowers nor
    // stops the sound any more.
    EXPECT_HEARD(0.6, 2);
    hum->FadeOut(1);
    EXPECT_HEARD(0, 1.1);
    EXPECT_FALSE(hum->IsPlaying());
    hum->Play();
    // The fade out stopped the source but left its volume of 0.6 as it was.
    EXPECT_HEARD(0.6);
    hum->FadeOut(0);
    EXPECT_HEARD(0);
    EXPECT_FALSE(hum->IsPlaying());
}

TEST_F(SoundTest, ASoundFollowsItsObjectAndLeavesWithIt) {
    Handle<SceneObject> car = Create("Car");
    Handle<ICoreAudioSource> managed = Service().Play("engine", car);
    car->Transform().SetPosition({-2, 0, 0});
    float near = Listen();
    // The engine's minDistance is 2, so at 4 the level is half of what it was at 2.
    car->Transform().SetPosition({-4, 0, 0});
    RunFrames(2);
    Sounds::Level far = Sounds::Heard();
    EXPECT_NEAR(far.Both() / near, 0.5, 0.025);
    EXPECT_GT(far.left, 10 * far.right);

    Handle<SceneObject> holder = managed->PivRel();
    managed->Stop();
    RunFrames();
    // A frame after the stop the holder is back under the pool's own object.
    EXPECT_EQ(holder->Parent(), Service().AudioPivRelObjectPool().PivRel());

    bool hasEnded = false;
    managed = Service().Play("engine", {.pivRel = car, .playbackEnded = [&] { hasEnded = true; }});
    Handle<ICoreAudioSource> owned = Service().GetAudioSource("engine", car);
    Source deleted = Service().GetAudioSource("hum");
    // Watches the source apart from the handle given to DeleteCoreAudioSource, and has to read
    // empty afterwards.
    Handle<ICoreAudioSource> wasDeleted = deleted;
    deleted->Play();
    Service().DeleteCoreAudioSource(deleted);
    car->Destroy();
    EXPECT_HEARD(0, 0.1);
    EXPECT_TRUE(hasEnded);
    EXPECT_FALSE(managed || owned || wasDeleted);
    EXPECT_EQ(Service().AudioPivRelObjectPool().Active(), 0);
}

TEST_F(SoundTest, TheListenerOutlivesItsCar) {
    Handle<SceneObject> car = Create("Car");
    car->Transform().SetPosition({100, 0, 0});
    Core::GetService<DynamicAudioListener>()->BindToObject(car);
    Service().Play("engine", Create("Fountain"));
    // The listener has gone with the car to 100 units away, far beyond the engine's maxDistance of
    // 20. Destroying the car must bring it back into the core's scene, near the fountain.
    EXPECT_HEARD(0);
    car->Destroy();
    EXPECT_GT(Listen(0.1), 0.6);
    EXPECT_EQ(&AudioListener::Current()->Scene(), Core::Scene().Get());
}

TEST_F(SoundTest, AnOwnMixerGroupGoesBeforeTheGlobalOne) {
    Ref<AudioGroup> half = Make<AudioGroup>();
    half->volume = 0.5f;
    Service().Play("hum");
    // An empty group given on purpose counts as an own choice, so the global half does not apply:
    // 0.5 and 1 make 1.5. After the reset both are halved.
    Source own = Service().Play("hum", {.mixerGroup = Ref<AudioGroup>()});
    Service().SetGlobalAudioMixerGroup(half);
    EXPECT_HEARD(1.5);
    own->ResetAudioMixerGroup();
    EXPECT_HEARD(1);
    Service().ResetOutputAudioMixerGroup();
    EXPECT_HEARD(2);
}

TEST_F(SoundTest, BundlesAreLoadedOnceAndAlwaysCallBack) {
    auto bundleWith = [](const std::string& folder, ByteView horn) {
        Sounds::Add(folder + "/assets/sfx/horn.wav", horn);
        // The text file only serves to get the path of the folder, which is opened as the bundle.
        return AudioBundle::Open(Sounds::Add(folder + "/readme.txt", {}).parent_path());
    };
    Ref<AudioBundle> good = bundleWith("good", Tone(1));
    std::vector<IAudioService::Keys> answers;
    for (const Ref<AudioBundle>& bundle : {bundleWith("broken", AsBytes("no sound")), good, good}) {
        Service().LoadAssetBundleSoundsAsync(bundle, [&](const auto& keys) { answers.push_back(keys); });
    }
    Expect("Duplicated keys: 'horn'");
    RunUntil([&] { return answers.size() == 3; });
    IAudioService::Keys horn = std::vector<std::string>{"horn"};
    // One answer for each request, in their order: the broken bundle gives nothing, the good one
    // its key, and the repeated one nothing, since horn is taken.
    EXPECT_EQ(answers, (std::vector<IAudioService::Keys>{std::nullopt, horn, std::nullopt}));

    Expect("Duplicated keys: horn.");
    EXPECT_FALSE(Service().LoadAssetBundleSounds(good));
    Service().Play("horn");
    Service().UnloadAssetBundleSounds(horn);
    // Unloading does not cut off a horn that is playing, and it frees the key for the load below.
    EXPECT_HEARD(1, 0.5);
    EXPECT_EQ(Service().LoadAssetBundleSounds(good), horn);
}

// Built on CoreTest, so that the delivered configuration is used and not the small one of
// SoundTest.
TEST_F(CoreTest, EveryDeliveredSoundIsHeard) {
    AudioOutput::Use(AudioOutput::Kind::Capture);
    StartCore();
    auto config = Core::Config()->GetDeserializedPropertyTree<AudioConfigNode>(AudioConfigNode::ConfigKey);
    EXPECT_FALSE(config->Resolve(config->predefinedSounds.buttonClick.key).empty());
    for (const SoundData& sound : config->soundsData) {
        Source source = Core::Audio()->Play(sound.key);
        RunSeconds(1);
        source->Stop();
        // The sound is stopped and a frame run before it is judged, so that it does not play on
        // into the second of the next one.
        RunFrames();
        EXPECT_GT(std::ranges::max(AudioOutput::TakeCaptured()), 0.02) << sound.key;
    }
}

} // namespace
} // namespace Nembrio::Audio
