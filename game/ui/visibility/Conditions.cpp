/*
 * Supplies conditions that switch elements on or off, such as a new player or an app review. Those
 * with the UI base are asked again when their window is about to show; the open world one follows
 * level loads, storing isOpenWorld before it calls SetState.
 */
#include "game/ui/visibility/Conditions.h"

#include "framework/core/Core.h"
#include "framework/core/services/IPluginsService.h"
#include "game/common/Moment.h"
#include "game/flow/states/GameplayState.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ShowElementIfInTutorial) {
    c.Base<UIShowElementWithConditionFullfiled>();
}
DESCRIBE(HideElementIfInReview) {
    c.Base<UIShowElementWithConditionFullfiled>();
}
DESCRIBE(ShowOnApplePlatformOnly) {
    c.Base<UIShowElementWithConditionFullfiled>();
}

bool ShowElementIfInTutorial::IsConditionFulfilled() {
    return Moment::isNewPlayer;
}

bool HideElementIfInReview::IsConditionFulfilled() {
    // Without a plugins service the condition does not hold.
    return Core::Plugins() && Core::Plugins()->Config().IsInReview();
}

DESCRIBE(ShowElementInOpenWorld) {
    c.Base<ShowElementWithConditionFullfiled>();
}

void ShowElementInOpenWorld::OnCreated() {
    GameplayState::LevelLoaded.Add(this, &ShowElementInOpenWorld::FollowLevel);
    // A level loaded before this object was created sends no more event, so an existing vehicle
    // stands for it.
    if (GameplayState::PlayersVehicle()) FollowLevel();
}

void ShowElementInOpenWorld::FollowLevel() {
    isOpenWorld = Moment::isOpenWorld;
    SetState();
}

} // namespace Lotmark
