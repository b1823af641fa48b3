/*
 * Turns the touch of the player's car on a pedestrian into a penalty. OnTriggerEnter filters the
 * contacts, and RewindForHit chooses what follows by the kind of game: nothing, putting the car
 * back, or opening the rewind with a reason for the failure. RewindForHit is static and takes its
 * text property as an argument, so it needs no trigger component.
 */
#include "game/rewind/ui/PedestrianRewindOnHit.h"

#include "engine/physics/Collider.h"
#include "engine/scene/Scene.h"
#include "framework/core/logging/Log.h"
#include "game/common/Moment.h"
#include "game/flow/levels/SelectedMissionController.h"
#include "game/flow/states/GameplayState.h"
#include "game/missions/finish/DriverHints.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/zones/ResetCarPosition.h"
#include "game/rewind/ui/UITimeRewindHud.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/world/pedestrians/LocalNavMeshManager.h"
#include "game/world/pedestrians/agents/StepAside.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(PedestrianRewindOnHit) {
    c.Base<Component>().FIELD(lockBehaviour).FIELD(playerTag).FIELD(endGameAnimationFailTextKey);
    c.METHOD(LockBehaviour);
}

namespace {

// The others race on, so only his car goes back.
void PutBack(const std::string& reason) {
    constexpr float clearOfHim = 5; // metres
    // Without a vehicle nothing is moved, but the reminder still appears.
    if (auto vehicle = PlayersCar::Vehicle()) ResetCarPosition::RewindInsteadOfReset(*vehicle, clearOfHim);
    DriverHints::Remind("default", reason);
}

} // namespace

bool PedestrianRewindOnHit::RewindForHit(const std::string& failTextKey,
                                         Nembrio::SmartProperty<std::string>& failText) {
    // Open world without a lesson: false and no effect. A lesson in the open world: no hit is
    // counted and the rewind opens. Outside the open world: the hit is counted first, then a joint
    // mission puts the car back and any other opens the rewind.
    bool isLesson = Moment::IsLesson(), isOpenWorld = Moment::isOpenWorld;
    if (isOpenWorld && !isLesson) return false;
    if (!isOpenWorld) {
        Nembrio::Log::Info("Pedestrian hitted");
        Ref<LotmarkMission> mission = SelectedMissionController::Mission();
        // The loaded mission stands in when none is selected. With neither, the count is skipped
        // but the hit still has its consequences.
        if (!mission) mission = LevelsConfigHelper::LoadedMission();
        if (mission) ++mission->pedestriansHit;
        if (Moment::isJointMission) {
            // The reason goes into the hint here; `failText` stays untouched.
            PutBack(failTextKey);
            return true;
        }
    }
    // Text and override are set before the HUD opens, so that they are in place when it does.
    failText.SetValue(failTextKey);
    UITimeRewindHud::OverrideDefaultEndGameAnimationLocale()->SetValue(true);
    UITimeRewindHud::OpenUnasked();
    return true;
}

void PedestrianRewindOnHit::OnTriggerEnter(Handle<Collider> other) {
    if (lockBehaviour || !other || other->Object().Tag() != playerTag) return;
    // Touch has the last word: if it returns false, the contact has no consequence.
    if (!GameplayState::Instance()->LocalNavMeshManager->Touch(*other, GetAbove<StepAside>())) return;
    RewindForHit(endGameAnimationFailTextKey, *UITimeRewindHud::EndGameAnimationLocaleKey());
}

} // namespace Lotmark
