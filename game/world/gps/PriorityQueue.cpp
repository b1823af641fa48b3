/*
 * A binary heap in a vector that never looks for an older entry of the same lane: a lane put in
 * twice also comes out twice, and the caller has to skip the second.
 */
#include "game/world/gps/PriorityQueue.h"

#include "engine/base/Format.h"
#include "framework/core/logging/Log.h"
#include "game/world/roads/TrafficLineGroup.h"

#include <algorithm>

namespace TrafficSystem::GPS {

using namespace engine;

void PriorityQueue::Clear() {
    heap.clear();
    turns = 0;
}

void PriorityQueue::Insert(TrafficLineGroup& element) {
    // The cost is copied, since AStarCost may change while the entry waits and would upset the
    // heap.
    heap.push_back({element.AStarCost, turns++, &element});
    std::push_heap(heap.begin(), heap.end());
}

Handle<TrafficLineGroup> PriorityQueue::RemoveRoot() {
    Check(!heap.empty(), "no lane is waiting");
    std::pop_heap(heap.begin(), heap.end());
    Handle<TrafficLineGroup> root = std::move(heap.back().group);
    heap.pop_back();
    return root;
}

void PriorityQueue::PrintHeap() const {
    if (heap.empty()) return;
    std::string costs;
    for (const Entry& entry : heap) costs += Format("{0} ; ", entry.cost);
    float least = std::ranges::min(heap, {}, &Entry::cost).cost;
    Nembrio::Log::Info(costs);
    Nembrio::Log::InfoFormat("{0}    {1}", heap.front().cost == least, least);
}

} // namespace TrafficSystem::GPS
