#pragma once

#include "engine/base/Handle.h"

#include <vector>

namespace TrafficSystem {
class TrafficLineGroup;
}

namespace TrafficSystem::GPS {

// Lanes by the cost that they had when they were put in: the cheapest first, and of equal ones the earliest.
// A lane whose cost drops is put in again.
class PriorityQueue {
public:
    bool IsEmpty() const { return heap.empty(); }
    void Clear();
    void Insert(TrafficLineGroup& element);
    engine::Handle<TrafficLineGroup> RemoveRoot();
    void PrintHeap() const;

private:
    struct Entry {
        float cost;
        int turn;
        engine::Handle<TrafficLineGroup> group;

        bool operator<(const Entry& other) const {
            return cost != other.cost ? cost > other.cost : turn > other.turn;
        }
    };

    std::vector<Entry> heap;
    int turns = 0;
};

} // namespace TrafficSystem::GPS
