#pragma once

#include "engine/scene/Scene.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/ui/states/StatesConfigNode.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/vehicles/physics/TestGround.h"

namespace Lotmark {

// Once the services run: while the result is kept, the test ground is the open world in the town's place, and
// the player starts at its origin in the driving school's car.
inline engine::Subscription PlayOnTestGround() {
    using namespace engine;
    using Nembrio::States::StatesConfigNode;
    const std::string town = "Scenes/Town", ground = "Scenes/TestGround";
    for (auto& state : Core::Config()->GetDeserializedPropertyTree<StatesConfigNode>("states")->states)
        std::ranges::replace(state.scenes, town, ground);
    MiscConfigNode::Config()->ScenerySceneName = ground;
    Ref<LotmarkMission> openWorld = LevelsConfigHelper::GetMission(MiscConfigNode::FirstLevelIdentifier);
    openWorld->levelData.requiredScenes.clear();
    openWorld->defaultVehicle = "trainer";
    openWorld->localPedestriansEnabled = false; // it has no pavements
    return scenes.loaded.Add([ground](Handle<Scene> scene) {
        for (const Ref<SceneObject>& root : std::vector(scene->Roots().begin(), scene->Roots().end())) {
            if (root->Name() == "SingleMissions") root->Destroy(); // no lane leads to them here
        }
        if (scene->Path() != ground) return;
        scenes.Find<Kordyn::TestGround>()->Car()->Destroy();
        scene->Create(MiscConfigNode::Config()->VehiclePivRelName);
    });
}

} // namespace Lotmark
