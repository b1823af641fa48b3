#pragma once

#include "engine/base/Quaternion.h"
#include "engine/scene/Transform.h"
#include "game/world/gps/GPSMatcher.h"

namespace TrafficSystem::GPS {

class GPSArrowsPool;
class GPSConfig;

// Where one arrow lies on the route.
struct GPSArrowData {
    int section = 0;    // its place among those of the route
    int groupId = 0;    // of the section's first point
    float distance = 0; // metres along the section
    float time = 0;     // the same as a share of it
    engine::Vector3 position;
    engine::Quaternion rotation;
    float roll = 0; // degrees; it leans into a turn
};

// Lays evenly spaced arrows along a route, from the start of the car's lane, and shows those ahead of the
// car.
class GPSPathDrawer {
public:
    void Initialize(const engine::Ref<GPSConfig>& newConfig);
    void Deinitialize();

    void CachePathPoints(const Route& path);
    void CachePathArrowData(const TrafficPointData& startPoint, const TrafficPointData& targetPoint);
    void DrawPathOnRoad(float timeOnCurve, // the share of its section that the car has driven
                        const engine::Transform& car);
    void ClearVisual();
    // To a goal nearby by the shortest way, instead of along the route.
    void DrawWayAcross(const engine::Vector3& goal, const engine::Transform& car);
    // Whether nothing stands between them, and no lawn lies there.
    static bool IsOpenGround(const engine::Vector3& goal, const engine::Transform& car);
    float LengthToTarget() const;                     // metres from the car's section on
    std::vector<engine::Vector3> WayToTarget() const; // from the car's section on; empty without a route

    bool IsAnySeen() const; // in the picture

    const engine::Handle<GPSArrowsPool>& ArrowsPool() const { return arrowsPool; }

private:
    // The way from one point of the route to the next.
    struct Section {
        engine::Handle<TrafficLineGroup> group; // of its first point
        int pointId = 0;
        engine::Vector3 from, to;
        TransitionType shape = TransitionType::Line;
        engine::Vector3 curvePoint1, curvePoint2;
        float length = 0;                     // metres
        Direction turn = Direction::Straight; // of a curve between two lanes

        engine::Vector3 At(float time) const;
        bool BeginsAt(const TrafficPointData& point) const; // or level with it in a lane beside it
    };

    void AddLane(const engine::Handle<TrafficLineGroup>& group);
    bool AddConnection(TrafficLineGroup& from, const TrafficLineGroup& entered,
                       const TrafficLineGroup& driven);
    int FindSection(const TrafficPointData& point, int first) const; // their number when there is none
    void AddArrow(int section, float distance);
    std::size_t ShowWay(const std::vector<engine::Vector3>& way, const engine::Transform& car,
                        std::size_t shown);
    bool IsTaken(const engine::Vector3& place, std::size_t shown) const; // by one of so many arrows
    void Show(std::size_t arrow, const engine::Vector3& position, const engine::Quaternion& rotation,
              float roll);

    engine::Ref<GPSConfig> config;
    engine::Handle<GPSArrowsPool> arrowsPool;
    std::vector<Section> sections;
    std::vector<GPSArrowData> arrowData;
    int carSection = 0;
    int endSection = 0; // behind that of the target
};

} // namespace TrafficSystem::GPS
