/*
 * Follows a car along a leg and works out the highest speed from which it can still brake for what
 * lies ahead. MoveTo comes first in each frame, since everything else measures from the index and
 * way that it leaves. Both speed methods walk the points in sight and keep the smallest limit.
 * SpeedByRules also remembers stop lines and standing time, which grows by one frame a call, so it
 * is to be called once a frame.
 */
#include "tests/support/player/Progress.h"

#include "game/world/roads/CrossroadSegment.h"
#include "tests/support/player/Movers.h"
#include "tests/support/player/Player.h"

namespace Lotmark {

using namespace engine;

namespace {

constexpr float braking = 2.5f; // m/s²
constexpr float zebra = 5;      // metres before a junction that he keeps free

bool IsRed(const TrafficSystem::CrossroadSegment& lights) {
    return lights.trafficLightsEnabled && lights.lightState != TrafficSystem::LightState::Green;
}

float SpeedToStopIn(float metres) {
    // From v² = 2ad: with 5 metres left, the root of 2 * 2.5 * 5 gives 5 m/s. A distance below
    // zero counts as zero, as its root would be no number.
    return std::sqrt(2 * braking * std::max(metres, 0.0f));
}

} // namespace

// The first point is at 0. A leg needs at least one point, because Left reads the last entry.
Progress::Progress(const Leg& leg) : leg(leg), ways(leg.points.size()) {
    for (std::size_t i = 1; i < ways.size(); ++i)
        ways[i] = ways[i - 1] + FlatDistance(leg.points[i - 1].pose.place, leg.points[i].pose.place);
}

void Progress::MoveTo(const Vector3& place) {
    // Metres past a point, measured along its heading and turned round for a leg driven in
    // reverse. Negative while the point is still ahead.
    auto beyond = [&](std::size_t i) {
        const GroundPose& pose = leg.points[i].pose;
        return Dot(place - pose.place, pose.Forward()) * (leg.isBackwards ? -1.f : 1.f);
    };
    while (index + 1 < ways.size() && beyond(index + 1) > 0) ++index;
    // The index never goes back and stops at the last point, so beyond the end the way grows on
    // and Left turns negative.
    way = ways[index] + beyond(index);
}

WayPoint Progress::Here() const {
    WayPoint here = leg.points[index];
    // The stretch after a point bends as the next point says. The last point has no next and uses
    // its own.
    float curvature = leg.points[std::min(index + 1, ways.size() - 1)].curvature;
    here.pose = here.pose.After((way - ways[index]) * (leg.isBackwards ? -1.f : 1.f), curvature);
    return here;
}

const WayPoint& Progress::Ahead(float metres) const {
    // The search leaves out the last point, so a distance beyond the end yields that one.
    auto found = std::lower_bound(ways.begin(), ways.end() - 1, way + metres);
    return leg.points[std::size_t(found - ways.begin())];
}

void Progress::VisitAhead(float speed, const auto& visit) const {
    // Braking distance and 20 metres more: at 10 m/s that is 20 + 20 = 40 metres.
    float sight = speed * speed / (2 * braking) + 20;
    for (std::size_t i = index; i < ways.size() && ways[i] - way < sight; ++i)
        visit(i, std::max(ways[i] - way, 0.0f));
}

float Progress::SpeedForBends(float speed) const {
    // The first term brakes for a spot 6 metres before the end, the second takes over for a gentle
    // approach, and the last keeps the car creeping. With 5.6 metres left they give 0, 3 and 0.35,
    // so 3 m/s.
    float allowed = std::max({SpeedToStopIn(Left() - 6), SpeedToStopIn(Left() - 0.6f) * 0.6f, creeping});
    VisitAhead(speed, [&](std::size_t i, float distance) {
        // This is a squared speed, v² = a / curvature. At a curvature of 0.1 it is 52, which the
        // next line lowers to 23.4, or about 4.8 m/s.
        float there = sideways / std::max(std::abs(leg.points[i].curvature), 1e-4f);
        there *= Lerp(1, 0.45f, std::abs(leg.points[i].curvature) * 20 - 1); // tight ones are taken gently
        allowed = std::min(allowed, std::sqrt(there + 2 * braking * distance));
    });
    return allowed;
}

float Progress::SpeedByRules(float speed, const CarMeasures& car, bool rushes) {
    // Stays infinite when nothing is in the way, so the caller must combine it with another limit.
    float allowed = std::numeric_limits<float>::infinity();
    float clearOfJunction = 0; // metres
    const Movers movers(car);
    const float nose = car.middle + car.halfSize.z;
    VisitAhead(speed, [&](std::size_t i, float distance) {
        const WayPoint& point = leg.points[i];
        // Aims at about 95 % of the limit, the root of 0.9, and reaches it 5 metres before the
        // point.
        const float atLimit =
            std::sqrt(point.limit * point.limit * 0.9f + 2 * braking * std::max(distance - 5, 0.f));
        if (!rushes) allowed = std::min(allowed, atLimit);
        if (!point.isInJunction) clearOfJunction = distance - zebra;
        // He waits before a junction, where he is in nobody's way, if he still can.
        bool isBefore = point.isInJunction && clearOfJunction > nose + speed * speed / (4 * braking) - 1;
        // Who leans against his door waits for him to go.
        const float room = distance < 2 ? -0.1f : 0.3f;
        if (i % 2 == 0 && distance > 0 && car.MeetsBody(point.pose, room))
            allowed = std::min(allowed, SpeedToStopIn(isBefore ? clearOfJunction - nose - 1 : distance - 4));
        // At least 4 m/s is assumed for the time of arrival, so that a standing car does not
        // divide by zero: 12 metres ahead counts as 3 seconds.
        if (distance > nose + 1 && distance < 30 && movers.Cross(point, distance / std::max(speed, 4.f)))
            allowed =
                std::min(allowed, SpeedToStopIn(isBefore ? clearOfJunction - nose - 1 : distance - nose - 3));
        float toLine = distance - nose - 1;
        if (!rushes && point.isStopLine && MustStop(i, toLine, speed))
            allowed = std::min(allowed, SpeedToStopIn(toLine - 0.5f));
    });
    return allowed;
}

// A light that changes too late to stop for is passed; a sign lets him go once he has stood for a second.
bool Progress::MustStop(std::size_t line, float metres, float speed) {
    if (line <= passedLine) return false;
    if (const auto& lights = leg.points[line].lights) {
        // Too late means that stopping would take more than twice the usual braking. At 10 m/s
        // that is a line less than 9 metres away.
        if (IsRed(*lights) && speed * speed > 4 * braking * (metres + 1)) passedLine = line;
        return IsRed(*lights);
    }
    stood = metres < 2 && speed < 0.1f ? stood + float(Player::frameTime) : 0;
    if (stood > 1) passedLine = line;
    return true;
}

} // namespace Lotmark
