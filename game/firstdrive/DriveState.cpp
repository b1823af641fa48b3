#include "game/firstdrive/DriveState.h"

#include "engine/scene/Scene.h"
#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/audio/DynamicAudioListener.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/firstdrive/CarSounds.h"
#include "game/firstdrive/Odometer.h"
#include "game/firstdrive/PauseWindow.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/entities/PoweredVehicle.h"
#include "game/vehicles/physics/TestGround.h"

namespace Lotmark::FirstDrive {

using namespace engine;
using Nembrio::Audio::DynamicAudioListener;

DESCRIBE(DriveState) {
    c.Base<GameplayState>();
}

namespace {

Handle<CompoundVehicle> MakePlayersVehicle(engine::SceneObject& car) {
    car.Add<PoweredVehicle>();
    car.Add<CarSounds>();
    car.Add<Odometer>();
    Handle<CompoundVehicle> vehicle = car.Add<CompoundVehicle>();
    vehicle->SetCameraTarget(&car.FindBelow("CameraTarget")->Transform());
    return vehicle;
}

} // namespace

void DriveState::OnEntered(const Ref<State>& previousState) {
    GameplayState::OnEntered(previousState);
    Handle<CompoundVehicle> car = MakePlayersVehicle(*engine::scenes.Find<Kordyn::TestGround>()->Car());
    SetVehicleInfo(VehiclesInfo::Default());
    OnVehicleLoaded(car);
    Core::GetService<DynamicAudioListener>()->BindToObject(&car->CameraTarget()->Object());
    Core::UI()->ShowWindow("DriveHud");
    LevelLoaded.Raise();
    GameStarted.Raise();
}

void DriveState::OnExited(const Ref<State>& nextState) {
    Core::GetService<DynamicAudioListener>()->Reset();
    Core::Data()->SaveAll();
    GameplayState::OnExited(nextState);
}

void DriveState::ProcessBackRequest() {
    Handle<PauseWindow> pause = Core::UI()->GetWindow<PauseWindow>();
    if (pause->IsHidden() && !pause->IsRegisteredInShowQueue())
        pause->Show();
    else
        GameplayState::ProcessBackRequest();
}

} // namespace Lotmark::FirstDrive
