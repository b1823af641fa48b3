/*
 * Takes single figures of the machine: memory, counting speed and frame rate. The caller awaits
 * RunMeasurement, reads `result` and then awaits Clean. The frame rate is taken under changed
 * display settings, which LiftLimits first stores in `before` and RestoreSettings puts back, at
 * the latest when the component is destroyed.
 */
#include "game/common/benchmark/Measurements.h"

#include "engine/base/Clock.h"
#include "engine/device/Device.h"
#include "engine/device/Machine.h"
#include "engine/render/Camera.h"
#include "engine/render/Quality.h"
#include "engine/render/Screen.h"
#include "framework/core/Core.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/dialogs/ILoadingWindow.h"

namespace Benchmarking::Measurements {

using namespace engine;

DESCRIBE(Measurement) {
    c.Base<Component>().FIELD(parameterID).FIELD(duration);
}
DESCRIBE(MeasurementRAM) {
    c.Base<Measurement>();
}
DESCRIBE(MeasurementCPU) {
    c.Base<Measurement>();
}
DESCRIBE(MeasurementGPU) {
    c.Base<Measurement>().FIELD(camera).FIELD(quality).FIELD(timeLimit);
}

namespace {

float ScaleForWholeDisplay() {
    const Resolution display = Screen::Resolutions().back();
    const float displayPixels = float(display.width) * float(display.height);
    // The square root turns a ratio of areas into one of sides: a 960x540 window on a 1920x1080
    // display has a quarter of the pixels and gets 2. The scale is never below 1.
    return std::max(std::sqrt(displayPixels / (float(Screen::Width()) * float(Screen::Height()))), 1.f);
}

} // namespace

Routine Measurement::RunMeasurement() {
    co_await NextFrame();
    result = 0;
}

Routine Measurement::Clean() {
    co_await NextFrame();
}

Routine MeasurementRAM::RunMeasurement() {
    co_await NextFrame();
    result = float(Device::Get<Machine>().MemoryMB());
}

Routine MeasurementCPU::RunMeasurement() {
    ticks = 0;
    // One processor is left over: eight processors give seven threads, while a single one still
    // gives one.
    for (int i = 0; i < std::max(Device::Get<Machine>().ProcessorCount() - 1, 1); ++i) {
        counters.emplace_back([this](const std::stop_token& stop) {
            std::uint64_t passes = 0;
            while (!stop.stop_requested()) ++passes;
            ticks += passes;
        });
    }
    co_await Seconds(duration);
    // Stops and joins the threads. Only then has each added its passes, so `ticks` must not be
    // read earlier.
    counters.clear();
    result = float(double(ticks) / 1e6);
}

Routine MeasurementGPU::RunMeasurement() {
    constexpr int warmUpFrames = 10;
    if (!camera) throw std::runtime_error("The measurement '" + parameterID + "' has no camera.");
    LiftLimits();
    camera->SetEnabled(true);
    auto cover = Core::UI()->GetWindow<Nembrio::UI::ILoadingWindow>(); // behind it nothing is drawn
    while (cover && !cover->IsHidden()) co_await NextFrame();
    co_await NextFrame(warmUpFrames);

    Subscription pausing = Core::TarselHost()->ApplicationPause.Add([this](bool) { wasPaused = true; });
    double sum = 0, sampledTime = 0;
    int frames = 0;
    // At least one frame is sampled, so the division below never meets 0, even with a time limit
    // of 0.
    while (frames == 0 || (float(frames) < duration && sampledTime < timeLimit)) {
        double start = Clock::RealTime();
        co_await NextFrame();
        double seconds = Clock::RealTime() - start;
        // A frame with a pause in it says nothing about drawing speed, so it counts neither as a
        // frame nor as time.
        if (std::exchange(wasPaused, false) || seconds <= 0) continue;
        sum += 1 / seconds;
        sampledTime += seconds;
        ++frames;
    }
    RestoreSettings();
    // The mean of the rates, not frames by time: frames of 0.01 and 0.03 seconds give 100 and
    // 33.3, so 66.7 and not 50.
    result = float(sum / frames);
}

Routine MeasurementGPU::Clean() {
    if (camera) camera->SetEnabled(false);
    co_await NextFrame();
}

void MeasurementGPU::LiftLimits() {
    constexpr float mostFramesPerSecond = 300;
    before = Settings{Screen::HasVerticalSync(), Clock::FrameRateCap(), Quality::Level()};
    Screen::SetVerticalSync(false);
    Clock::SetFrameRateCap(mostFramesPerSecond);
    // A quality that cannot be set falls back to level 0. The scale has to follow, as a change of
    // quality ends it.
    if (Device::Get<Machine>().Graphics().isProcessor || !Quality::Set(quality)) Quality::Set(0);
    Screen::SetWorldScale(ScaleForWholeDisplay()); // until the next change of quality
}

void MeasurementGPU::RestoreSettings() {
    if (!before) return;
    Screen::SetVerticalSync(before->hasSync);
    Clock::SetFrameRateCap(std::nullopt); // so that it goes on following the display, if it did
    // If the cap was 60 and comes back as 60 by itself, it is left alone; if it was 30, then 30 is
    // set again.
    if (Clock::FrameRateCap() != before->frameRateCap) Clock::SetFrameRateCap(before->frameRateCap);
    Quality::Set(before->quality);
    before.reset();
}

} // namespace Benchmarking::Measurements
