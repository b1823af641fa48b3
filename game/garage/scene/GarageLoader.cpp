/*
 * Takes over when its scene is created during a switch of states: it waits for the switch to end,
 * then either starts the level or opens the current garage's hall. Whether to skip the hall is
 * settled before the wait, and the answer goes along into the routine. Apart from this, it serves
 * spawn points to the code that places the car, which reaches it through the shared instance. Its
 * end closes the hall as well.
 */
#include "game/garage/scene/GarageLoader.h"

#include "engine/base/Random.h"
#include "engine/scene/Scene.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IAudioService.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/dialogs/ILoadingWindow.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/garage/cars/GarageCarList.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/garage/scene/HallSwitch.h"
#include "game/garage/ui/CarWindows.h"
#include "game/multiplayer/session/MultiplayerModule.h"
#include "game/progression/tutorials/TutorialsHandler.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(GarageLoader) {
    c.Base<Component>().FIELD(spawnPointsParent).FIELD(spawnPointsScene).FIELD(doorSoundKey);
}

bool GarageLoader::IsFirstPlay() {
    return !GarageConfigNode::HasSelectedVehicle();
}

bool GarageLoader::IsPlayerReady() {
    return Nembrio::Networking::myPlayer() || !Multiplayer::MultiplayerModule::Config().autoConnect;
}

// Its scene comes with a switch of states, and during that no level loads.
void GarageLoader::OnCreated() {
    // Set before the early return, so that spawn points can be asked for even when no switch is
    // going on.
    instance = this;
    if (!Core::IsInitialized() || !Core::States()->IsSwitchingState()) return;
    TutorialsHandler::ResumeFirstSessionTutorials();
    // The exchange empties SkipGarage before the question is asked, so an answer for this visit
    // cannot carry over to a later one.
    std::function<bool()> skip = std::exchange(SkipGarage, nullptr);
    Start(GoOnAfterSwitch(skip && skip()));
}

void GarageLoader::OnDestroyed() {
    HallSwitch::Close();
    GarageCarList::StoreState(GarageState::Overview);
}

Routine GarageLoader::GoOnAfterSwitch(bool skips) {
    co_await Until([] { return !Core::States()->IsSwitchingState(); });
    if (Core::States()->IsShuttingDown()) co_return;
    if (skips) {
        while (!IsPlayerReady()) co_await NextFrame();
        // Waiting for the player can take many frames, so a shutdown is looked for again before a
        // level is loaded.
        if (!Core::States()->IsShuttingDown()) StartGame();
        co_return;
    }
    if (auto window = Core::UI()->GetWindow<UICarFocusWindow>()) window->WarmUp();
    // When this scene is itself the current garage's, there is no hall left to open.
    if (Scene().Name() != GarageModule::CurrentGarageSceneName()) GarageUtils::LoadCurrentGarage();

    // Behind the loading window nothing is heard.
    auto cover = Core::UI()->GetWindow<Nembrio::UI::ILoadingWindow>();
    // At least one frame passes before the window is looked at, even if there is none.
    do co_await NextFrame();
    while (cover && !cover->IsHidden());
    if (!doorSoundKey.empty()) Core::Audio()->Play(doorSoundKey);
}

void GarageLoader::StartGame() {
    // A lesson with a level of its own wins, and then no placement is made here. Otherwise the
    // placement is created before the loading of the level is asked for.
    if (TutorialsHandler::LoadLevelOfLesson()) return;
    GarageUtils::CreateCarPlacement(false);
    GameplayCommands::LoadLevel0();
}

bool GarageLoader::HasSpawnPoints(std::string_view groupName) const {
    Handle<SceneObject> group =
        spawnPointsParent && !groupName.empty() ? spawnPointsParent->Child(groupName) : nullptr;
    return group && !group->Children().empty();
}

Handle<Transform> GarageLoader::GetSpawnPoint(std::string_view garageName) const {
    if (!scenes.Find(spawnPointsScene)) return nullptr;
    std::string name(garageName);
    if (name.empty()) {
        Ref<GarageInfo> own =
            GarageModule::GetGarageInfoByVehicleStoreKey(GarageModule::Config()->LastSelectedVehicle());
        name = own ? own->id : GarageModule::CurrentGarageProfile();
    }
    // This also ensures that the group has a child to pick below. A missing parent, an unknown
    // name and a group without points all end here with none.
    if (!HasSpawnPoints(name)) {
        Nembrio::Log::ErrorFormat("Spawnpoints for garage ({0}) does not exist in garage loader!", name);
        return nullptr;
    }
    std::span<const Ref<SceneObject>> points = spawnPointsParent->Child(name)->Children();
    return &points[Random::Shared().Range(0, int(points.size()))]->Transform();
}

} // namespace Lotmark::Garage
