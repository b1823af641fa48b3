/*
 * Leads the player along waypoints sorted by group and index, and counts the condition as met once
 * all are visited. One index holds the position on the route; moving it recomputes the open
 * waypoints and tells the newly opened ones. A visit moves the index on by one and redraws the
 * marks ahead, while a rewind works the index out afresh from the IsVisited flags. Init has to run
 * first, because it sorts the list and gathers the groups that the lookups rely on.
 */
#include "game/missions/waypoints/BaseWaypointController.h"

#include "engine/scene/SceneObject.h"
#include "framework/core/logging/Log.h"
#include "game/missions/finish/GameFinishController.h"

#include <algorithm>
#include <ranges>

namespace GameFinishMonitor::Waypoints {

using namespace engine;

DESCRIBE(BaseWaypointController) {
    c.Base<ConditionController>().FIELD(activeWaypointColor);
}

// Progress on the active element counts as a visit to it. The flag and the index are not touched
// here; HandleWaypointVisited changes them when the waypoint reports back.
void BaseWaypointController::OnCreated() {
    ProgressChanged.Add(this, [this] { As<WaypointElement>(activeElement)->VisitWaypoint(); });
}

void BaseWaypointController::InitGameFinishController() {
    SetFinishController(GameFinishController::Init<GameFinishController>(Scene()));
}

void BaseWaypointController::Init() {
    // Elements of other kinds have to go first, because the sort and the loops below use the
    // result of the cast unchecked.
    std::erase_if(elements, [](const Element& each) { return !As<WaypointElement>(each); });
    // Positions in this order are what activeWaypointIndex counts: group 0 with index 3 comes
    // before group 1 with index 0. Equal pairs keep their order.
    std::ranges::stable_sort(elements, {}, [](const Element& each) {
        Point point = As<WaypointElement>(each);
        return std::pair(point->group, point->index);
    });
    for (int i = 0; i < Count(); ++i) {
        GetElement(i)->IsVisited = false;
        GetElement(i)->WaypointVisited.Add(this, &BaseWaypointController::HandleWaypointVisited);
    }
    // The groups must be known before the marks are drawn, since they decide how many waypoints
    // are shown ahead.
    CollectGroups();
    // A route without waypoints is complete from the start, as no visit would ever set this.
    visitedAll = elements.empty();
    SetActiveWaypoint(0);
    MarkActiveWaypoint();
}

void BaseWaypointController::CollectGroups() {
    for (const Element& element : elements) {
        // Several waypoints share a group, so each group is taken once. Waypoints outside a group
        // add nothing.
        Handle<WaypointGroup> group = element->GetAbove<WaypointGroup>();
        if (group && std::ranges::count(waypointGroups, group) == 0) waypointGroups.push_back(group);
    }
    std::ranges::stable_sort(waypointGroups, {},
                             [](const Handle<WaypointGroup>& group) { return group->id; });
}

// Where the player is on the route

BaseWaypointController::Point BaseWaypointController::ActiveWaypoint() const {
    // The index equals Count() after the last visit, so it is clamped: with 4 waypoints, index 4
    // still gives the one at position 3.
    return elements.empty() ? nullptr : GetElement(std::min(activeWaypointIndex, Count() - 1));
}

int BaseWaypointController::CurrentWaypointGroupIndex() const {
    Point active = ActiveWaypoint();
    return active ? active->group : 0;
}

Handle<WaypointGroup> BaseWaypointController::GroupAt(int place) const {
    if (waypointGroups.empty()) return nullptr;
    // The number is a position in the list sorted by id, not an id. A negative one wraps to a huge
    // value, so like one past the end it falls back to the first group.
    return waypointGroups[std::size_t(place) < waypointGroups.size() ? std::size_t(place) : 0];
}

Handle<WaypointGroup> BaseWaypointController::CurrentWaypointGroup() const {
    return GroupAt(CurrentWaypointGroupIndex());
}

VisitMode BaseWaypointController::CurrentVisitMode() const {
    Handle<WaypointGroup> group = CurrentWaypointGroup();
    // Without a group the strict mode applies, in which skipping is not allowed.
    return group ? group->visitMode : VisitMode::OrderedRequireAll;
}

BaseWaypointController::Point BaseWaypointController::GetNextPoint(const WaypointElement& waypoint) const {
    for (int i = 0; i + 1 < Count(); ++i) {
        if (GetElement(i).Get() == &waypoint) return GetElement(i + 1);
    }
    return nullptr;
}

bool BaseWaypointController::IsDue(const WaypointElement& waypoint) const {
    // Asks the stored list rather than computing it anew. SetActiveWaypoint replaces that list
    // before it tells the waypoints, so a waypoint is already due inside its OnBecameActive.
    return std::ranges::any_of(openWaypoints, [&](const Point& open) { return open.Get() == &waypoint; });
}

std::vector<BaseWaypointController::Point> BaseWaypointController::GetWaypointsAhead(int startIndex) const {
    Handle<WaypointGroup> group = CurrentWaypointGroup();
    if (!group) return {};
    // One slot for the current waypoint and one for each shown ahead; a negative setting counts as
    // 0.
    std::vector<Point> ahead(std::size_t(std::max(group->showWaypointsAhead, 0) + 1));
    int groupIndex = CurrentWaypointGroupIndex();
    for (int i = 0; i < Count(); ++i) {
        Point point = GetElement(i);
        // With startIndex 3 and two shown ahead, indices 3 to 5 land in slots 0 to 2. Index 2
        // gives -1, which wraps to a huge value and fails the size check below.
        auto slot = std::size_t(point->index - startIndex);
        if (!point->IsVisited && point->group == groupIndex && slot < ahead.size()) ahead[slot] = point;
    }
    return ahead;
}

int BaseWaypointController::CountVisited() const {
    return int(std::ranges::count_if(
        elements, [](const Element& each) { return As<WaypointElement>(each)->IsVisited; }));
}

void BaseWaypointController::SetActiveWaypoint(int index) {
    if (std::exchange(activeWaypointIndex, index) != index) OnActiveWaypointIndexChanged(index);
    // OpenWaypoints reads activeWaypointIndex, so the index has to be set before this.
    const std::vector<Point> before = std::exchange(openWaypoints, OpenWaypoints());
    for (const Point& point :
         openWaypoints | std::views::reverse) { // the GPS leads to the last that tells it
        // A waypoint that was open before and still is does not hear of it again.
        if (std::ranges::count(before, point) == 0) point->OnBecameActive();
    }
}

std::vector<BaseWaypointController::Point> BaseWaypointController::OpenWaypoints() const {
    return activeWaypointIndex < Count() ? std::vector{GetElement(activeWaypointIndex)}
                                         : std::vector<Point>();
}

// Visiting

bool BaseWaypointController::CheckElement(FinishConditionElement& element) {
    auto* point = dynamic_cast<WaypointElement*>(&element);
    Point active = ActiveWaypoint();
    return point && (point->IsVisited || (point->group == active->group && point->index == active->index));
}

void BaseWaypointController::HandleWaypointVisited(WaypointElement& waypoint) {
    // Sets the flag and drops a repeated report in one step; otherwise a second report would move
    // the index past a waypoint not yet visited.
    if (std::exchange(waypoint.IsVisited, true)) return;
    // Read before the index moves, because the next waypoint may belong to a group with another
    // mode.
    bool wasSkipped = CurrentVisitMode() == VisitMode::OrderedAllowSkipping && !waypoint.IsInsideTrigger();
    SetActiveWaypoint(activeWaypointIndex + 1);
    visitedAll = CountVisited() == Count();
    waypoint.AnimateWaypointVisibility(0, Color::Yellow().WithAlpha(0.5f));
    MarkActiveWaypoint();
    if (wasSkipped && !NextProgressStep(waypoint) && visitedAll) OnConditionMet(); // he need not stop there
}

void BaseWaypointController::MarkActiveWaypoint() {
    Point active = ActiveWaypoint();
    // Once all are visited the active waypoint is still the last one, but its slot stays empty, so
    // nothing is lit again.
    std::vector<Point> ahead = active ? GetWaypointsAhead(active->index) : std::vector<Point>();
    if (ahead.empty()) return Nembrio::Log::Info("Visual is empty");
    for (std::size_t slot = 0; slot < ahead.size(); ++slot) {
        if (!ahead[slot]) continue;
        // The current waypoint gets full visibility and the active colour, the next one 0.66, and
        // those further on 0.33.
        if (slot == 0)
            ahead[slot]->AnimateWaypointVisibility(1, activeWaypointColor);
        else
            ahead[slot]->AnimateWaypointVisibility(slot == 1 ? 0.66f : 0.33f);
    }
}

// Rewinding

void BaseWaypointController::TakePartAgain() {
    const Handle<GameFinishController>& leader = FinishController();
    // A controller that is still registered is left as it is, so repeated rewinds do not register
    // it twice.
    if (leader && !leader->IsRegistered(this)) leader->TryRegisterController(this);
}

// In a group of any order the index only counts, and the open ones may lie anywhere in it.
int BaseWaypointController::IndexAfterRewind() const {
    // If the first and third of four are visited, firstOpen is 1. An ordered group resumes there,
    // but a group of any order gets 2, the number visited. The group is taken from that open
    // waypoint, since the stored index is still the one from before the rewind.
    int firstOpen = 0;
    while (firstOpen < Count() && GetElement(firstOpen)->IsVisited) ++firstOpen;
    if (firstOpen == Count()) return firstOpen;
    Handle<WaypointGroup> group = GroupAt(GetElement(firstOpen)->group);
    return group && group->visitMode == VisitMode::AnyOrder ? CountVisited() : firstOpen;
}

std::vector<BaseWaypointController::Point> BaseWaypointController::WaypointsToShow() const {
    return GetWaypointsAhead(ActiveWaypoint()->index);
}

void BaseWaypointController::WaypointStateChanged(WaypointElement&) {
    TakePartAgain();
    visitedAll = CountVisited() == Count();
    // Must precede WaypointsToShow, which starts from the active waypoint. The flags have already
    // changed, so the index follows from them.
    SetActiveWaypoint(IndexAfterRewind());

    std::vector<Point> shown = WaypointsToShow();
    for (int i = 0; i < Count(); ++i) {
        Point point = GetElement(i);
        // Empty slots in the list match no waypoint. What is to be shown is skipped here and drawn
        // by MarkActiveWaypoint afterwards.
        if (std::ranges::count(shown, point) > 0) continue;
        if (point->IsSeen()) point->OnBecameInactive();
        point->AnimateWaypointVisibility(0); // also one that has only just begun to appear
    }
    MarkActiveWaypoint();
    if (visitedAll) OnConditionMet();
}

} // namespace GameFinishMonitor::Waypoints
