/*
 * Plays the "tail" mission in the running game: once by setting the car down at chosen distances
 * behind the ghost, once by chasing it. It checks the distance slider, the windows on screen, the
 * hints and the saved result. StartTail has to come first, because the other helpers look up the
 * ghost, the slider and the camera in the loaded level afresh at each call. The last test uses the
 * same fixture to take pictures of the HUD in two screen shapes and languages, with two input
 * devices.
 */
#include "engine/ui/Graphic.h"
#include "framework/core/services/ILocalizationService.h"
#include "game/common/properties/PropertyManager.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/rewind/ghosts/Ghost.h"
#include "game/screens/hud/FollowSlider.h"
#include "game/screens/hud/UIGameplayButtonsHUD.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/EndGameAnimation.h"
#include "game/vehicles/cameras/LotmarkCamera.h"
#include "tests/app/offer/OfferTest.h"
#include "tests/support/player/Sight.h"

#include <set>

namespace Lotmark {

using namespace engine;

namespace {

class TailTest : public OfferTest {
protected:
    void StartTail() {
        Begin([] {
            OpenCareerUpTo("tail");
            Core::Store()->UnlockStoreItem("police");
        });
        PressDrive();
        WaitForLevel();
        EXPECT_FALSE(Band().slider->IsActive());
        StartMission("tail");
    }
    void Retry() {
        GameplayCommands::RestartMission();
        WaitForGreen();
    }
    static FollowSlider& Band() { return *scenes.Find<FollowSlider>(true); }
    // The offset is in the suspect's own frame, so a negative z lies behind him whichever way he
    // faces, and the car takes over his rotation. The steps afterwards let the slider follow
    // before a test reads it.
    void StandBehind(float metres) {
        const Transform& suspect = *Ghost::FirstBody();
        Car()->PlaceAt(suspect.ToWorld({0, 0.01f, -metres}), suspect.Rotation());
        player.Step(2);
    }
    static bool IsEnding() { return PlayersCar::Camera()->EndGameAnimation()->IsAnimationPlaying()->Value(); }
    // The windows that show anything.
    static std::set<std::string> Windows() {
        std::set<std::string> keys;
        for (const auto& graphic : scenes.FindAll<Graphic>()) {
            auto window = graphic->GetAbove<Nembrio::UI::Window>();
            if (window && window->IsVisible() && graphic->Color().a > 0) keys.insert(window->Key());
        }
        return keys;
    }
};

TEST_F(TailTest, TheSliderShowsTheBandAndLeavingItLoses) {
    StartTail();
    // The distances lie close to both ends of the band: 21 and 71 have to be red, 23 and 69 green.
    for (auto [metres, isSafe] : {std::pair{21, false}, {23, true}, {69, true}, {71, false}}) {
        StandBehind(float(metres));
        EXPECT_EQ(Band().handle->GetSprite(), isSafe ? Band().greenIcon : Band().redIcon) << metres;
        float offMiddle = Sight::CentreOf(Band().handle->Rect()).y - Sight::CentreOf(*Band().centerArea).y;
        // The area is measured in units of a layout 1080 high, the handle in pixels. An area of
        // 200 units on a screen 540 high gives a half of 50 pixels.
        float half = Band().centerArea->Size().y / 2 * float(Screen::Height()) / 1080;
        EXPECT_EQ(std::abs(offMiddle) < half, isSafe) << metres;
    }
    StandBehind(30);
    player.Wait(3); // the start lights go
    const std::set<std::string> hud = Windows();
    StandBehind(5);
    player.WaitUntil("the end", IsEnding, 1);
    player.Wait(1);
    EXPECT_TRUE(player.Sees("UIFailScreentail"));
    std::set<std::string> left = Windows();
    // Erasing a key that is absent does nothing, so the messages may be open or not.
    left.erase("UIMessages");
    EXPECT_EQ(left, std::set<std::string>{"UIFailScreen"});

    player.WaitUntil("the animation's end", [] { return !IsEnding(); });
    player.Wait(1);
    if (player.Sees("rewind.title")) player.Back();
    WaitForResult();
    Retry();
    player.Wait(0.5);
    EXPECT_TRUE(Band().slider->IsActive());
    EXPECT_TRUE(Core::UI()->GetWindow<UIGameplayButtonsHUD>()->rewindButton->IsActive());
    // Both ranges have to be sorted for this, as sets are. It asks that no window of the first run
    // is missing, while further ones may be open.
    EXPECT_TRUE(std::ranges::includes(Windows(), hud));
    player.WaitUntil("the loss of who stands still", IsEnding, 40);
}

TEST_F(TailTest, ThirtyMetresWinAndEachHintShowsOnceARun) {
    StartTail();
    std::map<std::string, int> shown;
    std::set<std::string> seen;
    Subscription reading = driver.stepped.Add([&] {
        if (Clock::FrameCount() % 25 != 0) return;
        // A hint counts only when it enters the set, and leaves the set when it is gone from the
        // screen. Readings of seen, seen, gone, seen therefore count two.
        for (const char* hint : {"mission.tail.distance", "mission.tail.docks"})
            player.Sees(hint) ? void(shown[hint] += seen.insert(hint).second) : void(seen.erase(hint));
    });
    driver.speed = 60;
    driver.Chase(&Ghost::FirstBody()->Object(), 30, [&] { return !seen.empty(); });
    Retry();
    // A hint left over from the first run would not be counted again in the second.
    seen.clear();
    driver.Chase(&Ghost::FirstBody()->Object(), 30, [] { return !Mission("tail").IsStarted(); });
    WaitForResult();
    EXPECT_TRUE(Mission("tail").IsCompleted());
    // The first chase stops at the first hint, so only the second run gets as far as the docks.
    EXPECT_EQ(shown, (std::map<std::string, int>{{"mission.tail.distance", 2}, {"mission.tail.docks", 1}}));
    EXPECT_EQ(PropertyManager::Load<int>("SinglePlayerMissionsCompleted"),
              LevelsConfigHelper::CountCompletedSingleplayerConfigMissions());
    Continue();
    EXPECT_FALSE(Band().slider->IsActive());
}

using LongHudPictures = TailTest;

TEST_F(LongHudPictures, InTownAndOnATrail) {
    auto pictures = [&](const std::string& name) {
        for (auto [width, height, language] : {std::tuple{1024, 768, "German"}, {1260, 540, "Arabic"}}) {
            Screen::SetResolution(width, height, false);
            Core::Localization()->SetActiveLanguage(language);
            for (InputDevice device : {InputDevice::Keyboard, InputDevice::Finger}) {
                player.Use(device);
                device == InputDevice::Finger ? player.Press("ViewButton") : player.Tap("Throttle");
                player.Wait(0.4);
                // The height is not in the name; the two widths differ, so no picture replaces
                // another.
                player.Picture(Format("hud/{0}-{1}-{2}", name, width, int(device)));
            }
        }
    };
    StartTail();
    pictures("tail");
    Play("level00");
    pictures("town");
}

} // namespace

} // namespace Lotmark
