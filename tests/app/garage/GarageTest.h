/*
 * Drives the running game into its garage halls and reads back what they show. DriveOffOwning
 * begins a game with the given cars unlocked and waits for the level; from there Enter opens a
 * hall, and TurnTo and Fetch press their way through the cars in it. The static readers go through
 * the current GarageCarList instance, so apart from Bottom and HasArrows they need a hall that has
 * loaded.
 */
#pragma once

#include "framework/core/services/IStoreService.h"
#include "game/garage/cars/GarageCarList.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/garage/ui/UIBottomPanel.h"
#include "tests/app/flow/FlowTest.h"

namespace Lotmark::Garage {

// The whole game, and the ways into and through its garages.
class GarageTest : public FlowTest {
protected:
    void DriveOffOwning(
        std::vector<std::string> cars, const std::function<void()>& prepare = [] {}) {
        // The cars are unlocked before prepare runs, so prepare can build on them.
        Begin([&] {
            for (const std::string& car : cars) Core::Store()->UnlockStoreItem(car);
            prepare();
        });
        PressDrive();
        WaitForLevel();
    }
    void StopAt(std::string_view spot) {
        const engine::Transform& mark = Places::Find(spot)->Transform();
        Car()->PlaceAt(mark.Position(), mark.Rotation());
    }
    // Until its window takes input, the camera has arrived and taps count.
    void WaitForHall(const std::string& scene, std::string_view window) {
        // Cars() is tested first because there may be no list while scenes change.
        player.WaitUntil(scene, [&] { return Cars() && Cars()->Scene().Name() == scene; });
        player.WaitFor(window);
        player.Wait(1.6);
    }
    void Enter(const std::string& garage) {
        GarageUtils::OpenGarage(*GarageModule::GetGarageInfo(garage));
        WaitForHall(garage, "GarageWindow");
    }
    void TurnTo(std::string_view car) {
        // The presses stop at the number of cars, so a missing car ends in the check below and not
        // in an endless loop.
        for (int i = 0; i < Cars()->GarageCarsCount() && OnShow() != car; ++i) player.Press("Next");
        ASSERT_EQ(OnShow(), car);
    }
    void Fetch(std::string_view car, std::string_view bay) {
        TurnTo(car);
        player.Press("Select");
        WaitForHall("MainGarage", "GarageWindow");
        player.Press(bay);
        WaitForHall("MainGarage", "UICarFocusWindow");
    }
    // A finger that is faster than the screen: so many seconds from press to press.
    void SubmitTwice(double apart) {
        player.Tap("Submit");
        // The taps are counted as two frames of the interval, so apart must not be shorter than
        // that.
        player.Wait(apart - 2 * Player::frameTime);
        player.Tap("Submit");
    }
    static void SaveBays(std::vector<std::string> cars, std::vector<bool> empty) {
        GarageSlots{std::move(cars), std::move(empty)}.Save();
    }

    static engine::Handle<GarageCarList> Cars() { return GarageCarList::Instance(); }
    static std::string OnShow() { return Cars()->CurrentCar()->GarageObjectType(); }
    static engine::Handle<UIBottomPanel> Bottom() { return Core::UI()->GetWindow<UIBottomPanel>(); }
    static bool HasArrows() {
        return Core::UI()
            ->GetWindow<Nembrio::UI::Window>("UICarFocusWindow")
            ->Object()
            .Child("Next")
            ->IsActive();
    }
    // Gives one entry for each slot, with a space after each: a taxi and then an empty slot read
    // "taxi - ".
    static std::string Bays() {
        std::string all;
        for (int i = 0; i < Cars()->GarageCarsCount(); ++i)
            all += (Cars()->GetSlotEmpty(i) ? "-" : Cars()->garageObjects[i]->GarageObjectType()) + " ";
        return all;
    }
};

} // namespace Lotmark::Garage
