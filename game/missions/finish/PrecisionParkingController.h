#pragma once

#include "framework/core/properties/SmartProperty.h"
#include "game/missions/finish/ConditionController.h"
#include "game/missions/objectives/PrecisionParkingObjective.h"

namespace Lotmark {
class LotmarkMission;
class VehicleVisualPlacement;
} // namespace Lotmark

namespace Lotmark::Missions {

// The last stage of a level: it is met, and the mission's parking objective with it, once the bay counts.
class PrecisionParkingController final : public GameFinishMonitor::ConditionController {
    DESCRIBED(PrecisionParkingController)

public:
    int Priority() const override { return 0; }
    Element NextElement() const override { return elements.empty() ? nullptr : elements.front(); }
    bool IsConditionMet() override;

    engine::Handle<VehicleVisualPlacement> GetVehiclePlacement() const;                   // of its first bay
    const engine::Ref<PrecisionParkingObjective>& Objective() const { return objective; } // may be none

    void OnCreated() override;
    void OnDestroyed() override { parkingActive->SetValue(false); }

private:
    void InitGameFinishController() override;
    void HandleMissionStarted();
    void HandleConditionStarted();
    void TakeDownSign();
    void HandleConditionMet();

    engine::Handle<LotmarkMission> mission;
    engine::Ref<PrecisionParkingObjective> objective;
    engine::Ref<Nembrio::SmartProperty<bool>> parkingActive;
};

} // namespace Lotmark::Missions
