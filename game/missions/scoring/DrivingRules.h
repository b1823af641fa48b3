#pragma once

#include "engine/scene/Layers.h"
#include "game/missions/scoring/ComfortRules.h"

namespace engine {
struct Contact;
}

// The rules that count anywhere on the road.

namespace Lotmark {

// A knock costs more the faster the car was, and double against another car.
class CrashPoints final : public ComfortRule<CrashPoints> {
    DESCRIBED(CrashPoints)

private:
    void OnEnabled() override;
    void FollowVehicle();
    void Crash(const engine::Contact& contact);

    engine::Subscription contacts;
};

// Driving faster than the lane allows, with some tolerance.
class SpeedPoints final : public ComfortRule<SpeedPoints> {
    DESCRIBED(SpeedPoints)

public:
    static std::optional<int> LimitOfLane(); // km/h; none away from all lanes

private:
    bool ReadParameters() override;
    void OnEnabled() override;
    void CheckSpeed(float);
    MessageBase::Strings FaultDetails() const override;
    int SpeedLimit() const { return LimitOfLane().value_or(defaultSpeedLimit); } // km/h

    int defaultSpeedLimit = 0; // away from all lanes
    int speedTolerance = 0;
};

// Having the middle of the car beyond a double line.
class DoubleLinePoints final : public ComfortRule<DoubleLinePoints> {
    DESCRIBED(DoubleLinePoints)

private:
    void OnEnabled() override;
    void CheckLine();

    engine::LayerMask lines;
    int framesSinceCheck = 0;
};

// Running somebody over. No pass spares the player that.
class PedestrianHitPoints final : public ComfortRule<PedestrianHitPoints> {
    DESCRIBED(PedestrianHitPoints)

private:
    void OnEnabled() override;
    bool CheckVIPPass() const override { return false; }
};

// Time forgives: the negative total sinks step by step.
class PointsRegeneration final : public ComfortRule<PointsRegeneration> {
    DESCRIBED(PointsRegeneration)

private:
    void OnEnabled() override;
    void Regenerate();

    float currentTime = 0; // seconds since the last step
};

} // namespace Lotmark
