/*
 * Finds the shortest drive through a list of spots, as points of lanes. FindRoute builds a
 * RouteGraph of one network, in which each lane point is a numbered step, and searches leg by leg
 * with Dijkstra's algorithm. Each leg starts at the step where the one before ended, so the route
 * stays connected.
 */
#include "tools/town/layout/Route.h"

#include <queue>

namespace town {

using namespace engine;

namespace {

// The points of one network with the ways between them.
class RouteGraph {
public:
    RouteGraph(const Lanes& lanes, Network network) {
        for (const Lane& lane : lanes.all) {
            if (lane.network != network) continue;
            // The points of a lane get consecutive numbers, so its first number plus a point's
            // index finds any of its steps.
            firsts[&lane] = int(steps.size());
            // Only the GPS network fills the sections, so only there can a route change lanes.
            if (network == Network::GPS) sections[lane.section].push_back(&lane);
            for (int i = 0; i < int(lane.points.size()); i++) steps.push_back({&lane, i});
        }
    }

    // A junction is reached by any of its arms, a spot on a street by any lane of its side.
    std::vector<int> StepsAt(const Spot& spot) const {
        std::vector<int> found;
        for (int i = 0; spot.junction && i < int(steps.size()); i++) {
            if (steps[i].lane->crossing == spot.junction && IsLast(steps[i])) found.push_back(i);
        }
        if (spot.junction) return found;
        auto distance = [&](const RouteStep& step) {
            // The penalty keeps the choice on the spot's own side of the street, even if a lane of
            // the other side is nearer.
            bool isElsewhere = spot.station.way && step.lane->way != spot.station.way;
            return Distance(step.GetPose().at, spot.pose.at) + (isElsewhere ? 1000.0f : 0);
        };
        return {int(std::ranges::min_element(steps, {}, distance) - steps.begin())};
    }

    // Empty when there is none.
    std::vector<int> Shortest(const std::vector<int>& starts, const std::vector<int>& goals) const {
        constexpr int unseen = -2, none = -1;
        using Offer = std::tuple<float, int, int>; // metres, step, the step before
        // Ordered by metres, so the nearest offer comes out first.
        std::priority_queue<Offer, std::vector<Offer>, std::greater<>> open;
        std::vector<int> before(steps.size(), unseen), way;
        for (int start : starts) open.emplace(0, start, none);
        while (!open.empty() && way.empty()) {
            auto [metres, step, from] = open.top();
            open.pop();
            // A step may be offered several times. The first to come out is the shortest, and
            // later ones are dropped.
            if (before[step] != unseen) continue;
            before[step] = from;
            for (auto [next, length] : After(step)) open.emplace(metres + length, next, step);
            if (std::ranges::count(goals, step) == 0) continue;
            // Walks back from the goal to the start, so the result holds both ends. If a start is
            // itself a goal, it is that single step.
            for (; step != none; step = before[step]) way.insert(way.begin(), step);
        }
        return way;
    }

    std::vector<RouteStep> steps;

private:
    static bool IsLast(const RouteStep& step) { return step.point + 1 == int(step.lane->points.size()); }

    std::vector<std::pair<int, float>> After(int index) const {
        constexpr float changingLanes = 15; // metres that it counts for
        const auto& [lane, point] = steps[index];
        std::vector<std::pair<int, float>> next;
        if (IsLast(steps[index])) {
            for (const Lane::Link& link : lane->links)
                next.emplace_back(firsts.at(link.to), link.transition.length);
            return next;
        }
        next.emplace_back(index + 1, lane->points[point + 1].transition.length);
        if (auto section = sections.find(lane->section); section != sections.end()) {
            for (const Lane* beside : section->second) {
                // Moves on to the next point of the lane beside, so lanes of a section must have
                // matching points. The fixed cost makes a change worthwhile only where it saves
                // more.
                if (beside != lane) next.emplace_back(firsts.at(beside) + point + 1, changingLanes);
            }
        }
        return next;
    }

    std::map<const Lane*, int> firsts;
    std::map<std::string, std::vector<const Lane*>> sections;
};

} // namespace

std::vector<RouteStep> FindRoute(const Town& town, Network network, const std::vector<Spot>& via,
                                 const Origin& asking) {
    if (via.size() < 2) asking.Fail("a route needs two spots or more");
    RouteGraph graph(town.lanes, network);
    std::vector<RouteStep> route;
    std::vector<int> starts = graph.StepsAt(via[0]);
    for (const Spot& spot : std::span(via).subspan(1)) {
        std::vector<int> leg = graph.Shortest(starts, graph.StepsAt(spot));
        if (leg.empty()) asking.Fail("no way leads to " + spot.name);
        // A later leg repeats the last step of the one before, so its first is left out: legs
        // 3-4-5 and 5-6 give 3-4-5-6.
        for (size_t i = route.empty() ? 0 : 1; i < leg.size(); i++) route.push_back(graph.steps[leg[i]]);
        starts = {leg.back()};
    }
    // A route that begins at a junction begins with leaving it.
    if (via[0].junction && route.size() > 1) route.erase(route.begin());
    return route;
}

} // namespace town
