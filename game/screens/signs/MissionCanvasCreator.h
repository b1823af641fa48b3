#pragma once

#include "engine/scene/Template.h"

namespace Lotmark {

class MissionTrigger;

// Makes the signs of the mission triggers below it.
//
//     <MissionCanvasCreator missionCanvasTemplate="Signs/Mission"/>
class MissionCanvasCreator : public engine::Component {
    DESCRIBED(MissionCanvasCreator)

public:
    engine::Ref<engine::Template> missionCanvasTemplate;
    bool forceSpawnChildrenCanvases = false; // at its start, also for those that do not ask

    void SpawnMissionCanvas(MissionTrigger& trigger); // once for each

    void OnStarted() override;
};

} // namespace Lotmark
