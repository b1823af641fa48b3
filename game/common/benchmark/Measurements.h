#pragma once

#include "engine/render/Camera.h"
#include "engine/scene/Component.h"

#include <atomic>
#include <thread>

namespace Benchmarking::Measurements {

// One figure of the machine. This base gives 0.
class Measurement : public engine::Component {
    DESCRIBED(Measurement)

public:
    std::string parameterID;
    float duration = 0;

    std::optional<float> result; // none until it has been taken

    virtual engine::Routine RunMeasurement();
    virtual engine::Routine Clean();
};

// Megabytes of memory.
class MeasurementRAM final : public Measurement {
    DESCRIBED(MeasurementRAM)

public:
    engine::Routine RunMeasurement() override;
};

// Millions of passes that all processors but one count in `duration` seconds.
class MeasurementCPU final : public Measurement {
    DESCRIBED(MeasurementCPU)

public:
    engine::Routine RunMeasurement() override;
    void OnDestroyed() override { counters.clear(); }

private:
    std::atomic<std::uint64_t> ticks = 0; // each thread adds its own when it is stopped
    std::vector<std::jthread> counters;
};

// Frames a second while the camera draws, as the mean of `duration` frames. The window may be small now and
// fill the display later, so the world has as many pixels as that.
class MeasurementGPU final : public Measurement {
    DESCRIBED(MeasurementGPU)

public:
    engine::Handle<engine::Camera> camera;
    std::string quality = "Medium"; // a processor draws at the lowest
    float timeLimit = 2;            // seconds, after which it does with fewer frames

    engine::Routine RunMeasurement() override;
    engine::Routine Clean() override;
    void OnDestroyed() override { RestoreSettings(); }

private:
    struct Settings {
        bool hasSync;
        float frameRateCap;
        int quality;
    };

    void LiftLimits();
    void RestoreSettings();

    std::optional<Settings> before;
    bool wasPaused = false; // since the last frame
};

} // namespace Benchmarking::Measurements
