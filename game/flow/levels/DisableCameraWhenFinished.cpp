/*
 * Switches the camera of its own object on at GameplayState's LevelLoaded and off at its
 * GameFinished; until the first of them the camera keeps the state it had.
 */
#include "game/flow/levels/DisableCameraWhenFinished.h"

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "game/flow/states/GameplayState.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(DisableCameraWhenFinished) {
    c.Base<Component>();
}

void DisableCameraWhenFinished::OnStarted() {
    GameplayState::LevelLoaded.Add(this, [this] { Get<Camera>()->SetEnabled(true); });
    GameplayState::GameFinished.Add(this, [this] { Get<Camera>()->SetEnabled(false); });
}

} // namespace Lotmark
