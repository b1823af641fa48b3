/*
 * Shows an arrow in a gate while the gate is seen and due and the route turns left or right at a
 * junction close behind it. The turn is worked out anew on each frame from the GPS path to the
 * next waypoint, so the sign follows changes in either.
 */
#include "game/missions/waypoints/TurnSign.h"

#include "game/missions/waypoints/Waypoint.h"
#include "game/world/gps/GPSWaypoint.h"
#include "game/world/roads/TrafficLineGroup.h"
#include "game/world/roads/TrafficUtils.h"

namespace Lotmark {

using namespace engine;
using TrafficSystem::Direction;
using TrafficSystem::GPS::GPSWaypoint;

DESCRIBE(TurnSign) {
    c.Base<Component>().FIELD(arrow);
}

void TurnSign::OnCreated() {
    gate = Object().GetAbove<Waypoint>(true);
    arrow->SetActive(false);
}

void TurnSign::OnFrame() {
    const Direction turn = gate && gate->IsSeen() && gate->IsDue() ? TurnBehindGate() : Direction::None;
    const bool isTurn = turn == Direction::Left || turn == Direction::Right;
    if (arrow->IsActiveSelf() != isTurn) arrow->SetActive(isTurn);
    // The arrow points right by itself, so half a turn about its z axis makes it point left.
    if (isTurn) Transform().SetLocalRotation(Quaternion::Euler(0, 0, turn == Direction::Left ? 180 : 0));
}

Direction TurnSign::TurnBehindGate() const {
    constexpr float close = 40; // metres from the gate to the junction
    const auto point = gate->Get<GPSWaypoint>();
    if (!point || GPSWaypoint::GPSWaypoints.back() == point) return Direction::None; // the last leads nowhere
    const TrafficSystem::GPS::Route& way = point->PathToNextWaypoint;
    if (std::ranges::any_of(way, std::logical_not())) return Direction::None; // the town has gone
    for (std::size_t i = 1; i < way.size(); ++i) {
        // Neighbouring lanes are a mere change of lane. With a path a, b, c where a and b are
        // neighbours, b to c is the first real step, and only that one is judged: a later turn is
        // not announced.
        if (TrafficSystem::TrafficUtils::IsNeighbor(way[i - 1], way[i])) continue;
        TrafficSystem::TrafficLineGroup& lane = *way[i - 1];
        const bool isAhead =
            lane.crossing && Distance(lane.points.back()->Position(), gate->Center()) < close;
        return isAhead ? TrafficSystem::TrafficUtils::GetTurnDirectionFromCrossroad(lane, *way[i])
                       : Direction::None;
    }
    return Direction::None;
}

} // namespace Lotmark
