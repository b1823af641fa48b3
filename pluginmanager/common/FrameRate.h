#pragma once

#include "engine/scene/Component.h"

#include <array>

namespace PM {

// Measures how fast frames come, in frames per second. Partners start only while they come fast enough.
class FrameRate : public engine::Component {
    DESCRIBED(FrameRate)

public:
    float refreshSeconds = 0.5f; // real time between measurements; 0 measures each frame

    float Current() const; // of the measurement that is under way
    float LastMeasured() const { return last; }
    float Average() const { return average; } // over the last 40 measurements
    float Highest() const { return highest; }
    float Lowest() const { return lowest; } // since the last reset; 0 before the first measurement
    float LowestRecent() const;             // among the last 40 measurements

    // Forgets the highest and lowest rates and all measurements.
    void Reset();
    // Lets the lowest rate begin anew at the highest, each time after this much game time.
    void ResetLowest(float everySeconds, int times);

    void OnCreated() override;
    void OnFrame() override;

private:
    struct Sample {
        std::int64_t frame = 0;
        double time = 0; // real seconds
    };
    static constexpr int kept = 40;

    void Measure();
    float AverageOfSamples() const;
    engine::Routine ResetLowestLater(float everySeconds, int times);

    std::array<Sample, kept> samples;
    std::array<float, kept> rates{};
    int nextSample = 0;
    int sampleCount = 0;
    int nextRate = 0;
    int frames = 0;        // since the last measurement
    double measuredAt = 0; // real time
    float last = 0;
    float average = 0;
    float highest = 0;
    float lowest = 0;
};

} // namespace PM
