/*
 * Runs the parking stage of a level and passes its result to the mission. The events of its base
 * class drive it: the start lights up the bay's placement and marks parking as active, and being
 * put off or met takes that back. The objective is found only when the mission begins tracking,
 * and from then on each question about the condition also updates it.
 */
#include "game/missions/finish/PrecisionParkingController.h"

#include "framework/core/logging/Log.h"
#include "game/missions/finish/DriverHints.h"
#include "game/missions/finish/LevelObjectives.h"
#include "game/missions/finish/LotmarkFinishController.h"
#include "game/missions/finish/ParkingProperties.h"
#include "game/missions/finish/VehicleVisualPlacement.h"

namespace Lotmark::Missions {

using namespace engine;

DESCRIBE(PrecisionParkingController) {
    c.Base<GameFinishMonitor::ConditionController>();
}

void PrecisionParkingController::OnCreated() {
    parkingActive = ParkingProperties::ParkingActive();
    parkingActive->SetValue(false);
    ConditionStarted.Add(this, &PrecisionParkingController::HandleConditionStarted);
    ConditionPutOff.Add(this, &PrecisionParkingController::TakeDownSign);
    ConditionMet.Add(this, &PrecisionParkingController::HandleConditionMet);
    ConditionMissed.Add(this, [] { DriverHints::Remind("warning", "parking.stayInZone"); });
    mission = LevelObjectives::Mission();
    if (mission)
        mission->ObjectivesTrackingStarted.Add(this, &PrecisionParkingController::HandleMissionStarted);
}

// The first controller to ask creates the finish controller in this scene; later ones share it.
void PrecisionParkingController::InitGameFinishController() {
    SetFinishController(LotmarkFinishController::Init<LotmarkFinishController>(Scene()));
}

void PrecisionParkingController::HandleMissionStarted() {
    // Mission is set here, because this is subscribed only when one was found.
    objective = LevelObjectives::FindOrAdd<PrecisionParkingObjective>(*mission);
}

// Before tracking starts there is no objective, and the answer then depends on activeElement
// alone. The data is written before Update, so that the objective judges the new state.
bool PrecisionParkingController::IsConditionMet() {
    bool isParked = bool(activeElement);
    if (objective) {
        objective->GetData().isParked = isParked;
        objective->Update();
    }
    return isParked;
}

void PrecisionParkingController::HandleConditionStarted() {
    if (Handle<VehicleVisualPlacement> placement = GetVehiclePlacement()) placement->SetActive();
    parkingActive->SetValue(true);
    // Reset at each start, so that a requirement left by an earlier stage does not carry over.
    ParkingProperties::RequiredPrecision()->SetValue(ParkingProperties::defaultRequiredPrecision);
}

// The bay keeps its frame, which is seen from the start.
void PrecisionParkingController::TakeDownSign() {
    parkingActive->SetValue(false);
    ParkingProperties::ShowIndicator()->SetValue(false);
    if (Handle<VehicleVisualPlacement> placement = GetVehiclePlacement()) placement->PutOff();
}

// Does all that putting off does, and then also sets the placement inactive.
void PrecisionParkingController::HandleConditionMet() {
    TakeDownSign();
    if (Handle<VehicleVisualPlacement> placement = GetVehiclePlacement()) placement->SetInactive();
}

// May return null in two ways: with no next element, which is logged, or with a bay that has no
// placement, which is not. Callers test for both.
Handle<VehicleVisualPlacement> PrecisionParkingController::GetVehiclePlacement() const {
    if (Element bay = NextElement()) return bay->Get<VehicleVisualPlacement>();
    Nembrio::Log::Error("[PrecisionParkingController] Controller not registered. Check config!");
    return nullptr;
}

} // namespace Lotmark::Missions
