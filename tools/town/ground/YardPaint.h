#pragma once

#include "tools/town/ground/Markings.h"

namespace town {

// What is painted onto a yard: edges and tracks of its roads, joints of its concrete, bays and signs.
class YardPaint {
public:
    YardPaint(const Town& town, const Site& site, std::vector<Marking>& markings);

    void Add();

private:
    void AddRoads();
    void AddConcrete();
    void AddBays();
    void AddSigns();
    static Region ShapeOf(const Plan::Sign& sign, const Pose& pose);
    // The parts of a region that lie on the yard.
    void AddRegion(const Region& region, Color32 color, float height);
    static Region FiguresOf(int number, const Pose& middle);

    const Town& town;
    const Site& site;
    const Plan::Quarter& quarter;
    const Region yard, apron; // a little smaller than they are, since a kerb would lift what touches it
    std::vector<Marking>& markings;
};

} // namespace town
