/*
 * Swaps the garage scene in a routine that waits for the loading window, unloads the old hall,
 * loads the new one beside what is there and then frees unused resources. The name in hall and the
 * running routine are shared by Open and Close, and both stop a change under way before they
 * begin. A step given to BehindCover waits for the same cover but runs apart from these changes.
 */
#include "game/garage/scene/HallSwitch.h"

#include "engine/scene/Resources.h"
#include "engine/scene/Scene.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/core/services/IUIService.h"
#include "framework/networking/NetworkingView.h"
#include "framework/ui/dialogs/ILoadingWindow.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/flow/states/LoadingCover.h"

namespace Lotmark::Garage {

using namespace engine;

namespace {

// True too when nothing will cover it.
bool IsScreenCovered() {
    return !LoadingCover::IsUp() || Core::UI()->GetWindow<Nembrio::UI::ILoadingWindow>()->IsVisible();
}

Routine RunBehindCover(Delegate<void()> step) {
    while (!IsScreenCovered()) co_await NextFrame();
    step();
}

// The hall is the active scene, so what other players have created meanwhile lies in it. That must stay.
void UnloadHall(const std::string& name) {
    if (name.empty()) return;
    Handle<Scene> hall = scenes.Find(name), town = scenes.Find(MiscConfigNode::Config()->ScenerySceneName);
    if (hall && town) {
        // The roots are copied first, because adopting one into the town changes the list being
        // walked.
        for (const Ref<SceneObject>& root : std::vector(hall->Roots().begin(), hall->Roots().end())) {
            if (root->GetBelow<Nembrio::Networking::NetworkingView>(true)) town->Adopt(*root);
        }
    }
    scenes.Unload(name);
}

} // namespace

void HallSwitch::BehindCover(Delegate<void()> step) {
    LoadingCover::Raise();
    Core::TarselHost()->StartRoutine(RunBehindCover(std::move(step)));
}

void HallSwitch::Open(const std::string& sceneName) {
    // A stopped change may have got as far as naming its scene in hall, and the new one then
    // unloads that scene first.
    changing.Stop();
    LoadingCover::Raise();
    changing = Core::TarselHost()->StartRoutine(Change(sceneName));
}

void HallSwitch::Close() {
    // Stopped first, so that the routine cannot go on to load a hall after this one is closed.
    std::exchange(changing, {}).Stop();
    std::string name = std::exchange(hall, "");
    if (Core::IsInitialized()) UnloadHall(name);
}

Routine HallSwitch::Change(std::string sceneName) {
    while (!IsScreenCovered()) co_await NextFrame();
    UnloadHall(std::exchange(hall, ""));
    co_await NextFrame(); // its objects leave at the end of this one

    // Named before the load begins, so that an Open or Close in the meantime knows which scene to
    // unload.
    hall = sceneName;
    Answer<Handle<Scene>> scene = scenes.Load(sceneName, LoadMode::Beside, LoadPriority::High);
    while (!scene.IsDone()) co_await NextFrame();
    if (!scene.Succeeded()) {
        // Nothing was loaded, so no later change may try to unload it. The player is sent to level
        // 0 instead.
        hall.clear();
        Nembrio::Log::ErrorFormat("The scene '{0}' of the garage cannot be loaded.", sceneName);
        GameplayCommands::LoadLevel0();
        co_return;
    }
    co_await NextFrame(2); // its cars hold their models by now
    resources.FreeUnused();
}

} // namespace Lotmark::Garage
