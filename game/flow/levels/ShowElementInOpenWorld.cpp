/*
 * Copies the open-world flag after a level has loaded and lets the base class act on it.
 */
#include "game/flow/levels/ShowElementInOpenWorld.h"

#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/vehicles/PlayersCar.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ShowElementInOpenWorld) {
    c.Base<ShowElementWithConditionFullfiled>();
}

void ShowElementInOpenWorld::OnCreated() {
    GameplayEvents::LevelLoaded.Add(this, &ShowElementInOpenWorld::FollowLevel);
    // With a car already there the event may have passed, so the flag is taken at once.
    if (PlayersCar::Vehicle()) FollowLevel();
}

void ShowElementInOpenWorld::FollowLevel() {
    isOpenWorld = Moment::isOpenWorld;
    SetState();
}

} // namespace Lotmark
