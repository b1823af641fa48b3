/*
 * Fades one shared song in and out according to how many votes there are for it. Each component
 * turns its window's events into votes, while the count, the source and both fades belong to all
 * components together. When a song ends, its source is deleted and Music() fetches another under
 * the same key.
 */
#include "game/audio/PlayBackgroundMusic.h"

#include "engine/base/MainThread.h"
#include "framework/core/Core.h"
#include "framework/ui/audio/ICoreAudioSource.h"
#include "framework/ui/windows/Window.h"

namespace Lotmark {

using namespace engine;
using Nembrio::Audio::ICoreAudioSource;

namespace {

constexpr double startDelay = 0.05; // seconds of game time

int windowsPlaying = 0;
Ref<ICoreAudioSource> music;
float initialVolume = 0; // every fade goes to it or from it
Subscription songEnded;
RunningRoutine fadingIn;
RunningRoutine fadingOut;

// The step is a share of initialVolume, so a fade lasts fadeTime for loud and quiet songs alike.
// With a volume of 0.8, a fade of 1.3 s and a frame of 0.013 s, each step is 0.008, which makes
// 100 steps.
void MoveVolume(float target, float fadeTime) {
    music->SetVolume(
        MoveTowards(music->Volume(), target, initialVolume * Clock::UnscaledFrameTime() / fadeTime));
}

Routine FadeIn(float fadeTime) {
    music->SetVolume(0);
    co_await Seconds(startDelay);
    music->Play();
    while (music->Volume() < initialVolume) {
        MoveVolume(initialVolume, fadeTime);
        co_await NextFrame();
    }
}

Routine FadeOutPause(float fadeTime) {
    while (music->Volume() > 0) {
        MoveVolume(0, fadeTime);
        co_await NextFrame();
    }
    music->Pause();
    // The source is paused by now, so the full volume returns unheard.
    music->SetVolume(initialVolume);
}

// Each time the key is asked for, it is another song's turn. One that ends while it fades out stays the last.
void PlayNextSong() {
    if (!music || !music->PivRel() || !music->Clip()) return; // it left with its services, or has no file
    // Music() returns the old source for as long as its PivRel() is there, so it must go first.
    Core::Audio()->DeleteCoreAudioSource(music);
    if (PlayBackgroundMusic::Music() && windowsPlaying > 0) music->Play();
}

void SwitchOn() {
    if (!PlayBackgroundMusic::Music() || fadingIn.IsRunning()) return;
    // A fade-out that is cut short leaves the song playing at part of its volume. The pause makes
    // the test below start a fresh fade-in.
    if (fadingOut.IsRunning()) {
        fadingOut.Stop();
        music->Pause();
    }
    if (!music->IsPlaying()) fadingIn = Start(FadeIn(PlayBackgroundMusic::fadeInTime));
}

void SwitchOff() {
    fadingIn.Stop();
    if (!music || !music->IsPlaying() || fadingOut.IsRunning()) return;
    fadingOut = Start(FadeOutPause(PlayBackgroundMusic::fadeOutTime));
}

} // namespace

DESCRIBE(PlayBackgroundMusic) {
    c.Base<Component>();
    c.METHOD(EnableMusic).METHOD(DisableMusic).Method("Destroy", &PlayBackgroundMusic::Detach);
}

Ref<ICoreAudioSource> PlayBackgroundMusic::Music() {
    if (music && music->PivRel()) return music;
    // There is none yet, or it left with the services that made it.
    fadingIn.Stop();
    // Both fades use the shared pointer, which the next line may set to null.
    fadingOut.Stop();
    music = Core::Audio() ? Core::Audio()->GetAudioSource("menuBGMusic") : nullptr;
    if (!music) return nullptr;
    music->PivRel()->KeepForGood();
    initialVolume = music->Volume();
    // Posted, not called directly, because PlayNextSong deletes the very source that raises this
    // event.
    songEnded = music->SoundPlaybackStopped.Add([] { Post(PlayNextSong); });
    return music;
}

void PlayBackgroundMusic::EnableMusic() {
    ++windowsPlaying;
    SwitchOn();
}

void PlayBackgroundMusic::DisableMusic() {
    windowsPlaying = std::max(0, windowsPlaying - 1);
    if (windowsPlaying == 0) SwitchOff();
}

void PlayBackgroundMusic::OnCreated() {
    Handle<Nembrio::UI::Window> window = Get<Nembrio::UI::Window>();
    Check(bool(window), "PlayBackgroundMusic needs a window on its object");
    shown = window->Shown.Add({this, &PlayBackgroundMusic::OnShown});
    hidden = window->Hidden.Add({this, &PlayBackgroundMusic::OnHidden});
}

// The subscriptions end first, so no new vote can come in. A second call finds no votes and
// changes nothing.
void PlayBackgroundMusic::Detach() {
    shown.End();
    hidden.End();
    while (votes > 0) OnHidden();
}

void PlayBackgroundMusic::OnShown() {
    ++votes;
    EnableMusic();
}

void PlayBackgroundMusic::OnHidden() {
    votes = std::max(0, votes - 1);
    DisableMusic();
}

} // namespace Lotmark
