/*
 * Runs the panel of the car creator. At the start it finds the car in the scene, has CarCreator
 * load it and put on the first samples, and then shows the buttons of the kinds that have any.
 * Such a button fills the list with SampleCarButtons, which call CarCreator themselves, while a
 * colour goes from the picker through TakeSelectedColor to UpdateColors. Apart from that, it moves
 * the panel and lets the camera glide to a view.
 */
#include "game/garage/customizing/creator/StartEditing.h"

#include "engine/render/Camera.h"
#include "engine/scene/Template.h"
#include "engine/ui/RectTransform.h"
#include "framework/core/logging/Log.h"
#include "framework/ui/localization/Label.h"
#include "game/garage/customizing/creator/SampleCarButton.h"
#include "game/garage/customizing/windows/ColorPicker.h"
#include "game/garage/scene/GarageManager.h"
#include "game/garage/scene/Glide.h"

namespace Lotmark::Customization {

using namespace engine;

DESCRIBE(CarCreatorWindow) {
    c.Base<Nembrio::UI::StandardWindow>();
}

DESCRIBE(StartEditing) {
    c.Base<Component>().FIELD(carCanvas).FIELD(CenterContent).FIELD(elementButton);
    c.FIELD(Rims).FIELD(Tires).FIELD(Plates).FIELD(Exhaust).FIELD(Neon).FIELD(Hood).FIELD(FrontBumper);
    c.FIELD(RearBumper).FIELD(RearWing).FIELD(Skirts);
    c.FIELD(colorPicker).FIELD(colors).FIELD(colorType).FIELD(yPos);
    c.METHOD(StartCar).METHOD(StartOver).METHOD(CameraStart).METHOD(CanvasStart).METHOD(BackCanvas);
    c.METHOD(ChangeRims).METHOD(ChangeTire).METHOD(ChangePlate).METHOD(ChangeExhaust).METHOD(ChangeHood);
    c.METHOD(ChangeFrontBumper).METHOD(ChangeRearBumper).METHOD(ChangeSkirts).METHOD(ChangeRearWing);
}

void StartEditing::OnStarted() {
    script = Get<CarCreator>();
    if (!script) return Nembrio::Log::Error("Dont have script attached");
    StartCar();
    // StartCar has to run before this, as the samples are put on the placeholders it creates.
    script->InitializeFirstSetup();
    DisableButton();
    if (!colorPicker) return;
    colorPicker->Init(colors);
    ColorSlot::ColorChanged.Add(this, &StartEditing::TakeSelectedColor);
}

void StartEditing::StartCar() {
    const SceneObject& root = *carCanvas->Parent()->Parent();
    FindCameras(root);
    for (const Ref<SceneObject>& car : root.Children()) {
        // Only children with a "Body" are taken for cars. If there are several, each is loaded and
        // the last remains the one being edited.
        if (!car->Child("Body")) continue;
        script->bodyParent = car;
        script->LoadCar();
    }
}

void StartEditing::StartOver() {
    FillElementsList({}, "");
    Object().Destroy();
}

void StartEditing::DisableButton() {
    auto offer = [](const Part& button, const CarCreator::Objects& samples) {
        if (button) button->SetActive(!samples.empty());
    };
    // Neon has no list of samples to go by, so its button is shown in any case.
    if (Neon) Neon->SetActive(true);
    offer(Rims, script->NewRim);
    offer(Tires, script->NewTire);
    offer(Plates, script->NewPlate);
    offer(Exhaust, script->NewExhaust);
    offer(Hood, script->NewHood);
    offer(FrontBumper, script->NewFrontBumper);
    offer(RearBumper, script->NewRearBumper);
    offer(RearWing, script->NewRearWing);
    offer(Skirts, script->NewSkirts);
}

// The list.

void StartEditing::ChangeRims() {
    FillElementsList(script->NewRim, "Rims");
    // Colours picked from now on go to the rims. The other lists leave colorType alone, so this
    // still holds after one of them is opened.
    colorType = "Rims";
}

void StartEditing::FillElementsList(const CarCreator::Objects& elements, const std::string& type) {
    while (!CenterContent->Children().empty()) CenterContent->Children().back()->DestroyNow();
    int count = int(elements.size());
    Handle<RectTransform> area = CenterContent->Get<RectTransform>();
    // The area grows to both sides with the number of entries: 7 of them give a reach of 4, so the
    // anchors run from -4 to 4.
    float reach = float(count) / 1.75f;
    area->SetAnchors({-reach, area->AnchorMin().y}, {reach, area->AnchorMax().y});

    for (int k = 0; k < count; ++k) {
        Handle<SampleCarButton> button = elementButton->Create(CenterContent)->Get<SampleCarButton>();
        button->Object().SetName(elements[k]->Name());
        // Entries are 160 apart, and the start moves left as their number grows: three of them
        // stand at -180, -20 and 140.
        button->Transform().SetLocalPosition({float(k * 160 - count * 60), 0, 0});
        button->type = type;
        button->elementIndex = k;
        button->scriptCar = script;
        button->GetBelow<Nembrio::UI::Label>()->SetTextDirectly(type + " " + elements[k]->Name());
    }
}

void StartEditing::TakeSelectedColor() {
    if (colorPicker->HasSelection()) ChangeColor(colorPicker->SelectedColor());
}

// Camera and panel.

void StartEditing::FindCameras(const SceneObject& root) {
    // PlacePanel adds its offset to this place and not to the current one, so repeated calls do
    // not push the panel further away.
    originalPlace = Get<RectTransform>()->AnchoredPosition();
    partCameras = root.Child("PartCameras");
}

void StartEditing::PlacePanel(Vector2 offset) {
    Get<RectTransform>()->SetAnchoredPosition(originalPlace + offset);
}

void StartEditing::CameraStart(const std::string& name) {
    bool isKnown = partCameras && (name == "Front" || name == "Wheel" || name == "Back");
    // An earlier glide must end first, or two routines would set the pose of the same camera in
    // turn.
    glide.Stop();
    glide = Start(CameraMovement(isKnown ? partCameras->Child(name) : nullptr));
    PlacePanel({50, 0});
}

void StartEditing::CanvasStart() {
    Transform().SetLocalScale({0.7f, 0.7f, 0.7f});
    PlacePanel({-50, float(yPos)});
}

void StartEditing::BackCanvas() {
    Transform().SetLocalPosition(SpaceAxis::Z, 0);
}

Routine StartEditing::CameraMovement(Part view) {
    Handle<Garage::GarageManager> garage = Garage::GarageManager::Instance();
    Handle<Camera> camera = garage ? garage->garageCamera : nullptr;
    co_await EndOfFrame();
    if (!camera) co_return;
    // Start and goal are read once, so the progress runs between fixed ends and not from wherever
    // the camera has got to.
    Vector3 position = camera->Transform().Position(), goal = view ? view->Transform().Position() : Vector3();
    Quaternion rotation = camera->Transform().Rotation();
    Quaternion goalRotation = view ? view->Transform().Rotation() : Quaternion();

    Garage::Glide pace;
    // The camera is tested again in each frame, because it may be destroyed while the routine
    // waits.
    while (camera && pace.Advance(FrameTime())) {
        camera->Transform().SetPose(Lerp(position, goal, pace.Progress()),
                                    Lerp(rotation, goalRotation, pace.Progress()));
        co_await NextFrame();
    }
}

} // namespace Lotmark::Customization
