/*
 * Plays the game through a drive in town, a mission, a race and the garage, saving numbered
 * pictures on the way. The single test unlocks the cars and sets the gold and garage slots first,
 * so that the later stages have them to show. Each stage then loads its level, waits until it is
 * ready and drives or opens windows while pictures are taken. The test makes no checks of its own
 * on what the pictures show.
 */
#include "framework/core/services/IStoreService.h"
#include "game/common/performance/PerformanceConfigNode.h"
#include "game/garage/cars/GarageSlots.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/world/weather/DayNightCycle.h"
#include "game/world/weather/WeatherManager.h"
#include "tests/app/offer/OfferTest.h"

namespace Lotmark {
namespace {

using namespace engine;

// The pictures of the README: build/play/pictures/readme/*.png. Each drive brings several to choose from.
class LongReadmePictures : public OfferTest {
protected:
    // Both times count seconds of throttle, so 3 to 6 gives seven pictures, named 3.0, 3.5 and on
    // to 6.0. The end is included.
    void TakeWhileDriving(const std::string& name, double from, double to) {
        player.Hold("Throttle", from);
        for (double time = from; time <= to; time += 0.5) {
            player.Picture(Format("readme/{0}-{1:F1}", name, time));
            player.Hold("Throttle", 0.48);
        }
    }
    void DriveToTheFunfair() {
        Weather::WeatherManager::Instance()->dayNightCycle->SetCurrentTime(0.455f); // the sun stands low
        Car()->PlaceAt({-150, 0.1f, -258}, Quaternion::Euler(0, 270, 0));
        player.Wait(10);
        driver.keepsRules = true;
        int frames = 0;
        Subscription taking = driver.stepped.Add([&] {
            // One picture for every 60 steps of the driver: step 120 gives town-2.
            if (++frames % 60 != 0) return;
            player.Tap("Throttle"); // the screen names the keys of what was used last
            player.Picture(Format("readme/town-{0}", frames / 60));
        });
        driver.DriveTo("Funfair");
    }
};

TEST_F(LongReadmePictures, OfADriveAMissionARaceAndTheGarage) {
    Begin([] {
        OpenCareerUpTo("patrol");
        for (const char* car : {"hatch", "saloon", "taxi", "coupe"}) Core::Store()->UnlockStoreItem(car);
        Core::Store()->SetCurrencyCount("Gold", 4850);
        Garage::GarageSlots{{"hatch", "saloon", "coupe"}, {false, false, false}}.Save();
    });
    player.WaitFor("UIStartScreen");
    Performance::PerformanceConfigNode::SetTier("High");
    PressDrive();
    WaitForLevel();
    DriveToTheFunfair();
    GameplayState::Instance()->SetMissionCarType("taxi");
    GameplayState::LoadLevel("night-fare");
    WaitForGreen();
    TakeWhileDriving("mission", 3, 6);
    // The taxi was set for the mission, so it has to be cleared before the race level loads.
    GameplayState::Instance()->ClearMissionCarType();
    GameplayState::LoadLevel("ring-race");
    WaitForGreen();
    player.Wait(0.25); // so that a ghost comes past
    TakeWhileDriving("race", 4, 6);
    GameplayState::LoadLevel("level00");
    WaitForLevel();
    Garage::GarageUtils::OpenGarage(*Garage::GarageModule::GetGarageInfo("MainGarage"));
    player.WaitFor("GarageWindow");
    player.Wait(2);
    player.Press("Bay1");
    player.WaitFor("UICarFocusWindow");
    player.Wait(3);
    player.Picture("readme/garage");
}

} // namespace
} // namespace Lotmark
