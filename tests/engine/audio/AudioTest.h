/*
 * Gives sound tests a listener and short ways to make, play and measure clips. Listen runs two
 * frames of its own, so calling it also moves the playing sounds on by 0.04 s.
 */
#pragma once

#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioSource.h"
#include "tests/support/EngineTest.h"
#include "tests/support/Sounds.h"

namespace engine {

// A listener at the origin that looks along +z, and a capture of what it hears.
class AudioTest : public EngineTest {
protected:
    AudioTest() { AudioOutput::Use(AudioOutput::Kind::Capture); }

    Ref<AudioClip> ClipOf(std::span<const float> values, int channels = 1) {
        // A new name for each clip keeps its file from being replaced while an earlier clip may
        // still read it.
        std::string name = std::to_string(++clipCount) + ".wav";
        return AudioClip::FromFile(Sounds::Add(name, Sounds::Wav(values, channels)));
    }
    Handle<AudioSource> Play(const Ref<AudioClip>& clip, bool loops = false) {
        Handle<AudioSource> source = Create()->Add<AudioSource>();
        source->SetClip(clip);
        source->SetLoop(loops);
        source->Play();
        return source;
    }
    Sounds::Level Listen() {
        RunFrames(2);
        return Sounds::Heard();
    }

    Handle<AudioListener> listener = Create("Ears")->Add<AudioListener>();
    int clipCount = 0;
};

} // namespace engine
