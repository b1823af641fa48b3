/*
 * Drives audio sources through simulated frames and checks both what they report and what reaches
 * the output. In the AudioTest cases the output is a capture, so known tones and ramps can be
 * measured by level, by place in the clip or by the step between samples. CardTest plays through
 * OpenAL's file writer in real time instead, so that a card can appear and vanish. A frame lasts
 * 0.02 s where no other length is given, and many expected times are sums of such frames.
 */
#include "tests/engine/audio/AudioTest.h"

#include <fcntl.h>
#include <unistd.h>

namespace engine {
namespace {

using enum AudioOutput::Kind;
using Sounds::Rate;
using Sounds::Tone;

// Both channels rise from 0 to a half: what is heard tells how far the clip has come.
std::vector<float> Ramp(double seconds) {
    std::vector<float> values(2 * std::size_t(seconds * Rate));
    for (std::size_t i = 0; i < values.size(); ++i) values[i] = float(i / 2) / float(values.size());
    return values;
}

double HeardOfRamp(double seconds) {
    // The last sample v stands for v * 2 of the clip: in a clip of 2 s, 0.1 heard means 0.4 s.
    // Something must have been captured before, and the source must play at full volume.
    return AudioOutput::TakeCaptured().back() * 2 * seconds;
}

float LargestStep(const std::vector<float>& mix) {
    float largest = 0;
    // Channels are interleaved, so the neighbour in the same channel is two places back.
    for (std::size_t i = 2; i < mix.size(); ++i) largest = std::max(largest, std::abs(mix[i] - mix[i - 2]));
    return largest;
}

TEST_F(AudioTest, SoundsAreHeardWhereTheyStand) {
    for (int channels : {1, 2}) {
        SCOPED_TRACE(channels);
        listener->Transform().SetAngles({0, 0, 0});
        Handle<AudioSource> tone = Play(ClipOf(Tone(1, channels), channels), true);
        tone->spatialBlend = 1;
        tone->minDistance = 2;
        tone->maxDistance = 20;
        tone->dopplerLevel = 0;
        auto at = [&](float x) {
            tone->Transform().SetPosition({x, 0, 0});
            return Listen();
        };
        float near = at(2).Both();
        // Beyond minDistance the level falls as 2 / x, which gives a half at 4.
        EXPECT_NEAR(at(4).Both() / near, 0.5, 0.025);
        EXPECT_GT(at(4).right, 10 * at(4).left);
        EXPECT_EQ(at(20).Both(), 0);
        EXPECT_NEAR(at(0.1f).left / at(0.1f).right, 1, 0.02);
        tone->rollOff = RollOff::Linear;
        // Linear runs from 1 at distance 2 to 0 at 20: (20 - 11) / 18 is a half.
        EXPECT_NEAR(at(11).Both() / near, 0.5, 0.025);
        listener->Transform().SetAngles({0, 180, 0});
        EXPECT_GT(at(4).left, 10 * at(4).right);
        AudioListener::SetMirrored(true);
        EXPECT_GT(at(4).right, 10 * at(4).left);
        AudioListener::SetMirrored(false);
        tone->Stop();
    }
}

TEST_F(AudioTest, TheListenerEnabledLastCountsAndItsPlaceStays) {
    Handle<AudioSource> tone = Play(ClipOf(Tone(1)), true);
    tone->spatialBlend = 1;
    tone->Transform().SetPosition({4, 0, 0});
    Handle<SceneObject> other = Create();
    other->Transform().SetPosition({8, 0, 0});
    other->Add<AudioListener>();
    EXPECT_GT(Listen().left, 0.2);
    listener->SetEnabled(false);
    other->DestroyNow();
    // With neither listener active the place at x = 8 stays in use, so the tone at 4 is still to
    // the left.
    EXPECT_GT(Listen().left, 0.2);
    listener->SetEnabled(true);
    EXPECT_GT(Listen().right, 0.2);
}

TEST_F(AudioTest, PlainSoundsFollowVolumeGroupMuteAndPan) {
    Handle<AudioSource> tone = Play(ClipOf(Tone(1, 2), 2), true);
    EXPECT_NEAR(Listen().Both(), 1, 0.01);
    tone->SetVolume(0.5f);
    tone->group = Make<AudioGroup>();
    tone->group->volume = 0.4f;
    EXPECT_NEAR(Listen().Both(), 0.2, 0.01);
    tone->stereoPan = -1;
    EXPECT_LT(Listen().right, 0.001);
    tone->SetClip(ClipOf(Tone(1)));
    tone->Play();
    EXPECT_GT(Listen().left, 100 * Listen().right);
    tone->mute = true;
    EXPECT_EQ(Listen().Both(), 0);
    EXPECT_TRUE(tone->IsPlaying());
}

TEST_F(AudioTest, ASoundEndsOnTimeWithOrWithoutAVoice) {
    Ref<AudioClip> second = ClipOf(Tone(1));
    auto expectHalfASecond = [&] {
        Handle<AudioSource> tone = Play(second);
        tone->SetPitch(2);
        tone->SetVolume(0.5f);
        // 24 frames of 0.02 s at double pitch reach 0.96 s of the 1 s clip; the 25th reaches its
        // end and puts the time back to 0.
        RunFrames(24);
        EXPECT_TRUE(tone->IsPlaying());
        EXPECT_NEAR(tone->Time(), 0.96, 0.001);
        RunFrames(1);
        EXPECT_FALSE(tone->IsPlaying());
        EXPECT_EQ(tone->Time(), 0);
    };
    Clock::SetTimeScale(0);
    expectHalfASecond();

    Ref<AudioClip> silence = ClipOf(Tone(1, 1, 0));
    // These loops take up the voices, so the next tone runs without one and must keep time
    // unheard.
    for (int i = 0; i < 200; ++i) Play(silence, true);
    RunFrames();
    AudioOutput::TakeCaptured();
    expectHalfASecond();
    EXPECT_EQ(std::ranges::max(AudioOutput::TakeCaptured()), 0);

    Handle<AudioSource> important = Play(second);
    important->SetVolume(0.1f);
    important->priority = 0;
    EXPECT_GT(Listen().Both(), 0.05);

    AudioOutput::Use(Silence);
    expectHalfASecond();
}

TEST_F(AudioTest, ASoundMayFadeAfterItsObjectIsGone) {
    Handle<AudioSource> tone = Play(ClipOf(Tone(1)), true);
    tone->release = 0.4f;
    const float usual = Listen().Both();
    tone->Object().DestroyNow();
    RunSeconds(0.2);
    AudioOutput::TakeCaptured();
    // The two frames of Listen cover 0.2 s to 0.24 s of the 0.4 s fade, where the level falls from
    // 0.5 to 0.4, so about 0.45 is expected.
    EXPECT_NEAR(Listen().Both() / usual, 0.45, 0.1);
    RunSeconds(0.2);
    AudioOutput::TakeCaptured();
    EXPECT_EQ(Listen().Both(), 0);
}

TEST_F(AudioTest, PausesHoldASoundWhereItIs) {
    Handle<AudioSource> tone = Play(ClipOf(Tone(1)));
    struct Case {
        std::function<void(bool)> hold;
        bool stillPlays;
    };
    Case cases[] = {
        {AudioListener::SetPaused, true},
        {[](bool held) { held ? application.Pause() : application.Resume(); }, true},
        {[&](bool held) { tone->SetPitch(held ? 0 : 1); }, true},
        {[&](bool held) { held ? tone->Pause() : tone->Resume(); }, false},
    };
    for (const Case& one : cases) {
        tone->Play();
        RunSeconds(0.5);
        one.hold(true);
        RunSeconds(10);
        EXPECT_EQ(Sounds::Heard().Both(), 0);
        EXPECT_EQ(tone->IsPlaying(), one.stillPlays);
        EXPECT_NEAR(tone->Time(), 0.5, 0.001);
        one.hold(false);
        RunSeconds(0.48);
        // Heard is used without Listen, whose two frames would add 0.04 s to the 0.98 s reached
        // and run past the end.
        EXPECT_GT(Sounds::Heard().Both(), 0.5);
        RunFrames();
        EXPECT_FALSE(tone->IsPlaying());
    }
    AudioListener::SetPaused(true);
    tone->ignoresListenerPause = true;
    tone->Play();
    EXPECT_GT(Listen().Both(), 0.5);
}

TEST_F(AudioTest, ShortAndLongClipsSeekLoopAndPlayBackwards) {
    for (double seconds : {2.0, 12.2}) {
        SCOPED_TRACE(seconds);
        Handle<AudioSource> ramp = Play(ClipOf(Ramp(seconds), 2));
        EXPECT_EQ(ramp->Clip()->IsStreamed(), seconds > 10);
        auto expectAt = [&](double time) {
            EXPECT_NEAR(ramp->Time(), time, 0.002);
            EXPECT_NEAR(HeardOfRamp(seconds), time, 0.01);
        };
        // Backwards from time 0 means from the end of the clip.
        ramp->SetPitch(-1);
        RunSeconds(0.6);
        expectAt(seconds - 0.6);
        ramp->SetPitch(1);
        ramp->SetLoop(true);
        // From 0.6 s before the end, 1.4 s forward cross the seam and come to 0.8 s.
        RunSeconds(1.4);
        expectAt(0.8);
        ramp->SetTime(1.5f);
        ramp->SetLoop(false);
        RunSeconds(seconds - 1.6);
        expectAt(seconds - 0.1);
        ramp->SetPitch(-2);
        RunSeconds(seconds / 2);
        EXPECT_FALSE(ramp->IsPlaying());
        // A clip that ends backwards rests on its last sample, where one that ends forwards rests
        // at 0.
        EXPECT_EQ(ramp->TimeInSamples(), ramp->Clip()->Samples() - 1);
    }
}

TEST_F(AudioTest, AStreamThatRanDryHasNotEnded) {
    Handle<AudioSource> song = Play(ClipOf(Ramp(12), 2));
    // One frame of 6 s outruns what the stream has ready; the gap must not be taken for the end of
    // the song.
    RunFrames(1, 6);
    EXPECT_TRUE(song->IsPlaying());
    float time = song->Time();
    RunSeconds(1);
    EXPECT_NEAR(HeardOfRamp(12), time + 1, 0.01);
}

TEST_F(AudioTest, NothingClicksOrCrackles) {
    for (double seconds : {1.0, 11.0}) {
        Handle<AudioSource> tone = Play(ClipOf(Tone(seconds, 2), 2), true);
        for (int i = 0; i < 10; ++i) {
            // Frames of 0.0173 s let the pauses fall at varied points of the wave. The tenth round
            // resumes, so the tone plays on afterwards.
            RunFrames(3, 0.0173);
            i % 2 ? tone->Resume() : tone->Pause();
        }
        RunSeconds(seconds);
        tone->Stop();
        RunSeconds(0.5);
        EXPECT_LT(LargestStep(AudioOutput::TakeCaptured()), 0.02) << seconds; // the tone's own is 0.016
    }

    Ref<AudioClip> loud = ClipOf(Tone(1, 1, 0.9f));
    for (int i = 0; i < 30; ++i) Play(loud);
    RunSeconds(0.5);
    std::vector<float> mix = AudioOutput::TakeCaptured();
    EXPECT_LE(std::ranges::max(mix), 1.001);
    // The first 1000 sample pairs are left out, while the level is still settling. A wave cut flat
    // at 1 would have far steeper flanks.
    EXPECT_LT(LargestStep({mix.begin() + 2000, mix.end()}), 0.08); // still the wave, not cut off
}

TEST_F(AudioTest, WhatComesNearerSoundsHigherUnlessItWasPutThere) {
    Handle<AudioSource> tone = Play(ClipOf(Tone(9)));
    tone->spatialBlend = 1;
    tone->Transform().SetPosition({0, 0, 400});
    auto speedWhenComing = [&](float metresPerSecond) {
        float before = 0;
        for (int frame = 0; frame < 40; ++frame) {
            before = tone->Time();
            tone->Transform().Move({0, 0, -0.02f * metresPerSecond});
            RunFrames();
        }
        return (tone->Time() - before) / 0.02;
    };
    // Sound travels at 343 m/s, so an approach at a tenth of that speeds up the clip by 1 / (1 -
    // 0.1).
    EXPECT_NEAR(speedWhenComing(34.3f), 1 / 0.9, 0.01);
    // 200 m/s is 4 m in one frame, which counts as being put there, so the pitch stays.
    EXPECT_NEAR(speedWhenComing(200), 1, 0.01);
}

TEST_F(AudioTest, ASourceStopsWhenSwitchedOffAndStartsOnlyWhenAskedTo) {
    Sounds::Add("Test/tone.wav", Sounds::Wav(Tone(1)));
    Handle<SceneObject> object = FromText(R"(<template><object name="Horns">
        <AudioSource clip="Test/tone"/><AudioSource clip="Test/tone" playsWhenActivated="true"/>
    </object></template>)");
    std::vector<Handle<AudioSource>> sources = object->GetAll<AudioSource>();
    EXPECT_FALSE(sources[0]->IsPlaying());
    EXPECT_TRUE(sources[1]->IsPlaying());
    sources[0]->Play();
    object->SetActive(false);
    // Play on an inactive object starts nothing, neither now nor when the object is active again;
    // playsWhenActivated is what brings the other source back.
    sources[0]->Play();
    EXPECT_EQ(Listen().Both(), 0);
    object->SetActive(true);
    EXPECT_FALSE(sources[0]->IsPlaying());
    EXPECT_GT(Listen().Both(), 0.5);
    object->Destroy();
    RunFrames();
    EXPECT_EQ(Listen().Both(), 0);
}

// The library's file writer stands for a card: it mixes in real time, and is gone once it cannot write.
class CardTest : public EngineTest {
protected:
    CardTest() {
        Path settings = folders.data / "card.conf";
        EXPECT_TRUE(WriteText(settings, "drivers = wave\n[wave]\nfile = " + file.string() + "\n"));
        // Has to be set before Use(Card), since the library reads its settings when it starts.
        setenv("ALSOFT_CONF", settings.c_str(), true);
        AudioOutput::Use(Card);
    }

