#include "bench/support/Allocations.h"
#include "engine/audio/AudioOutput.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "engine/scene/Application.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Scene.h"
#include "framework/core/Application.h"
#include "framework/core/Core.h"
#include "framework/ui/audio/ICoreAudioSource.h"

#include <unistd.h>

namespace Nembrio::Audio {

namespace {

using namespace engine;

// The delivered sounds, on a card that mixes into nothing.
class RunningCore {
public:
    RunningCore() {
        setenv("ALSOFT_DRIVERS", "null", true);
        ShowLogText(LogKind::Info, false);
        Registry::DescribeAll();
        folders.content = {"content",
                           std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content"};
        folders.data = std::filesystem::temp_directory_path() / ("audio-bench-" + std::to_string(getpid()));
        application.isHeadless = true;
        Layers::Load();
        Orvane::Application::CacheRuntimeValues();
        preferences.Open(folders.data / "preferences");
        scenes.SetActive(scenes.Create("Bench"));
        AudioOutput::Use(AudioOutput::Kind::Card);
        Core::Initialize();
        while (Core::IsInitializing() || !AudioOutput::HasCard()) Frame::Run(0.02);
    }
    ~RunningCore() {
        Core::Deinitialize();
        while (Core::IsDeinitializing()) Frame::Run(0.02);
        (void)preferences.FlushNow();
        Delete(folders.data);
    }
};

void StepThatWrites400Sources(benchmark::State& state) {
    RunningCore core;
    std::vector<IAudioService::Source> sources;
    for (int i = 0; i < 400; ++i) sources.emplace_back(Core::Audio()->GetAudioSource("engineIdle"))->Play();
    float level = 0;
    Allocations allocations(state);
    for (auto _ : state) {
        level = 1 - level;
        for (const IAudioService::Source& source : sources) {
            source->SetVolume(level);
            source->SetPitch(1 + level);
        }
    }
}
BENCHMARK(StepThatWrites400Sources)->Unit(benchmark::kMicrosecond); // below 500

// Its time is that of the longest frame, from the request until the music has played for a quarter second.
void LongestFrameWhileMusicStarts(benchmark::State& state) {
    using Watch = std::chrono::steady_clock;
    RunningCore core;
    for (auto _ : state) {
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
BENCHMARK(LongestFrameWhileMusicStarts)->UseManualTime()->Iterations(10)->Unit(benchmark::kMillisecond);

} // namespace

} // namespace Nembrio::Audio
