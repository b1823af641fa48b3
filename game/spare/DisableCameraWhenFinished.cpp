/*
 * Switches the camera on its own object on when a level has loaded and off when the game is
 * finished, looking the camera up at each event.
 */
#include "game/spare/DisableCameraWhenFinished.h"

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "game/common/GameplayEvents.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(DisableCameraWhenFinished) {
    c.Base<Component>();
}

void DisableCameraWhenFinished::OnStarted() {
    GameplayEvents::LevelLoaded.Add(this, [this] { Get<Camera>()->SetEnabled(true); });
    GameplayEvents::GameFinished.Add(this, [this] { Get<Camera>()->SetEnabled(false); });
}

} // namespace Lotmark
