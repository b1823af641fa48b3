/*
 * Counts frames in OnFrame and, once refreshSeconds of real time have passed, lets Measure turn
 * the count into a rate. Measure keeps the rates and the samples behind the average in two rings
 * of 40 places, overwriting the oldest.
 */
#include "pluginmanager/common/FrameRate.h"

#include "engine/base/Format.h"
#include "pluginmanager/common/PMLogger.h"

namespace PM {

using namespace engine;

DESCRIBE(FrameRate) {
    c.Base<Component>().FIELD(refreshSeconds);
}

float FrameRate::Current() const {
    double passed = Clock::RealTime() - measuredAt;
    return passed > 0 ? float(frames / passed) : 0;
}

float FrameRate::LowestRecent() const {
    float found = rates[0];
    for (float rate : rates) {
        // Places not yet filled hold 0 and must not pass for the lowest rate.
        if (rate > 0 && rate < found) found = rate;
    }
    return found;
}

void FrameRate::Reset() {
    nextSample = sampleCount = nextRate = 0;
    rates = {};
    average = AverageOfSamples();
    lowest = highest = 0;
}

void FrameRate::ResetLowest(float everySeconds, int times) {
    // Without a positive delay, or while inactive, the reset happens once and immediately.
    if (everySeconds > 0 && IsActive()) {
        Start(ResetLowestLater(everySeconds, times));
    } else {
        lowest = highest;
    }
}

Routine FrameRate::ResetLowestLater(float everySeconds, int times) {
    for (int i = 0; i < times; ++i) {
        co_await Seconds(everySeconds);
        PMLogger::Info([&] {
            return Format("ResetMinFPS delayed {0}s. Game time: {1}", everySeconds * float(i + 1),
                          Clock::RealTime());
        });
        lowest = highest;
    }
}

void FrameRate::OnCreated() {
    measuredAt = Clock::RealTime();
    Reset();
}

void FrameRate::OnFrame() {
    ++frames;
    double passed = Clock::RealTime() - measuredAt;
    // With refreshSeconds at 0 the second test alone would let through a frame on which no time
    // has passed.
    if (passed > 0 && passed >= refreshSeconds) Measure();
}

void FrameRate::Measure() {
    last = Current();
    rates[std::size_t(nextRate)] = last;
    nextRate = (nextRate + 1) % kept;
    frames = 0;
    measuredAt = Clock::RealTime();

    samples[std::size_t(nextSample)] = {Clock::FrameCount(), measuredAt};
    // Has to come before the two lines below, because AverageOfSamples finds the newest sample at
    // nextSample.
    average = AverageOfSamples();
    sampleCount = std::min(sampleCount + 1, kept);
    nextSample = (nextSample + 1) % kept;
    lowest = lowest == 0 ? last : std::min(lowest, last);
    highest = std::max(highest, last);
}

// Called with the newest sample in place, but not yet counted.
float FrameRate::AverageOfSamples() const {
    // A first sample has nothing to be compared with, so the average since the start of the clock
    // stands in.
    if (sampleCount == 0) {
        double time = Clock::RealTime();
        return time > 0 ? float(double(Clock::FrameCount()) / time) : average;
    }
    const Sample& newest = samples[std::size_t(nextSample)];
    // Until the ring is full the oldest sample is in place 0, later it is the one after the
    // newest: with the newest in 39, again place 0.
    const Sample& oldest = samples[std::size_t(sampleCount < kept ? 0 : (nextSample + 1) % kept)];
    return float(double(newest.frame - oldest.frame) / (newest.time - oldest.time));
}

} // namespace PM
