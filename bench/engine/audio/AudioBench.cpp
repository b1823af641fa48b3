/*
 * Times whole frames in which 400 looping sources change volume, pitch and place. All of them play
 * one generated clip, and a listener hears them. Frames run untimed until the output has its card
 * and five seconds of game time have passed; only then does the measuring begin.
 */
#include "bench/support/Allocations.h"
#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioSource.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scene.h"
#include "tests/support/Sounds.h"

#include <unistd.h>

namespace {

using namespace engine;

// A frame in which 400 moving sources get a new volume and pitch. The card is one that mixes into nothing.
void FrameOf400Sources(benchmark::State& state) {
    // Has to come before OpenAL Soft chooses its driver.
    setenv("ALSOFT_DRIVERS", "null", true);
    Registry::DescribeAll();
    Path file = std::filesystem::temp_directory_path() / ("audio-bench-" + std::to_string(getpid()));
    WriteBytes(file, Sounds::Wav(Sounds::Tone(1)));
    Ref<AudioClip> tone = AudioClip::FromFile(file);
    Delete(file);
    Handle<Scene> scene = scenes.Create("Bench");
    scene->Create("Ears")->Add<AudioListener>();
    std::vector<Handle<AudioSource>> sources;
    for (int i = 0; i < 400; ++i) {
        Handle<AudioSource> source = sources.emplace_back(scene->Create("Car")->Add<AudioSource>());
        source->spatialBlend = 1;
        source->SetClip(tone);
        source->SetLoop(true);
        source->Play();
    }
    float time = 0;
    auto frame = [&] {
        time += 0.02f;
        // Each source is 0.37 further along the wave than the one before, so they differ within a
        // frame.
        for (float phase = time; const Handle<AudioSource>& source : sources) {
            float wave = PingPong(phase += 0.37f, 1);
            source->SetVolume(wave);
            source->SetPitch(1 + wave);
            source->Transform().SetLocalPosition({30 * wave, 0, 10});
        }
        Frame::Run(0.02);
    };
    while (!AudioOutput::HasCard() || time < 5) frame();
    {
        // Lives in a block of its own, so that it spans the timed frames but neither the warm-up
        // nor the unloading.
        Allocations allocations(state);
        for (auto _ : state) frame();
    }
    scenes.Unload(scene);
    Frame::Run(0.02);
}
BENCHMARK(FrameOf400Sources)->Unit(benchmark::kMicrosecond);

} // namespace
