#include "game/flow/levels/ShowElementInOpenWorld.h"

#include "game/common/Moment.h"
#include "game/flow/states/GameplayState.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ShowElementInOpenWorld) {
    c.Base<ShowElementWithConditionFullfiled>();
}

void ShowElementInOpenWorld::OnCreated() {
    GameplayState::LevelLoaded.Add(this, &ShowElementInOpenWorld::FollowLevel);
    if (GameplayState::PlayersVehicle()) FollowLevel();
}

void ShowElementInOpenWorld::FollowLevel() {
    isOpenWorld = Moment::isOpenWorld;
    SetState();
}

} // namespace Lotmark
