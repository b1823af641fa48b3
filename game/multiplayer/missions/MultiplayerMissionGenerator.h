#pragma once

#include "engine/scene/Template.h"
#include "game/missions/generation/GeneratedMission.h"

namespace Lotmark {

// The generated joint missions of the room, of which there are none. Their routes are made from a seed and
// without taken places, which differ between machines.
class MultiplayerMissionGenerator {
public:
    static bool IsGenerationActive() { return false; }
    static std::vector<engine::Ref<GeneratedMissionData>> GeneratedMissionsDatas() { return {}; }
    static engine::Ref<GeneratedMission> GetMissionFromData(const engine::Ref<GeneratedMissionData>&) {
        return nullptr;
    }
    static engine::Ref<engine::Template> GetMissionTriggerTemplate() { return nullptr; }
    static engine::Ref<engine::Template> GetMissionCanvasTemplate() { return nullptr; }
};

} // namespace Lotmark
