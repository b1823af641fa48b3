#include "engine/render/Quality.h"
#include "framework/core/services/IStoreService.h"
#include "game/garage/cars/GarageSlots.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/scene/GarageUtils.h"
#include "tests/app/offer/OfferTest.h"

namespace Lotmark {
namespace {

using namespace engine;

// The pictures of the README: build/play/pictures/readme/*.png.
class LongReadmePictures : public OfferTest {
protected:
    void TakeAtSpeed(const std::string& name, double seconds) {
        player.Hold("Throttle", seconds);
        Quality::Set("High");
        player.Picture("readme/" + name);
    }
    void TakeMission(const std::string& id, const std::string& name, double seconds) {
        GameplayState::LoadLevel(id);
        WaitForGreen();
        TakeAtSpeed(name, seconds);
    }
};

TEST_F(LongReadmePictures, OfADriveAMissionARaceAndTheGarage) {
    Begin([] {
        OpenCareerUpTo("patrol");
        for (const char* car : {"hatch", "saloon", "taxi", "coupe"}) Core::Store()->UnlockStoreItem(car);
        Garage::GarageSlots{{"hatch", "saloon", "coupe"}, {false, false, false}}.Save();
    });
    PressDrive();
    WaitForLevel();
    const Transform& fair = Places::Find("Funfair")->Transform();
    Car()->PlaceAt(fair.ToWorld({0, 0.1f, -60}), fair.Rotation());
    player.Wait(8);
    TakeAtSpeed("town", 2);
    GameplayState::Instance()->SetMissionCarType("taxi");
    TakeMission("night-fare", "mission", 5);
    GameplayState::Instance()->ClearMissionCarType();
    TakeMission("ring-race", "race", 9);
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
