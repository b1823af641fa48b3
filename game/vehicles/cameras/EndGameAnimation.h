#pragma once

#include "engine/base/Curve.h"
#include "framework/core/properties/SmartProperty.h"
#include "game/vehicles/cameras/CameraBehaviour.h"

namespace OrbitingFollowCamera {

// Where the camera may drift, in its own axes; the first way that is free counts.
struct PositionOverrides {
    std::vector<engine::Vector3> directions = {
        {0, 0.7f, -1}, {0, -0.8f, -1}, {0, 1, 0}, {1, 0.5f, 0.5f}, {-1, 0.5f, 0.5f}};
};

// The end of a mission: driving is locked, the camera drifts away with the car in view, and a window says
// what went wrong. It sits on the rig.
class EndGameAnimation : public engine::Component {
    DESCRIBED(EndGameAnimation)

public:
    static constexpr std::string_view MsgIdentifier = "UIFailScreen"; // before the objective in a text's key
    static constexpr std::string_view IsPlayingPropertyKey = "IsEndGameAnimationPlaying";

    engine::Curve animationCurve = {{{0, 0, 0.2f, 0.2f}, {1, 1, 0.65f, 0.65f}}};
    PositionOverrides positionOverrides;
    float positionLerpDistance = 4; // metres
    std::string labelLocaleKey;

    // The text that the last run has shown; empty if it had none to show.
    const std::string& Reason() const { return reason; }

    float SuccessAnimationTime() const { return successAnimationTime; }
    float FailAnimationTime() const { return failAnimationTime; }
    void SetSuccessAnimationTime(float seconds);
    void SetFailAnimationTime(float seconds);

    // Each does nothing while one runs.
    void Play(const std::string& failedObjective = ""); // its id; none: the mission is completed
    void PlayForcedFail();
    void PlayForcedWithoutFail();
    void StopAnimation();
    static bool IsAnyPlaying();
    const engine::Ref<Nembrio::SmartProperty<bool>>& IsAnimationPlaying() const { return isAnimationPlaying; }

    engine::Event<> BeforeAnimationStarted;
    engine::Event<> AnimationStarted;
    engine::Event<> AnimationFinished; // also when there was nothing to show
    engine::Event<float> BaseAnimationDurationChanged;

    void OnCreated() override;
    void OnDestroyed() override { EndWithoutResult(); }

private:
    bool Prepare();
    void Run(bool isMissionFailed);
    engine::Routine Drift(engine::Vector3 way, float duration);
    void TurnToTarget();
    void EndWithoutResult();
    void Restore(); // all that a run has changed
    engine::Vector3 GetFirstAvailableAdditionalPositionOffset() const;

    float successAnimationTime = 1.5f; // seconds
    float failAnimationTime = 2.5f;

    engine::Handle<CameraBehaviour> rig;
    engine::Ref<Nembrio::SmartProperty<bool>> canDriveProperty;
    engine::Ref<Nembrio::SmartProperty<bool>> isAnimationPlaying;
    engine::RunningRoutine drift;
    std::string reason;
    bool obstacleDetectorBeenActive = false;
};

} // namespace OrbitingFollowCamera
