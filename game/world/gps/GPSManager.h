#pragma once

#include "engine/base/Event.h"
#include "engine/base/OnlyOne.h"
#include "engine/base/Vector3.h"
#include "framework/core/properties/SmartProperty.h"

namespace TrafficSystem::GPS {
class TrafficGPS;
}

namespace Lotmark::GPS {

// Decides where the GPS guides: where a level says, or where the player has chosen. The gameplay state has
// one.
class GPSManager final : public engine::Described, public engine::OnlyOne<GPSManager> {
    DESCRIBED(GPSManager)

public:
    inline static engine::Event<> GPSTargetSet;
    inline static engine::Event<> TargetChanged; // also to none
    inline static engine::Event<> EndedByItself; // he has arrived, or the target has gone

    void Initialize();
    void Deinitialize();
    const engine::Ref<TrafficSystem::GPS::TrafficGPS>& TrafficGPS() const { return trafficGPS; }

    // The player's choice: the same target again ends the guidance. False then, and when no lane is near it.
    bool ActivateGPSToSpecifiedTarget(const engine::Vector3& target, bool visibleFromStart);
    void ActivateGPSThroughWaypoints(bool visibleFromStart);
    void Deactivate();
    void SetVisible(bool visible);
    bool IsGuidingTo(const engine::Vector3& target) const;
    // A job has expired, a crate was opened. Answers whether he was on his way there.
    bool HandleTargetGone(const engine::Vector3& target);

private:
    bool GuideTo(const engine::Vector3& target, bool visibleFromStart);
    void SetLastTarget(const std::optional<engine::Vector3>& target);
    void EndAtTarget();
    void EndGuidance();
    void OnLevelLoaded();
    void GuideInLobby();
    void GuideInMission();
    void OnLevelUnloaded();
    void OnVehicleLoaded();

    engine::Ref<TrafficSystem::GPS::TrafficGPS> trafficGPS;
    engine::Ref<Nembrio::SmartProperty<engine::Vector3>> LastTargetInLobby; // saved; zero is none
    std::optional<engine::Vector3> lastTarget;
    bool wasAway = false; // from the target, since it was set
    engine::Subscription forgettingTarget, watchingArrival;
};

} // namespace Lotmark::GPS
