#pragma once

namespace TrafficSystem {

// The network to which a lane belongs.
enum class PointType { Control, Traffic, GPS, Pavement, PavementConnector };
constexpr int PointTypeCount = 5;

// The side of the road.
enum class TrafficLine { Left, Right };

// The shape of the way from one point to the next.
enum class TransitionType { Line, CurveBezier2, CurveBezier3 };

// A turn at a crossroad.
enum class Direction { Left, Right, Straight, None };

// The arms of a crossroad, anticlockwise from above. For a car that comes from an arm, the next one lies on
// its right.
enum class CrossroadSide { Bottom, Right, Top, Left };

constexpr CrossroadSide AllSides[] = {CrossroadSide::Bottom, CrossroadSide::Right, CrossroadSide::Top,
                                      CrossroadSide::Left};

// The other arms, for a car that comes from this one.
constexpr CrossroadSide RightOf(CrossroadSide side) {
    return CrossroadSide((int(side) + 1) % 4);
}
constexpr CrossroadSide Opposite(CrossroadSide side) {
    return RightOf(RightOf(side));
}
constexpr CrossroadSide LeftOf(CrossroadSide side) {
    return RightOf(Opposite(side));
}

} // namespace TrafficSystem
