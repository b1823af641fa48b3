#pragma once

namespace TrafficSystem {

// The network to which a lane belongs.
enum class PointType { Control, Traffic, GPS, Pavement, PavementConnector };

// The side of the road.
enum class TrafficLine { Left, Right };

// The shape of the way from one point to the next.
enum class TransitionType { Line, CurveBezier2, CurveBezier3 };

// A turn at a crossroad.
enum class Direction { Left, Right, Straight, None };

// The arms of a crossroad, anticlockwise from above. For a car that comes from an arm, the next one lies on
// its right.
enum class CrossroadSide { Bottom, Right, Top, Left };

} // namespace TrafficSystem
