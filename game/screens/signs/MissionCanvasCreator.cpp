/*
 * Hangs a sign above a mission trigger, either when SpawnMissionCanvas is called or, with
 * forceSpawnChildrenCanvases, at the start for each direct child that has a MissionTrigger.
 */
#include "game/screens/signs/MissionCanvasCreator.h"

#include "game/missions/model/LotmarkMission.h"
#include "game/missions/start/MissionTrigger.h"
#include "game/screens/signs/MissionCanvas.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MissionCanvasCreator) {
    c.Base<Component>().FIELD(missionCanvasTemplate).FIELD(forceSpawnChildrenCanvases);
}

void MissionCanvasCreator::SpawnMissionCanvas(MissionTrigger& trigger) {
    // The flag is kept on the trigger, so both ways of making a sign share it and the second call
    // for the same trigger does nothing.
    if (std::exchange(trigger.missionCanvasInitialized, true)) return;
    InGameCanvas::HangAbove(trigger.Object(), *missionCanvasTemplate)
        ->Get<MissionCanvas>()
        ->Initialize(trigger.AssignedMission());
}

void MissionCanvasCreator::OnStarted() {
    if (!forceSpawnChildrenCanvases) return;
    for (const Ref<SceneObject>& child : Object().Children()) {
        if (Handle<MissionTrigger> trigger = child->Get<MissionTrigger>()) SpawnMissionCanvas(*trigger);
    }
}

} // namespace Lotmark