    Handle<AudioSource> Play(double seconds) {
        Handle<AudioSource> source = Create()->Add<AudioSource>();
        source->SetClip(AudioClip::FromFile(Sounds::Add("tone.wav", Sounds::Wav(Tone(seconds)))));
        source->Play();
        return source;
    }
    // In frames that take no time of the engine's.
    void WaitFor(const std::function<bool()>& condition) { WaitUntil(condition, 0); }
    void PlugIn() {
        ASSERT_TRUE(MakeFolder(file.parent_path()));
        WaitFor([&] {
            // Frames take time only until the card is found, so that the engine gets to look for
            // it again.
            if (!AudioOutput::HasCard()) RunFrames(1, 0.05);
            return AudioOutput::HasCard();
        });
    }
    void PullOut() {
        for (const auto& link : std::filesystem::directory_iterator("/proc/self/fd")) {
            std::error_code error;
            // Each descriptor open on the mix is pointed at /dev/full, where writes fail as on a
            // full disk, while its number stays valid for the library. Entries that cannot be
            // compared only set error and are passed over.
            if (equivalent(link, file, error))
                dup2(open("/dev/full", O_WRONLY), std::stoi(link.path().filename()));
        }
        Delete(file.parent_path());
        WaitFor([] { return !AudioOutput::HasCard(); });
    }

