/*
 * Measures audio on a real output path whose driver discards the sound: first the cost of writing
 * volume and pitch to many sources, then the longest frame while music starts. Both hold a fixture
 * that switches the output to the card and back to silence. It is declared before the sources, so
 * it is destroyed after them.
 */
#include "bench/support/Allocations.h"
#include "bench/support/RunningCore.h"
#include "engine/audio/AudioOutput.h"
#include "engine/scene/Resources.h"
#include "framework/ui/audio/ICoreAudioSource.h"

namespace Nembrio::Audio {

namespace {

using namespace engine;

// The delivered sounds, on a card that mixes into nothing.
struct DeafCard {
    DeafCard() {
        // OpenAL Soft reads this variable when it starts up, so it has to be set before the card
        // is opened.
        setenv("ALSOFT_DRIVERS", "null", true);
        StartCoreOnce();
        AudioOutput::Use(AudioOutput::Kind::Card);
        while (!AudioOutput::HasCard()) Frame::Run(0.02);
    }
    ~DeafCard() { AudioOutput::Use(AudioOutput::Kind::Silence); }
};

void StepThatWrites400Sources(benchmark::State& state) {
    DeafCard card;
    std::vector<IAudioService::Source> sources;
    for (int i = 0; i < 400; ++i) sources.emplace_back(Core::Audio()->GetAudioSource("engineIdle"))->Play();
    float level = 0;
    {
        Allocations allocations(state);
        for (auto _ : state) {
            // Switches between 0 and 1, and the pitch with it between 1 and 2, so no write repeats
            // the value before it.
            level = 1 - level;
            for (const IAudioService::Source& source : sources) {
                source->SetVolume(level);
                source->SetPitch(1 + level);
            }
        }
    }
    for (IAudioService::Source& source : sources) Core::Audio()->DeleteCoreAudioSource(source);
    Frame::Run(0.02);
}
BENCHMARK(StepThatWrites400Sources)->Unit(benchmark::kMicrosecond); // below 500

// Its time is that of the longest frame, from the request until the music has played for a quarter second.
void LongestFrameWhileMusicStarts(benchmark::State& state) {
    using Watch = std::chrono::steady_clock;
    DeafCard card;
    for (auto _ : state) {
        // Taken before the request, so the first measured frame includes the call to Play. Later
        // it is taken again after the sleep, which keeps the pause out of the frame times.
        Watch::time_point start = Watch::now();
        IAudioService::Source music = Core::Audio()->Play("menuBGMusic");
        std::chrono::duration<double> longest{};
        for (; music->Time() < 0.25; start = Watch::now()) {
            Frame::Run(0.01);
            longest = std::max<std::chrono::duration<double>>(longest, Watch::now() - start);
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
        state.SetIterationTime(longest.count());
        music->Stop();
        for (int i = 0; i < 2; ++i) Frame::Run(1);
        resources.FreeUnused();
    }
}
// With manual time the library reports the mean of the values set, here the longest frame of each
// of the ten starts.
BENCHMARK(LongestFrameWhileMusicStarts)->UseManualTime()->Iterations(10)->Unit(benchmark::kMillisecond);

} // namespace

} // namespace Nembrio::Audio
