#pragma once

#include "engine/base/Vector2.h"
#include "framework/ui/windows/StandardWindow.h"
#include "game/garage/customizing/creator/CarCreator.h"

namespace engine {
class Template;
}

namespace Lotmark::Customization {

class ColorPicker;

// The window of the car creator.
class CarCreatorWindow final : public Nembrio::UI::StandardWindow {
    DESCRIBED(CarCreatorWindow)
};

// The panel of the CarCreator on its object: it lists the samples of a kind and moves the camera there.
class StartEditing final : public engine::Component {
    DESCRIBED(StartEditing)

public:
    using Part = engine::Handle<engine::SceneObject>;

    Part carCanvas; // the car and "PartCameras" are children of its grandparent
    Part CenterContent;
    engine::Ref<engine::Template> elementButton; // with a SampleCarButton
    Part Rims, Tires, Plates, Exhaust, Neon, Hood, FrontBumper, RearBumper, RearWing, Skirts; // buttons
    engine::Handle<ColorPicker> colorPicker;                                                  // may be none
    std::vector<engine::Color> colors;
    std::string colorType; // what a colour is for: "Rims" or "Windows"
    int yPos = 0;          // how far CanvasStart raises the panel

    void StartCar();
    void StartOver();     // ends the tool
    void DisableButton(); // leaves those of the kinds that have samples

    void CameraStart(const std::string& name); // "Front", "Wheel" or "Back"; else to the world's origin
    void CanvasStart();
    void BackCanvas();

    void ChangeRims();
    void ChangeTire() { FillElementsList(script->NewTire, "Tire"); }
    void ChangePlate() { FillElementsList(script->NewPlate, "Plate"); }
    void ChangeExhaust() { FillElementsList(script->NewExhaust, "Exhaust"); }
    void ChangeHood() { FillElementsList(script->NewHood, "Hood"); }
    void ChangeFrontBumper() { FillElementsList(script->NewFrontBumper, "FrontBumper"); }
    void ChangeRearBumper() { FillElementsList(script->NewRearBumper, "RearBumper"); }
    void ChangeSkirts() { FillElementsList(script->NewSkirts, "Skirts"); }
    void ChangeRearWing() { FillElementsList(script->NewRearWing, "RearWing"); }
    void ChangeColor(const engine::Color& color) { script->UpdateColors(colorType, color); }

    void OnStarted() override; // loads the car, with the first sample of each kind

private:
    void FindCameras(const engine::SceneObject& root);
    void FillElementsList(const CarCreator::Objects& elements, const std::string& type);
    void TakeSelectedColor();
    void PlacePanel(engine::Vector2 offset);
    engine::Routine CameraMovement(Part view);

    engine::Handle<CarCreator> script;
    Part partCameras;
    engine::Vector2 originalPlace; // of the panel
    engine::RunningRoutine glide;
};

} // namespace Lotmark::Customization
