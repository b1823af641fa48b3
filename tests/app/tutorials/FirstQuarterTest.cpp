/*
 * Plays through the time after the lessons and takes a numbered picture at each stage, for
 * somebody to look at. Two missions are entered from their marks in town, and the others are
 * loaded directly; both ways meet in ShowStart. The pictures are compared with nothing, so the
 * test fails only when a step can't be carried out.
 */
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IStoreService.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/missions/start/GeneratedMissionTrigger.h"
#include "tests/app/career/Solutions.h"
#include "tests/app/offer/OfferTest.h"

namespace Lotmark {
namespace {

using namespace engine;

// What somebody sees who has just had his lessons, up to his second car: to be looked at after changes.
// build/play/pictures/quarter/*.png, in their order.
class LongFirstQuarter : public OfferTest {
protected:
    void Show(const std::string& what) {
        // Counted before use, so the first is 01. The zero in front keeps the files in order by
        // name up to 99.
        ++pictures;
        player.Picture(Format("quarter/{0}{1}-{2}", pictures < 10 ? "0" : "", pictures, what));
    }

    void PlayMission(const std::string& id) {
        const Transform& mark = Trigger(id).Transform();
        // In the mark's own axes: 24 back, a little to the side and turned the same way, so that
        // the mark lies ahead in the picture.
        Car()->PlaceAt(mark.ToWorld({-1, 0.1f, -24}), mark.Rotation());
        player.Wait(2);
        Show(id + "-mark");
        OpenPanel(id);
        player.Wait(1);
        Show(id + "-offer");
        player.Press("Start");
        ShowStart(id);
        Win(player, driver);
        WaitForResult();
        player.Wait(3);
        Show(id + "-result");
        Continue();
        player.Wait(1);
        Show(id + "-town");
    }
    // Expects a level that has just been asked for, and leaves the car rolling after 1.5 s of
    // throttle. Win can take over from there.
    void ShowStart(const std::string& id) {
        WaitForLevel();
        player.Wait(2);
        Show(id + "-lights");
        WaitForGreen();
        player.Hold("Throttle", 1.5);
        Show(id + "-start");
    }
    void ShowJob() {
        // The job comes in the spawner's own time. It is then opened from afar, and Back leaves it
        // without taking it.
        player.WaitUntil("a job", [] { return bool(scenes.Find<GeneratedMissionTrigger>()); });
        scenes.Find<GeneratedMissionTrigger>()->TriggerRemotely();
        player.WaitFor("UIMissionPanel");
        player.Wait(1);
        Show("job");
        player.Back();
        player.Wait(1);
    }
    void MakeCar(const std::string& car) {
        // The price is credited in each currency that the car costs, so that Craft can be paid
        // for.
        for (const auto& cost : Garage::CarStateManager::GetVehicleCraftAllCurrencyCosts(car))
            Core::Store()->AddCurrency(cost.currencyId, cost.currencyValue);
        Garage::GarageUtils::OpenGarage(*Garage::GarageModule::GetGarageInfo("MainGarage"));
        player.WaitFor("GarageWindow");
        player.Wait(2);
        Show("garage");
        player.Press("Dealer");
        player.WaitFor("UICarDealerWindow");
        player.Wait(2);
        for (int i = 0; i < 7 && !player.Sees("Van"); ++i) {
            player.Press("Next");
            player.Wait(1.5);
        }
        Show("dealer");
        player.Press("Craft");
        // Six pictures, 0.3 s apart, follow the crafting while it runs.
        for (int i = 0; i < 6; ++i) {
            player.Wait(0.3);
            Show("craft");
        }
        player.Wait(3);
        Show("crafted");
    }

private:
    int pictures = 0;
};

TEST_F(LongFirstQuarter, AfterTheLessons) {
    // Prepares the save before he presses Drive: the career up to the first mission, the hatch and
    // its colour.
    Begin([] {
        OpenCareerUpTo("bakery-run");
        Core::Store()->UnlockStoreItem("hatch");
        Core::Data()->GetProperty<int>("hatchBodyColorIndex")->SetValue(4);
    });
    PressDrive();
    WaitForLevel();
    player.Wait(2);
    Show("home");
    const Transform& mark = Trigger("bakery-run").Transform();
    // A second view of the same mark, from 9 to the side and 14 back.
    Car()->PlaceAt(mark.ToWorld({9, 0.1f, -14}), mark.Rotation());
    player.Wait(2);
    Show("sign-behind-displays");
    PlayMission("bakery-run");
    PlayMission("kerbside");
    ShowJob();
    GameplayState::LoadLevel("level33");
    ShowStart("rules");
    Win(player, driver);
    WaitForResult();
    player.Wait(3);
    Show("rules-result");
    Continue();
    // These are only begun for their pictures and left again by loading the next one.
    for (const char* id : {"backwards", "barrels", "chase", "eggs", "lost-keys"}) {
        GameplayState::LoadLevel(id);
        ShowStart(id);
    }
    // The last of those missions is still running, so the town is loaded before the garage is
    // opened.
    GameplayState::LoadLevel("level00");
    WaitForLevel();
    MakeCar("van");
}

} // namespace
} // namespace Lotmark
