/*
 * Shows the drive button for an owned car in focus and settles which vehicle is selected when it
 * is pressed. Visibility follows changes of the car and its type, while the text and the ability
 * to press wait for the player to be ready. Nothing here takes these two back once given.
 */
#include "game/garage/ui/DriveButton.h"

#include "framework/networking/Networking.h"
#include "framework/ui/controls/Button.h"
#include "framework/ui/localization/Label.h"
#include "game/common/FinishedTutorials.h"
#include "game/common/Moment.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/cars/GarageCarList.h"
#include "game/garage/scene/GarageLoader.h"
#include "game/garage/scene/GarageModule.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(DriveButton) {
    c.Base<Component>().FIELD(button).FIELD(label).FIELD(driveLocalKey).METHOD(ValidateGarageObject);
}

void DriveButton::OnCreated() {
    GarageModule::Config()->CurrentGarageObjectTypeChanged.Add(
        this, [this](const std::string&) { UpdateButton(); });
    GarageCarList::OnCarChanged.Add(this, &DriveButton::UpdateButton);
    Nembrio::Networking::PlayerConnectedEvent.Add(
        this, [this](const Ref<Nembrio::Networking::IPlayer>&) { EnableButton(); });
    // The player may be ready before this button exists, and then no further event need come.
    EnableButton();
}

void DriveButton::UpdateButton() {
    // With lessons on, the button stays hidden until the customizing lesson is finished.
    bool isAllowed = Moment::areLessonsOff || FinishedTutorials::Has("CustomizeCar");
    button->Object().SetActive(
        isAllowed && GarageCarList::State() == GarageState::FocusCar &&
        CarStateManager::IsVehicleBought(GarageModule::Config()->CurrentGarageObjectStoreType()));
}

void DriveButton::EnableButton() {
    if (!GarageLoader::IsPlayerReady()) return;
    button->SetInteractable(true);
    label->SetText(driveLocalKey);
}

void DriveButton::ValidateGarageObject() {
    // Raised before the selection changes, so listeners still find the previous one.
    OnDriveButtonPressed.Raise();
    GarageConfigNode& config = *GarageModule::Config();
    std::string shown = config.CurrentGarageObjectStoreType();
    if (CarStateManager::IsVehicleBought(shown))
        config.SetLastSelectedVehicle(shown);
    else
        config.SetCurrentGarageObjectStoreType(config.LastSelectedVehicle());
}

} // namespace Lotmark::Garage
