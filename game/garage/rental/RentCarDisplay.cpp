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

namespace Lotmark::Gameplay {

using namespace engine;
using Garage::GarageModule;
using Garage::GarageUtils;

DESCRIBE(RentCarDisplay) {
    c.Base<Component>().FIELD(timer).FIELD(defaultVehicle).FIELD(updateInterval);
}

namespace {

bool DrivesRentalCar() {
    if (!Moment::isGameplay || Moment::IsLesson()) return false;
    return GarageUtils::IsCarForRent(GameplayState::Instance()->MissionCarType());
}

} // namespace

// It listens to the host and not to its own frames, because its object is inactive most of the time.
void RentCarDisplay::OnStarted() {
    lastSelectedCar = Core::Data()->GetProperty<std::string>(
        "lastSelectedCarBeforeRent",
        defaultVehicle.empty() ? MiscConfigNode::Config()->DefaultVehicle : defaultVehicle,
        Core::Data()->DefaultLocalContainerKey());
    RentCarTimer::CarRented.Add(this, &RentCarDisplay::Show);
    RentCarTimer::CarSelected.Add(this, &RentCarDisplay::Hide);
    GameplayEvents::LevelLoaded.Add(this, &RentCarDisplay::HandleLevelLoaded);
    GameplayEvents::GameWillRestart.Add(this, &RentCarDisplay::PostponeRentalEndedPopup);
    Core::TarselHost()->Update.Add(this, &RentCarDisplay::UpdateTimer);
    CheckIfActive();
}

void RentCarDisplay::CheckIfActive() {
    RentCarTimer::Instance().Load();
    if (RentCarTimer::Instance().IsActive() && DrivesRentalCar()) return Show();
    std::string selected = GarageModule::Config()->LastSelectedVehicle();
    if (!Moment::IsLesson() && !GarageUtils::IsCarForRent(selected)) lastSelectedCar->SetValue(selected);
    Hide();
}

void RentCarDisplay::Show() {
    RentCarTimer::Instance().Resume();
    isShown = true;
    Object().SetActive(true);
    ShowTimeLeft();
}

// What is left of the rental waits until he takes such a car again.
void RentCarDisplay::Hide() {
    RentCarTimer::Instance().Pause();
    isShown = false;
    endedInMission = false;
    Object().SetActive(false);
}

void RentCarDisplay::ShowTimeLeft() {
    int seconds = std::max(int(std::lround(RentCarTimer::Instance().RemainingTime().TotalSeconds())), 0);
    timer->SetTextDirectly(Format("[{0:00}:{1:00}]", seconds / 60 % 60, seconds % 60));
}

bool RentCarDisplay::IsOverdue() const {
    return !RentCarTimer::Instance().IsActive() && (isShown || DrivesRentalCar());
}

void RentCarDisplay::UpdateTimer() {
    currentTime += Clock::UnscaledFrameTime();
    if (currentTime < updateInterval) return;
    currentTime = updateInterval > 0 ? std::fmod(currentTime, updateInterval) : 0;

    if (isShown) {
        RentCarTimer::Instance().Save();
        ShowTimeLeft();
    }
    if (!IsOverdue()) return;
    if (!Moment::isOpenWorld) {
        endedInMission = isShown;
    } else if (WindowPrompt::IsWelcome()) {
        ShowRentalEndedPopup();
    }
}

void RentCarDisplay::HandleLevelLoaded() {
    bool wasRestarted = std::exchange(isRestarting, false);
    if (!endedInMission || !IsOverdue()) return CheckIfActive();
    if (!wasRestarted) ShowRentalEndedPopup();
}

void RentCarDisplay::ShowRentalEndedPopup() {
    Hide();
    RentCarTimer::Callback show(this, &RentCarDisplay::Show);
    RentCarTimer::Callback forCurrency = [show] { RentCarTimer::Instance().TryGettingForCurrency(show); };
    RentCarTimer::Callback forVideo = [show] {
        Analytics::ExponeaReporterModule::Current().adData.enumSource =
            Analytics::AdSource::extend_car_rental;
        RentCarTimer::Instance().TryProlongingForVideo(show);
    };

    bool hasVideo = RentCarTimer::Instance().CanProlong();
    GameplayCommands::HaltForWindow();
    UIPopup::Show(hasVideo ? "RentalEnded" : "RentalEndedNoProlong", true, forCurrency,
                  {this, &RentCarDisplay::RevertVehicle}, hasVideo ? forVideo : nullptr);
    RentCarTimer::FillPopup(GarageModule::Config()->LastSelectedVehicle(),
                            RentCarTimer::Instance().Settings().prolongSettings, hasVideo);
    WindowPrompt::SparePresses();
}

void RentCarDisplay::RevertVehicle() {
    GarageModule::Config()->SetLastSelectedVehicle(lastSelectedCar->Value());
    ReloadVehicle();
}

void RentCarDisplay::ReloadVehicle() {
    Handle<GameplayState> state = GameplayState::Instance();
    if (!state) return;
    state->SetVehicleInfo(VehiclesInfo::GetItem(state->MissionCarType()));
    Multiplayer::RoomCars::UpdateReconnectData(
        LevelLoader::VehiclePath(GarageModule::Config()->LastSelectedVehicle()));
    if (!state->levelLoader->LoadedLevel()) return;
    GarageUtils::CreateCarPlacementInCurrentCarPosition();
    state->levelLoader->ReloadVehicle();
}

} // namespace Lotmark::Gameplay
