#pragma once

#include "tests/support/player/CarMeasures.h"

namespace Lotmark {

// How the last metres into a place are driven.
enum class BayEntry { AnyWay, Forwards, Backwards };

// A short way from one pose to another, to and fro where needed, that touches nothing and climbs no kerb.
// Empty when none is found.
std::vector<Leg> PlanManoeuvre(const CarMeasures& car, GroundPose from, GroundPose to, BayEntry entry);

} // namespace Lotmark
