/*
 * Shows the time left of a car rental and deals with its end. Follow is the centre: it pauses or
 * resumes the shared RentCarTimer and shows the clock to suit what the player is driving. It runs
 * on each host update and when the car becomes ready or ceases to be. At every interval
 * UpdateTimer either saves and redraws the time or, once it has run out, opens the popup. From
 * there the player pays for more, or RevertVehicle brings back the car remembered before the
 * rental.
 */
#include "game/garage/rental/RentCarDisplay.h"

#include "engine/base/Format.h"
#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/ui/localization/Label.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/common/analytics/ExponeaReporterModule.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/flow/levels/LevelLoader.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/flow/states/GameplayState.h"
#include "game/flow/states/WindowPrompt.h"
#include "game/garage/rental/RentCarTimer.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/multiplayer/cars/RoomCars.h"
#include "game/ui/windows/UIPopup.h"
#include "game/vehicles/PlayersCar.h"

namespace Lotmark::Gameplay {

using namespace engine;
using Garage::GarageModule;
using Garage::GarageUtils;

DESCRIBE(RentCarDisplay) {
    c.Base<Component>().FIELD(timer).FIELD(defaultVehicle).FIELD(updateInterval);
}

namespace {

bool DrivesRentalCar() {
    return Moment::isGameplay && !Moment::IsLesson() && PlayersCar::Info() && PlayersCar::Info()->isForRent;
}

} // namespace

// It listens to the host and not to its own frames, because its object is inactive most of the time.
void RentCarDisplay::OnStarted() {
    lastSelectedCar = Core::Data()->GetProperty<std::string>(
        "lastSelectedCarBeforeRent",
        defaultVehicle.empty() ? MiscConfigNode::Config()->DefaultVehicle : defaultVehicle,
        Core::Data()->DefaultLocalContainerKey());
    GameplayEvents::LevelLoaded.Add(this, &RentCarDisplay::RememberOwnCar);
    Moment::isCarReady.Changed.Add(this, [this](bool) { Follow(); });
    Core::TarselHost()->Update.Add(this, &RentCarDisplay::UpdateTimer);
    // Switched off directly, because isShown starts as false and Show(false) would return without
    // touching the object.
    Object().SetActive(false);
    RememberOwnCar();
    Follow();
}

void RentCarDisplay::RememberOwnCar() {
    std::string selected = GarageModule::Config()->LastSelectedVehicle();
    // Rented cars and lessons are passed over, so the stored value stays the car to return to.
    if (!Moment::IsLesson() && !GarageUtils::IsCarForRent(selected)) lastSelectedCar->SetValue(selected);
}

// What he has paid for passes only while he drives such a car.
void RentCarDisplay::Follow() {
    RentCarTimer& rental = RentCarTimer::Instance();
    const bool runs = DrivesRentalCar() && Moment::IsAtWheel();
    // Being equal means that the timer is in the wrong state: it should run but is paused, or
    // should rest but is running. Otherwise nothing is called, which matters as this runs on every
    // update.
    if (runs == rental.IsPaused()) runs ? rental.Resume() : rental.Pause();
    // Away from the wheel the time stands still, but the clock stays visible.
    Show(DrivesRentalCar() && rental.IsActive());
}

void RentCarDisplay::Show(bool shown) {
    if (std::exchange(isShown, shown) == shown) return;
    Object().SetActive(shown);
    ShowTimeLeft();
}

void RentCarDisplay::ShowTimeLeft() {
    // Rounded to whole seconds and kept from going below zero: 125.4 seconds are shown as [02:05].
    int seconds = std::max(int(std::lround(RentCarTimer::Instance().RemainingTime().TotalSeconds())), 0);
    timer->SetTextDirectly(Format("[{0:00}:{1:00}]", seconds / 60 % 60, seconds % 60));
}

void RentCarDisplay::UpdateTimer() {
    Follow();
    currentTime += Clock::UnscaledFrameTime();
    if (currentTime < updateInterval) return;
    // The remainder is carried over, so 1.25 with an interval of 1 leaves 0.25. After a long frame
    // of 3.5 there is one update and not three. An interval of 0 updates on every frame and must
    // not reach fmod.
    currentTime = updateInterval > 0 ? std::fmod(currentTime, updateInterval) : 0;

    if (isShown) {
        RentCarTimer::Instance().Save();
        ShowTimeLeft();
    } else if (DrivesRentalCar() && WindowPrompt::IsWelcome()) {
        ShowRentalEndedPopup();
    }
}

void RentCarDisplay::ShowRentalEndedPopup() {
    RentCarTimer::Callback forCurrency = [] { RentCarTimer::Instance().TryGettingForCurrency(); };
    RentCarTimer::Callback forVideo = [] {
        Analytics::ExponeaReporterModule::Current().adData.enumSource =
            Analytics::AdSource::extend_car_rental;
        RentCarTimer::Instance().TryProlongingForVideo();
    };

    // One answer decides the text, the third button's callback and its label, so that these agree.
    bool hasVideo = RentCarTimer::Instance().CanProlong();
    GameplayCommands::HaltForWindow();
    UIPopup::Show(hasVideo ? "RentalEnded" : "RentalEndedNoProlong", true, forCurrency,
                  {this, &RentCarDisplay::RevertVehicle}, hasVideo ? forVideo : nullptr);
    // Comes after Show, because it writes into the popup that is open.
    RentCarTimer::FillPopup(GarageModule::Config()->LastSelectedVehicle(),
                            RentCarTimer::Instance().Settings().prolongSettings, hasVideo);
    WindowPrompt::SparePresses();
}

void RentCarDisplay::RevertVehicle() {
    // Stored first, since ReloadVehicle reads the car to load from there.
    GarageModule::Config()->SetLastSelectedVehicle(lastSelectedCar->Value());
    ReloadVehicle();
}

void RentCarDisplay::ReloadVehicle() {
    Handle<GameplayState> state = GameplayState::Instance();
    // Without a gameplay state the stored choice is all that changes.
    if (!state) return;
    state->SetVehicleInfo(VehiclesInfo::GetItem(state->MissionCarType()));
    Multiplayer::RoomCars::UpdateReconnectData(
        LevelLoader::VehiclePath(GarageModule::Config()->LastSelectedVehicle()));
    if (!state->levelLoader->LoadedLevel()) return;
    // The place is taken while the old car still stands there; the reload then replaces that car.
    GarageUtils::CreateCarPlacementInCurrentCarPosition();
    state->levelLoader->ReloadVehicle();
}

} // namespace Lotmark::Gameplay
