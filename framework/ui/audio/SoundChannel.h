#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/Routine.h"
#include "framework/core/properties/SmartProperty.h"

namespace Nembrio::Audio {

// A volume and a mute that sounds share: all of them, those of a type, or those of a tag.
class SoundChannel final : public engine::Described {
    DESCRIBED(SoundChannel)

public:
    // A fade-out ends when it has come down to `silence`. A fade takes no step longer than so many frames.
    SoundChannel(engine::Ref<SmartProperty<float>> volume, engine::Ref<SmartProperty<bool>> muted,
                 float silence, int longestStepInFrames);

    // Settings write these two directly.
    const engine::Ref<SmartProperty<float>> volume;
    const engine::Ref<SmartProperty<bool>> muted;
    engine::Event<> Changed; // the level or the fade

    float Level() const { return muted->Value() ? 0 : engine::Clamp01(volume->Value()); }
    float Fade() const { return fade; } // below 1 on the way into or out of the mute

    // With a fade, the flag is set after the sound is gone and cleared before it comes back.
    void SetMute(bool isMuted, float fadeTime);
    void Close();

private:
    engine::Routine FadeOut(float fadeTime);
    engine::Routine FadeIn(float fadeTime);
    void Settle(bool isMuted);
    void SetFade(float factor);
    float Step() const; // seconds

    float silence;
    int longestStepInFrames;
    float fade = 1;
    engine::RunningRoutine fading;
};

} // namespace Nembrio::Audio