    Path file = folders.data / "card" / "mix.wav";
};

TEST_F(CardTest, WithACardTheVoiceTellsTheTime) {
    PlugIn();
    Handle<AudioSource> tone = Play(1);
    tone->SetPitch(2);
    auto start = std::chrono::steady_clock::now();
    WaitFor([&] { return !tone->IsPlaying(); });
    double seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    // One second at double pitch takes about 0.5 s. The engine's clock stands still in WaitFor, so
    // it is the voice that ended the tone.
    EXPECT_GT(seconds, 0.4);
    EXPECT_LT(seconds, 0.95);
}

TEST_F(CardTest, ASongGoesOnWhileTheCardIsAway) {
    PlugIn();
    Handle<AudioSource> song = Play(60);
    WaitFor([&] { return song->Time() > 0.1; });
    PullOut();
    // How far the song is ahead of the clock. If it goes on by the clock without a card, this
    // still holds after 20 s.
    double lead = song->Time() - Clock::RealTime();
    RunSeconds(20);
    EXPECT_FALSE(AudioOutput::HasCard());
    PlugIn();
    float time = song->Time();
    EXPECT_NEAR(time, Clock::RealTime() + lead, 0.1);
    WaitFor([&] { return song->Time() > time + 0.1; });
}

TEST_F(EngineTest, WithoutASoundCardNothingIsPrinted) {
    testing::internal::CaptureStderr();
    AudioOutput::Use(Card);
    for (int i = 0; i < 30; ++i) {
        RunFrames(1, 1);
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
}

} // namespace
} // namespace engine
