#pragma once

#include "engine/base/OnlyOne.h"
#include "engine/scene/Component.h"

#include <optional>

namespace Lotmark {

class CompoundVehicle;
class Vehicle;

// Puts the player's vehicle back onto the road, and by itself once it has fallen through the ground. For a
// moment afterwards other players drive through it, and crashes cost no points. The one in the gameplay scene
// has the settings.
class ResetCarPosition final : public engine::Component, public engine::OnlyOne<ResetCarPosition> {
    DESCRIBED(ResetCarPosition)

public:
    float searchingDistance = 100;      // metres
    engine::Vector3 offset = {0, 1, 0}; // from the lane's point

    // For the key and for buttons. Nothing under the input lock, nor in a mission before the car is slow; far
    // from all roads it sets the car upright. Where neither traffic nor arrows lead on, the next gate does.
    void ResetToNearestTrafficPoint();

    // A vehicle that tows is rewound where that helps. False, and nothing moves, without a vehicle or a road
    // clear of zones that would send it back again.
    // It stands as the lane runs, or against it where that is nearer to a given way.
    [[nodiscard]] static bool ResetToNearestTrafficPoint(float range, const engine::Vector3& way = {});
    static void ResetToPosition(const engine::Vector3& position, const engine::Quaternion& rotation);
    // Goes back in time until the vehicle is so many metres away and on solid ground, as far as the recording
    // allows.
    static void RewindInsteadOfReset(Vehicle& vehicle, float minimalPositionOffset);
    static void HideAndMoveVehicle(const engine::Vector3& position, const engine::Quaternion& rotation);
    static void ShowVehicle();
    static bool IsVehicleHidden() { return originalCrashSettings.has_value(); }

    static bool IsInTheAir(); // no wheel of the player's vehicle touches anything

    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;

private:
    static void RememberCrashRule();
    static void ShowVehicleLater();
    static engine::Routine WaitAndShow();
    static bool IsFreedByRewind(CompoundVehicle& vehicle);
    static engine::Vector3 Offset() { return instance ? instance->offset : engine::Vector3{}; }

    void EndGraceTime();
    void BringBackFromBelow(CompoundVehicle& vehicle);

    double nextLook = 0;                  // game time
    std::optional<engine::Vector3> solid; // where he last had ground below him

    inline static float invulnerabilityTime = 1;             // seconds
    inline static std::optional<bool> originalCrashSettings; // while the vehicle is hidden
    inline static engine::RunningRoutine showing;
};

} // namespace Lotmark
