/*
 * Sorts things into square cells, so that a search looks at those near an area instead of all of
 * them. Adding stores a thing once and notes its index in the cells its bounds cover; asking walks
 * the cells under the area and tests the bounds found there. A search marks nothing, so searches
 * may nest, but a visitor must not add to the grid it walks, as that can move the items.
 */
#pragma once

#include "tools/town/geometry/Pose.h"

#include <unordered_map>

namespace town {

// Finds things by where they lie.
template <class T>
class Grid {
public:
    explicit Grid(float cellSize = 16) : cellSize(cellSize) {}

    void Add(const Rect& bounds, T item) {
        Cells covered = CellsOf(bounds);
        for (int x = covered.left; x <= covered.right; x++) {
            // This is the index the entry gets after the loop, so the push to entries has to come
            // last.
            for (int y = covered.bottom; y <= covered.top; y++) cells[Key(x, y)].push_back(entries.size());
        }
        entries.push_back({bounds, covered, std::move(item)});
    }

    // Visits each item whose bounds touch the area, once, in an order that depends on nothing but these.
    void ForEach(const Rect& area, const auto& visit) const {
        Cells asked = CellsOf(area);
        for (int x = asked.left; x <= asked.right; x++) {
            for (int y = asked.bottom; y <= asked.top; y++) {
                auto cell = cells.find(Key(x, y));
                if (cell == cells.end()) continue;
                for (size_t index : cell->second) {
                    const Entry& entry = entries[index];
                    // A thing in several cells counts at the lowest one it shares with the area:
                    // covering columns 0..2 and asked for 1..3, it is visited at column 1.
                    bool isFirstMeeting = x == std::max(entry.cells.left, asked.left) &&
                                          y == std::max(entry.cells.bottom, asked.bottom);
                    if (isFirstMeeting && Grown(entry.bounds, 0.001f).Overlaps(area)) visit(entry.item);
                }
            }
        }
    }

    // The reach is a square, so bounds near its corners may lie up to 1.41 times as far away.
    void ForEachNear(const Vector2& point, float reach, const auto& visit) const {
        ForEach(Grown({point.x, point.y, 0, 0}, reach), visit);
    }

private:
    struct Cells {
        int left, bottom, right, top;
    };
    struct Entry {
        Rect bounds;
        Cells cells;
        T item;
    };

    static std::int64_t Key(int x, int y) { return std::int64_t(x) * 1000003 + y; }
    // Rounds down, not towards 0, or the cells on both sides of the origin would be one.
    int CellOf(float place) const { return int(std::floor(place / cellSize)); }
    Cells CellsOf(const Rect& area) const {
        return {CellOf(area.x), CellOf(area.y), CellOf(area.Max().x), CellOf(area.Max().y)};
    }

    float cellSize; // metres
    std::vector<Entry> entries;
    std::unordered_map<std::int64_t, std::vector<size_t>> cells;
};

} // namespace town
