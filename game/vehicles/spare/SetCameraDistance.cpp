/*
 * Adjusts the camera's far plane once, at the start, by the frame rate that a finished benchmark
 * has recorded. Without a finished benchmark it logs an error and changes nothing.
 */
#include "game/vehicles/spare/SetCameraDistance.h"

#include "engine/render/Camera.h"
#include "framework/core/logging/Log.h"
#include "game/common/benchmark/ResultSaver.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/vehicles/physics/CarMaths.h"

namespace Lotmark::Cameras {

using namespace engine;
using Benchmarking::ResultSaver;
using Nembrio::Log;

DESCRIBE(SetCameraDistance) {
    c.Base<Component>();
}

void SetCameraDistance::OnStarted() {
    if (!ResultSaver::IsBenchmarkDone()) return Log::Error("Benchmark does not have key");
    Log::Info("Benchmark has key");
    engine::Camera& camera = *Get<engine::Camera>();
    Log::InfoFormat("GetOriginalDistance: {0}", camera.far);
    float framesPerSecond = ResultSaver::ReadRecord("FPS");
    Log::InfoFormat("GetBenchmarkResults: {0}", framesPerSecond);

    Ref<MiscConfigNode> misc = MiscConfigNode::Config();
    bool hasLimits = misc->minCameraDistance != 0 || misc->maxCameraDistance != 0;
    // A negative rate counts as no result, and two limits of 0 mean that none are configured.
    if (framesPerSecond < 0 || !hasLimits) return;
    // At 45 frames against a cap of 60, a distance of 1000 becomes 750 before the limits are
    // applied.
    float scaled = camera.far * framesPerSecond / Clock::FrameRateCap();
    camera.far = Kordyn::Limit(scaled, misc->minCameraDistance, misc->maxCameraDistance);
    Log::InfoFormat("GetBenchmarkResults: temp dist:{0}", camera.far);
}

} // namespace Lotmark::Cameras
