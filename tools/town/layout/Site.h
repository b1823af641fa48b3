#pragma once

#include "tools/town/geometry/Region.h"
#include "tools/town/layout/Streets.h"

namespace town {

// A position with a heading that has a name.
struct Spot {
    std::string name;
    Pose pose{};
    Vector2 size{};    // across and along its heading; zero for a mere point
    Station station{}; // of its street, if it belongs to one
    int lane = 0;
    const Junction* junction = nullptr;
    bool isBay = false;
};

// A named place as it is laid out: its lay-by, its yard and its spots.
class Site {
public:
    static constexpr float drivewayWidth = 10;
    static constexpr float clearance = 6; // metres before and behind it for a shelter and signs

    Site(const Plan::Place& plan, const Station& door);

    bool HasYard() const { return plan->hasRows; }
    // Where the driveways leave the street, the way in first.
    std::array<float, 2> Driveways() const;
    Outline LayBy() const;
    // The yard with its driveways.
    Region Yard() const;
    // The way round the yard, from the pavement to the pavement.
    Line Loop() const;
    // The roads of the yard, in the world.
    std::vector<Plan::YardRoad> YardRoads() const;
    // What of the yard is no road.
    Region Apron() const;
    // Something of the plan, which gives it in the axes of `frame`.
    Pose PoseOf(const Plan::Thing& thing) const {
        return frame.Moved(thing.at.x, thing.at.y).Turned(thing.turn);
    }

    const Plan::Place* plan;
    Station door;
    Pose frame;             // looks away from the street, from the yard's middle or the pavement's far edge
    float from = 0, to = 0; // what it takes of its way
    std::vector<Spot> spots;
    std::vector<Pose> parkedCars; // in the lay-by, beyond the bays

private:
    void LayOutKerb();
    void LayOutYard();
    void AddRows();
    void AddInYard(const std::string& name, const Vector2& at, float turn, const Vector2& size);
    void AddInLayBy(const std::string& name, float along, float length);
    float LayByDepth() const { return plan->isBusStop ? 3.1f : 2.8f; }

    float layByFrom = 0, layByTo = 0;
};

} // namespace town
