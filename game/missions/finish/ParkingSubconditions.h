#pragma once

#include "framework/core/properties/SmartProperty.h"
#include "game/missions/finish/SubconditionController.h"

namespace Lotmark {

class VehicleVisualPlacement;

// Is met when the vehicle stands near enough to the outlines on its own object, and straight enough.
class PrecisionParking final : public SubconditionController {
    DESCRIBED(PrecisionParking)

public:
    float maxRewardedDistance = 5; // metres at which the precision is 0
    float maxApproachAngle = 30;   // degrees at which about half of it is lost

    bool IsConditionMet() override;
    void HandleConditionFailed() override;

    void OnCreated() override;
    void OnDestroyed() override;

private:
    float CalculatePrecision() const;

    float stoodFor = 0; // seconds, with what is missing
    engine::Handle<VehicleVisualPlacement> placement;
    engine::Ref<Nembrio::SmartProperty<float>> precision, requiredPrecision;
    engine::Ref<Nembrio::SmartProperty<bool>> isPreciseEnough, includeAngle, showIndicator;
};

// Is met when the vehicle faces roughly the way of its object. While one stands, precision counts the angle.
class ApproachAngle final : public SubconditionController {
    DESCRIBED(ApproachAngle)

public:
    bool IsConditionMet() override;
    void HandleConditionFailed() override;

    void OnCreated() override;
    void OnDestroyed() override { includeAngle->SetValue(false); }

private:
    void HandleAngleChanged(bool isRight);

    engine::Ref<Nembrio::SmartProperty<bool>> isCorrect, includeAngle;
};

// Is met while the player's vehicle stands still.
class StopVehicle final : public SubconditionController {
    DESCRIBED(StopVehicle)

public:
    bool IsConditionMet() override;
};

} // namespace Lotmark
