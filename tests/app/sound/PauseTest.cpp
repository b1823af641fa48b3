/*
 * Checks that the car's sounds stay on in a short pause, fall silent in a long one and return when
 * the menu hides.
 */
#include "engine/audio/AudioGroup.h"
#include "engine/audio/AudioSource.h"
#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "game/screens/menus/UIGameplayMenu.h"
#include "tests/app/life/LifeTest.h"

namespace Lotmark {
namespace {

using namespace engine;

class PauseSound : public LifeTest {
protected:
    // A playing source without a group counts as full volume; with nothing playing the answer is
    // 0.
    static float LoudestShare() {
        float share = 0;
        for (const Handle<AudioSource>& source : Car()->Object().GetAllBelow<AudioSource>())
            if (source->IsPlaying()) share = std::max(share, source->group ? source->group->volume : 1);
        return share;
    }
};

TEST_F(PauseSound, TheEngineIsSilentInALongPauseOnly) {
    DriveOffAlone();
    UIGameplayMenu::Open();
    player.WaitFor("UIGameplayMenu");
    player.Wait(2);
    EXPECT_EQ(LoudestShare(), 1);
    // Full volume after 2 s and none after 8 s, so the silence has to set in between.
    player.Wait(6);
    EXPECT_EQ(LoudestShare(), 0);
    const Handle<CompoundVehicle> before = Car();
    Loader().ReloadVehicle(); // as after a lost room
    // There may be no car for a while during the reload, hence the null check before comparing.
    player.WaitUntil("the next car", [&] { return Car() && Car() != before; });
    player.Wait(1);
    // The new car's sources have to join the silence although they were made during the pause.
    EXPECT_EQ(LoudestShare(), 0);
    Core::UI()->GetWindow("UIGameplayMenu")->Hide();
    player.Wait(1.5);
    EXPECT_EQ(LoudestShare(), 1);
}

} // namespace
} // namespace Lotmark
