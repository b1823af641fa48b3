#pragma once

#include "engine/base/Vector3.h"

#include <array>
#include <cmath>
#include <map>
#include <vector>

namespace content {

// Gives points that lie closer than a reach the same number.
class PointIndex {
public:
    explicit PointIndex(float metres) : reach(metres) {}

    int Find(const engine::Vector3& p) {
        Cell cell{Round(p.x), Round(p.y), Round(p.z)};
        for (int i = 0; i < 27; i++) {
            Cell near{cell[0] + i % 3 - 1, cell[1] + i / 3 % 3 - 1, cell[2] + i / 9 - 1};
            auto [first, last] = cells.equal_range(near);
            for (; first != last; ++first) {
                if (Distance(points[first->second], p) < reach) return first->second;
            }
        }
        int index = static_cast<int>(points.size());
        cells.emplace(cell, index);
        points.push_back(p);
        return index;
    }

    std::vector<engine::Vector3> points;

private:
    using Cell = std::array<int, 3>;
    static int Round(float value) { return static_cast<int>(std::floor(value * 1000)); }

    float reach; // at most a millimetre, the size of a cell
    std::multimap<Cell, int> cells;
};

} // namespace content
