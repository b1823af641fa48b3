#pragma once

#include "game/missions/generation/routes/MissionWaypointsGenerator.h"

// Routes over the town's spots. One that cannot be finished is empty.
namespace DefinedSpots {

// From a random spot to the nearest ones in turn, and by its way in to the nearest end.
class DefinedSpotsWaypointsGenerator : public Lotmark::MissionWaypointsGenerator {
    DESCRIBED(DefinedSpotsWaypointsGenerator)

public:
    std::string startGroupType, wayGroupType, endGroupType;

    // The bay at the end lies beside its way in.
    bool MakesSense(const Lotmark::MissionTypeData& type,
                    std::span<const Lotmark::WaypointData> route) const override;

protected:
    // What lies between the start and the way in; none when it cannot be found.
    virtual std::optional<Lotmark::GeneratedRoute> GetWayPoints(Lotmark::RouteSearch& search,
                                                                engine::Vector3 position) const;

private:
    Lotmark::GeneratedRoute BuildRoute(Lotmark::RouteSearch& search) const override;
};

// The same with a drive along the lanes in the middle.
class DefinedSpotsHybridWaypointsGenerator : public DefinedSpotsWaypointsGenerator {
    DESCRIBED(DefinedSpotsHybridWaypointsGenerator)

public:
    float targetDistance = 1000; // these are the settings of a LaneDrive
    float angleDistanceMultiplier = 1;
    float minMultiplierCalculatingAngle = 0;

    // From the last gate the lane leads on into the way in, or he would drive once more round the town.
    bool MakesSense(const Lotmark::MissionTypeData& type,
                    std::span<const Lotmark::WaypointData> route) const override;

private:
    std::optional<Lotmark::GeneratedRoute> GetWayPoints(Lotmark::RouteSearch& search,
                                                        engine::Vector3 position) const override;
};

// Two legs of spots that lie about the type's minDistanceBetweenWaypoints apart, and an end.
class DefinedSpotsCheckpointGenerator : public Lotmark::MissionWaypointsGenerator {
    DESCRIBED(DefinedSpotsCheckpointGenerator)

public:
    int way1GroupsAmount = 2;
    int way2GroupsAmount = 2;
    int distanceFlexibility = 33; // percent, either way
    std::string distanceDiscription =
        "Distances array size, has to be same as total amount of points in mission - 1. Value 150 represents "
        "150%, and 33 represents 33% of default distance.";
    std::vector<int> groupDistanceMultiplier;
    // Each route draws one of each list. It has no end when that list is empty or begins with "empty".
    std::vector<std::string> startGroupType, way1GroupType, way2GroupType, endGroupType;

private:
    Lotmark::GeneratedRoute BuildRoute(Lotmark::RouteSearch& search) const override;
};

} // namespace DefinedSpots
