/*
 * Gives the customizing tests their fixture and the helpers that read a car's look. The fixture's
 * methods form a path: a drive-off with saved bays, then Customise to the panel, OpenParts to a
 * part list, Browse within it and BackTo to return. Each of the last four waits or steps until the
 * interface has caught up, so calls can follow one another directly.
 */
#pragma once

#include "engine/render/MeshHolder.h"
#include "engine/render/Renderer.h"
#include "framework/core/services/IDataService.h"
#include "game/garage/customizing/CarCustomizer.h"
#include "tests/app/garage/GarageTest.h"

namespace Lotmark::Customization {

// Reads the renderer's own overrides and not its material, so it shows what was set for this one
// car.
inline engine::Color Shown(const CarAssembler::Holder& part, std::string_view property) {
    return part->Get<engine::Renderer>()->Overrides().GetColor(engine::PropertyId::Of(property));
}

inline engine::Color PaintOf(const CarAssembler& car) {
    return Shown(car.Body, "_Color");
}

inline void SaveIndex(std::string_view key, int index) {
    Core::Data()->GetProperty<int>(key)->SetValue(index);
}

// The whole game, with the player's cars at the work place.
class CustomizingTest : public Garage::GarageTest {
protected:
    // The bays are saved before prepare runs, so prepare can add to that state or replace it.
    void DriveOffWithTwoCars(const std::function<void()>& prepare = [] {}) {
        DriveOffOwning({"hatch", "saloon"}, [&] {
            SaveBays({"hatch", "saloon"}, {false, false});
            prepare();
        });
    }
    void Customise(const std::string& garage = "MainGarage", std::string_view bay = "Bay1") {
        Enter(garage);
        player.Press(bay);
        player.WaitFor("UICarFocusWindow");
        player.Press("Customise");
        player.WaitFor("CarCustomizePanel");
    }
    void OpenParts(std::string_view kind) {
        player.Press(kind);
        player.WaitFor("UIPartPanel");
    }
    void Browse() {
        bool hasKeys = player.Device() == engine::InputDevice::Keyboard ||
                       player.Device() == engine::InputDevice::Gamepad;
        // With keys or a gamepad "Next" is an action to tap; with mouse or touch it is a button to
        // press. The two steps let the new part appear before anything is checked.
        hasKeys ? player.Tap("Next") : player.Press("Next");
        player.Step(2);
    }
    void BackTo(std::string_view window) {
        player.Press("Back");
        player.WaitFor(window);
    }
    // Looks the car up anew on each call. It dereferences without a check, so the garage must be
    // loaded and hold this vehicle.
    static CarCustomizer& InBay(std::string_view id) {
        return *Cars()->GetGarageObjectOfGarageObjectType(id)->GetBelow<CarCustomizer>();
    }
    static CarSettings& Hatch() { return *InBay("hatch").customCarSettings; }
};

} // namespace Lotmark::Customization
