/*
 * Moves a shared volume in and out of its mute. SetMute stops a running fade, then either settles
 * at once or starts a routine that shifts the fade factor frame by frame. Changed is raised on
 * each step and when the volume or the flag reports a change, so that listeners can read Level and
 * Fade anew.
 */
#include "framework/ui/audio/SoundChannel.h"

#include "engine/base/Clock.h"

namespace Nembrio::Audio {

using namespace engine;

DESCRIBE(SoundChannel) {}

SoundChannel::SoundChannel(Ref<SmartProperty<float>> volume, Ref<SmartProperty<bool>> muted, float silence,
                           int longestStepInFrames)
    : volume(volume), muted(muted), silence(silence), longestStepInFrames(std::max(1, longestStepInFrames)) {
    volume->ValueChanged.Add(this, [this](float) { Changed.Raise(); });
    muted->ValueChanged.Add(this, [this](bool) { Changed.Raise(); });
}

void SoundChannel::SetMute(bool isMuted, float fadeTime) {
    fading.Stop();
    // Written this way round so that a NaN also settles at once.
    if (!(fadeTime > 0)) return Settle(isMuted);
    if (isMuted) {
        fading = Start(FadeOut(fadeTime));
        return;
    }
    // A muted channel starts from nothing. After an interrupted fade-out the flag is still clear,
    // and the fade goes on from where it was.
    if (muted->Value()) fade = 0;
    fading = Start(FadeIn(fadeTime));
    muted->SetValue(false); // last, because who hears of it may mute again
}

void SoundChannel::Close() {
    fading.Stop();
    EndLife();
}

Routine SoundChannel::FadeOut(float fadeTime) {
    for (float start = fade; fade > silence;) {
        // Steps are shares of the starting value, so a fade-out begun at 0.5 falls at half the
        // speed of one begun at 1.
        SetFade(fade - start * Step() / fadeTime);
        co_await NextFrame();
    }
    Settle(true);
}

Routine SoundChannel::FadeIn(float fadeTime) {
    while (fade < 1) {
        SetFade(fade + Step() / fadeTime);
        co_await NextFrame();
    }
}

// The flag alone keeps the silence, so that a setting that clears it brings the sound back.
void SoundChannel::Settle(bool isMuted) {
    fade = 1;
    // If the flag is about to change, nothing is raised yet: listeners would read the full fade
    // together with the old flag.
    if (muted->Value() == isMuted) Changed.Raise();
    muted->SetValue(isMuted);
}

void SoundChannel::SetFade(float factor) {
    fade = Clamp01(factor);
    Changed.Raise();
}

float SoundChannel::Step() const {
    // With 3 frames and a cap of 60, a frame that hangs for 0.5 s still counts as 0.05 s.
    return std::min(Clock::UnscaledFrameTime(), float(longestStepInFrames) / Clock::FrameRateCap());
}

} // namespace Nembrio::Audio
