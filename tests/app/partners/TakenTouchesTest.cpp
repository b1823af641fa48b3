/*
 * Checks that the throttle does nothing while some component still holds the touches, and that the
 * car drives again once the last holder has given them back.
 */
#include "framework/core/services/IActivityService.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/platform/PlatformPluginManager.h"
#include "pluginmanager/platform/TouchOwners.h"

#include "tests/app/cars/OpenWorldTest.h"

namespace Lotmark {

using namespace engine;

using TakenTouches = OpenWorldTest;

TEST_F(TakenTouches, TheCarAnswersAgainWhenNobodyHasThem) {
    PM::Surroundings::Permit();
    DriveOff();
    PM::TouchOwners& touches = *PM::PlatformPluginManager::Instance()->touchOwners;
    Handle<Component> one = Create()->Add<BoxCollider>(), other = Create()->Add<BoxCollider>();
    // `one` takes twice but gives back once further down, and that has to be enough: after
    // GiveBack(other) nobody may be left holding them.
    for (const Handle<Component>& taker : {one, other, one}) touches.Take(taker);
    player.Wait(1);
    touches.GiveBack(one);
    player.Wait(1);
    EXPECT_TRUE(Core::Activity()->IsEntered());
    Vector3 start = Position();
    player.Hold("Throttle", 1);
    EXPECT_LT(Distance(start, Position()), 0.1f);

    touches.GiveBack(other);
    player.Wait(1);
    EXPECT_FALSE(Core::Activity()->IsEntered());
    player.Hold("Throttle", 2);
    EXPECT_GT(Distance(start, Position()), 1);
}

} // namespace Lotmark
