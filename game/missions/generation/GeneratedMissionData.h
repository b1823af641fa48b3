#pragma once

#include "engine/base/DateTime.h"
#include "engine/base/Quaternion.h"
#include "engine/reflect/Describe.h"

namespace Lotmark {

// A thing that stands beside a point of a route.
struct PropsData {
    engine::Vector3 position;
    engine::Vector3 rotation; // degrees
    std::string templatePath;

    bool operator==(const PropsData&) const = default;
};

// One point of a generated route.
struct WaypointData {
    engine::Vector3 position;
    engine::Vector3 rotation; // degrees
    engine::Vector3 scale = {1, 1, 1};
    bool isScalable = false; // its waypoint takes the scale
    std::vector<PropsData> props = {};

    bool IsFinite() const;
    bool operator==(const WaypointData&) const = default;
};

// All that is saved or sent of one generated mission.
class GeneratedMissionData : public engine::Described {
    DESCRIBED(GeneratedMissionData)

public:
    std::string missionID;   // of a joint mission
    std::string missionType; // of a job: the name of its MissionTypeData
    int seed = 0;            // of a joint mission, from which every machine makes the route
    std::vector<engine::Vector3> waypointsPositions; // these two are only carried along
    std::vector<engine::Vector3> waypointsRotations;
    std::vector<WaypointData> waypoints; // from the start to the finish
    engine::DateTime disapearTime;       // on the server's clock

    engine::Vector3 TriggerPosition() const { return waypoints.at(0).position; }
    engine::Quaternion TriggerRotation() const { return GetRotation(0); }
    engine::Quaternion GetRotation(std::size_t point) const {
        return engine::Quaternion::Euler(waypoints.at(point).rotation);
    }
};

} // namespace Lotmark
