#include "game/world/town/WhileDriving.h"

#include "engine/scene/SceneObject.h"
#include "game/common/GameplayEvents.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(WhileDriving) {
    c.Base<Component>().FIELD(target);
}

void WhileDriving::OnCreated() {
    GameplayEvents::VehicleLoaded.Add(this, &WhileDriving::Show);
    GameplayEvents::Left.Add(this, &WhileDriving::Hide);
}

void WhileDriving::Show() {
    target->SetActive(true);
}

void WhileDriving::Hide() {
    target->SetActive(false);
}

} // namespace Lotmark
