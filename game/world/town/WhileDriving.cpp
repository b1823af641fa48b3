#include "game/world/town/WhileDriving.h"

#include "engine/scene/SceneObject.h"
#include "game/flow/states/GameplayState.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(WhileDriving) {
    c.Base<Component>().FIELD(target);
}

void WhileDriving::OnCreated() {
    GameplayState::VehicleLoaded.Add(this, &WhileDriving::Show);
    GameplayState::Left.Add(this, &WhileDriving::Hide);
}

void WhileDriving::Show() {
    target->SetActive(true);
}

void WhileDriving::Hide() {
    target->SetActive(false);
}

} // namespace Lotmark
