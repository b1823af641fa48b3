#pragma once

#include "tests/support/player/Way.h"

namespace TrafficSystem {
class TrafficLineGroup;
}

namespace Lotmark {

// The GPS lanes of the loaded town as points a metre apart, and the ways over them.
class StreetMap {
public:
    // Long cars change lanes only where these begin, or they come to the junction askew.
    explicit StreetMap(float carLength = 5); // metres

    // The point that a car or spot stands on, if any.
    std::optional<int> Under(const GroundPose& pose) const;
    // Within a junction, whichever way it heads.
    std::optional<int> Crossing(const engine::Vector3& place) const;
    // A point from which the pose is easily reached, with so many metres to manoeuvre in; negative: one that
    // is easily reached from the pose. None when no lane is near.
    std::optional<int> Beside(const GroundPose& pose, float ahead) const;
    // The last point of a lane that heads for a pose well beyond it.
    std::optional<int> StraightBefore(const GroundPose& pose) const;
    // Where he can turn in the road soon: a point of his lane, and the one beside it on the lane that comes
    // towards him. None in busy streets, nor where cars queue.
    std::optional<std::pair<int, int>> TurningPlace(const GroundPose& from) const;
    const GroundPose& PoseOf(int point) const { return nodes[std::size_t(point)].point.pose; }

    Leg Shortest(int from, int to) const; // without points when there is no way

private:
    struct Node {
        WayPoint point;
        float effort = 1; // that a metre costs
        std::vector<int> next = {};

        bool IsBetweenLanes() const { return effort > 1; } // in a junction, or on the way to the lane beside
    };
    struct Lane {
        int first = 0;
        int last = 0;
    };

    Lane AddLane(const TrafficSystem::TrafficLineGroup& lane);
    // A curve from a point over these controls; answers its last point, which lies on the last of them.
    int AddCurve(int from, std::vector<engine::Vector3> controls, float effort);
    void Link(int from, int to, std::vector<engine::Vector3> controls, float effort);

    std::deque<Node> nodes;
};

} // namespace Lotmark
