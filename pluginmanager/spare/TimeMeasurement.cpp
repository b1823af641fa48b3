/*
 * Logs the running time and the time since the previous call; all callers share one last note, so
 * each call also begins the next period.
 */
#include "pluginmanager/spare/TimeMeasurement.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"

namespace PM {

using namespace engine;

namespace {

std::optional<double> lastNote; // real time

} // namespace

void TimeMeasurement::Log(std::string_view moment) {
    double now = Clock::RealTime();
    // 3725.5 seconds give 62 whole minutes and 5.5 seconds, logged as hour 1, minute 2.
    int minutes = int(now / 60);
    float seconds = float(now - minutes * 60);
    LogInfo(Format("TIME :: {0}:{1}:{2} | {3}", minutes / 60, minutes % 60, seconds, moment));
    // The first call has no earlier note and so logs a period of 0.
    LogInfo(Format("PERIOD TIME :: {0} | {1}", float(now - lastNote.value_or(now)), moment));
    lastNote = now;
}

} // namespace PM
