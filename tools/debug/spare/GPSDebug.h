#pragma once

#include "engine/base/Color.h"
#include "engine/scene/Component.h"
#include "game/world/roads/TrafficPointData.h"

namespace TrafficSystem::GPS {

// Keeps three points where a debug panel can look at them.
class GPSDebug final : public engine::Component {
    DESCRIBED(GPSDebug)

public:
    using Point = engine::Ref<TrafficPointData>;

    static engine::Handle<GPSDebug> Instance(); // made when there is none
    static void SetPointsToDebug(Point closest, Point closestNext, Point target);

    Point ClosestPoint;
    Point closestNextPoint;
    Point targetPoint;
};

} // namespace TrafficSystem::GPS

namespace Lotmark {

// Marks the box of a crossroad for tools.
class GPSCrossingGizmos final : public engine::Component {
    DESCRIBED(GPSCrossingGizmos)

public:
    engine::Color gizmoColorBase{1, 1, 1, 0.5f};
    engine::Vector3 colliderCenter;
};

} // namespace Lotmark
