#pragma once

#include "engine/base/Quaternion.h"
#include "engine/scene/Component.h"
#include "engine/scene/Resources.h"

namespace TrafficSystem {

// The lanes and pavements of a road, as far as a preset carries them.
struct RoadProfile {
    bool isCarPath = true;
    bool isGPSPath = false;
    int forwardLinesCount = 1;
    int backwardLinesCount = 1;
    float distanceBetweenDirections = 0; // metres, as all below
    float distanceBetweenLines = 0;
    float lineWidth = 4;
    float pointsDistance = 20;
    bool pavementOnLeft = false;
    bool pavementOnRight = false;
    float pavementHeight = 0.5f;
    float outgoingPavementOffset = 0;
    float incomingPavementOffset = 0;
};

// Gives the road near its control point a spacing of its own.
class TrafficRoadControlPoint : public engine::Component {
    DESCRIBED(TrafficRoadControlPoint)

public:
    bool overrideDistance = false;
    float pointsDistance = 20; // metres
};

// For tools that make lanes: a B-spline along control points, sampled at even distances.
class TrafficRoad : public engine::Component, public RoadProfile {
    DESCRIBED(TrafficRoad)

public:
    inline static bool useLastLoadedPreset = false;

    TrafficRoad() { lineWidth = 5; }

    int _curveDegree = 2;
    float _calculationSteep = 0.002f;                  // of the curve's parameter
    engine::Handle<engine::SceneObject> controlPoints; // its children are
    engine::Handle<engine::SceneObject> trafficPoints, gpsPoints, pavementPoints;
    float leftPavementDistance = 7, rightPavementDistance = 7; // metres from the middle

    std::vector<int> nV; // the knots
    std::vector<engine::Vector3> positions;
    std::vector<engine::Quaternion> rotations;

    void LoadPreset();
    void CalculateVectors();
    float CalculateCurveLength(); // after CalculateVectors; fills positions and rotations
    engine::Vector3 DeBoor(int r, int i, float u) const;

private:
    engine::Vector3 PointAt(float u) const;
    float SpacingAt(float u) const;
    void AddSample(const engine::Vector3& behind, const engine::Vector3& position);

    std::vector<engine::Vector3> controlPositions;
};

// A profile that is kept for other roads.
class TrafficRoadPreset : public engine::Resource, public RoadProfile {
    DESCRIBED(TrafficRoadPreset)

public:
    inline static engine::Ref<TrafficRoadPreset> lastLoadedPreset;

    bool isPedestrianPath = false;
    float leftPavementDistance = 7, rightPavemntDistance = 7; // metres; never copied

    static engine::Ref<TrafficRoadPreset> CreateNew(const TrafficRoad& road);
    static std::vector<engine::Ref<TrafficRoadPreset>> GetPresets();
    void ApplyToRoad(TrafficRoad& road);
};

} // namespace TrafficSystem
