/*
 * Searches from the start lane outwards, always going on from the cheapest open lane. Begin resets
 * the marks and puts in the first lanes, CalculatePathToTarget takes them out one by one, and
 * Expand offers their successors to AddGroupToCheap. Costs and parents are written into the lanes
 * themselves, so they hold only until the next search, and the path is read back along the parents
 * from the target.
 */
#include "game/world/gps/TrafficAStar.h"

#include "game/world/roads/TrafficLineGroup.h"

#include <algorithm>

namespace TrafficSystem::GPS {

using namespace engine;

namespace {

bool LeadsInto(TrafficLineGroup& from, const Handle<TrafficLineGroup>& to) {
    return std::ranges::any_of(from.NextGroups(),
                               [&](const Ref<GroupConnection>& way) { return way->group == to; });
}

// A search that goes round begins behind the start, whose own place in the chain is taken by the return.
void AddWayOutOf(TrafficLineGroup& start, Route& backwards) {
    // Begin also expands the side lanes when the search may start with a lane change. If the start
    // does not lead into the first lane found, one of its side lanes must, so find_if has a
    // result.
    if (!LeadsInto(start, backwards.back())) {
        backwards.push_back(*std::ranges::find_if(start.SideLines, [&](const Handle<TrafficLineGroup>& side) {
            return LeadsInto(*side, backwards.back());
        }));
    }
    backwards.push_back(&start);
}

} // namespace

void TrafficAStar::GetPathToTarget(Route& path, TrafficLineGroup& start, const TrafficLineGroup& target,
                                   const SearchOptions& options) {
    Begin(start, options);
    path.clear();
    for (auto group = CalculatePathToTarget(target, options.firstMatchEnds); group;
         group = group->AStarParent)
        path.push_back(group);
    if (options.goesRound && !path.empty()) AddWayOutOf(start, path);
    std::ranges::reverse(path);
}

void TrafficAStar::Begin(TrafficLineGroup& start, const SearchOptions& options) {
    openSet.Clear();
    // One mark for each id up to that of the last lane, which must therefore have the highest.
    marks.assign(std::size_t(TrafficLineGroup::TrafficLineGroups(start.pointType).back()->GroupId + 1),
                 Mark::Unseen);
    float cost = start.lineDistance + options.additionalCost;
    if (options.goesRound) {
        // The start itself stays unseen here, so the search can come back to it as a target.
        Expand(start, cost, nullptr);
    } else { // even a closed lane can be left
        start.AStarCost = cost;
        start.AStarParent = nullptr;
        marks[std::size_t(start.GroupId)] = Mark::Open;
        openSet.Insert(start);
    }
    if (!options.neighbours) return;
    for (const Handle<TrafficLineGroup>& side : start.SideLines) {
        if (!options.goesRound)
            AddGroupToCheap(&start, *side, cost + laneChangeCost);
        else if (!side->Disabled)
            Expand(*side, cost + laneChangeCost, nullptr);
    }
}

Handle<TrafficLineGroup> TrafficAStar::CalculatePathToTarget(const TrafficLineGroup& target,
                                                             bool firstMatchEnds) {
    Handle<TrafficLineGroup> best;
    while (!openSet.IsEmpty()) {
        Handle<TrafficLineGroup> next = openSet.RemoveRoot();
        TrafficLineGroup& group = *next;
        // An entry left over from before a cost dropped: the lane was already handled at the lower
        // cost.
        if (std::exchange(marks[std::size_t(group.GroupId)], Mark::Closed) == Mark::Closed) continue;
        // Lanes come out by rising cost, so the first match is the cheapest. If the search goes on
        // after it, that is to give the other lanes their costs.
        if (!best && (&group == &target || std::ranges::count(target.SideLines, next) > 0)) best = next;
        if (best && firstMatchEnds) break;
        Expand(group, group.AStarCost, next);
    }
    return best;
}

void TrafficAStar::Expand(TrafficLineGroup& group, float cost, const Handle<TrafficLineGroup>& parent) {
    for (const Ref<GroupConnection>& connection : group.NextGroups()) {
        TrafficLineGroup* next = connection->group.Get();
        // From a lane with cost 100, a next lane of 40 metres gets 140 and the one beside it 141.
        // If the next lane is refused, its side lanes are not tried from here.
        if (!next || !AddGroupToCheap(parent, *next, cost + next->lineDistance)) continue;
        for (const Handle<TrafficLineGroup>& side : next->SideLines)
            AddGroupToCheap(connection->group, *side, next->AStarCost + laneChangeCost);
    }
}

bool TrafficAStar::AddGroupToCheap(const Handle<TrafficLineGroup>& current, TrafficLineGroup& newGroup,
                                   float cost) {
    if (newGroup.Disabled || newGroup.points.empty() || newGroup.pointType != PointType::GPS) return false;
    Mark& mark = marks[std::size_t(newGroup.GroupId)];
    // At equal cost the earlier parent stays. A closed lane is final, because no later way can be
    // cheaper.
    if (mark == Mark::Closed || (mark == Mark::Open && cost >= newGroup.AStarCost)) return false;
    mark = Mark::Open;
    newGroup.AStarCost = cost;
    newGroup.AStarParent = current;
    openSet.Insert(newGroup);
    return true;
}

} // namespace TrafficSystem::GPS
