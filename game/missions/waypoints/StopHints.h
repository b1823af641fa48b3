#pragma once

#include "engine/base/Handle.h"
#include "engine/base/Vector3.h"

namespace GameFinishMonitor::Waypoints {
class WaypointElement;
}

namespace Lotmark {

class CompoundVehicle;
class Waypoint;

// Tells who stands beside a stop to pull in, and who has driven past the only one left to come back. Asked
// only while he drives.
class StopHints {
public:
    using Open = std::vector<engine::Handle<GameFinishMonitor::Waypoints::WaypointElement>>;
    void Check(const Open& open, const CompoundVehicle& vehicle, bool mayRewind);

    // With the key that rewinds, where there is one. `text` is a key; another one with ".rewind" names it.
    static void WarnOfMissed(const std::string& text, bool mayRewind);

private:
    void CheckForMiss(const engine::Handle<Waypoint>& stop, const engine::Vector3& place, bool mayRewind);

    engine::Handle<Waypoint> followed; // the one that `lastDepth` belongs to
    float lastDepth = 0;               // metres beyond it
    bool wasBeyond = false;            // so far that he has to come back
    float tellsFor = 0;                // seconds that are left to say so
};

} // namespace Lotmark
