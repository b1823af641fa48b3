/*
 * Links the "More games" window to the events of a provider. Initialize() has to come first: it
 * makes this object the running one and subscribes to the window. ShowMoreGames() then sets the
 * flag, takes the touches and opens the window; whether that closes or fails, End() gives the
 * touches back, raises the outcome and clears the flag.
 */
#include "pluginmanager/crosspromo/StudioMoreGamesProvider.h"

#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/crosspromo/OlvexMoreGamesWindowManager.h"

namespace PM {

using namespace engine;

DESCRIBE(StudioMoreGamesProvider) {
    c.Base<IProvider>();
}

namespace {

Handle<StudioMoreGamesProvider> runningProvider;

} // namespace

Handle<StudioMoreGamesProvider> StudioMoreGamesProvider::Instance() {
    return runningProvider;
}

bool StudioMoreGamesProvider::IsShowed() {
    return runningProvider && runningProvider->isMoreGamesShowed;
}

// Raises only EndOfAdEvent and leaves the touches as they are. The flag falls after the event, so
// listeners still see IsShowed() as true.
void StudioMoreGamesProvider::EndOfMoreGames() {
    if (!runningProvider) return;
    runningProvider->EndOfAdEvent.Raise();
    runningProvider->isMoreGamesShowed = false;
}

void StudioMoreGamesProvider::Initialize(Handle<SceneObject> parent, const Texts&) {
    runningProvider = this;
    PMLogger::Info("Start OlvexMedia More Games Initialization");
    PlaceBelow(parent);
    Handle<OlvexMoreGamesWindowManager> window = OlvexMoreGamesWindowManager::Instance();
    window->Initialize(parent);
    window->MoreGamesClosed.Add(this, [this] { Start(End(true)); });
    window->MoreGamesFailed.Add(this, [this] {
        PMLogger::Info("Failed to ShowMoreGames");
        Start(End(false));
    });
    PMLogger::Info("End OlvexMedia More Games Initialization");
}

bool StudioMoreGamesProvider::ShowMoreGames(const std::string& variant) {
    if (isMoreGamesShowed) {
        PMLogger::Info("Unable ShowMoreGames - already shown!");
        return false;
    }
    PMLogger::Info([&] { return "ShowMoreGames variant: " + variant; });
    // Flag and touches change before the window opens, so that End() has both to undo even if the
    // window fails at once.
    isMoreGamesShowed = true;
    TouchesDisableEvent.Raise();
    OlvexMoreGamesWindowManager::Instance()->ShowMoreGames();
    return true;
}

Routine StudioMoreGamesProvider::End(bool wasShown) {
    co_await EndOfFrame();
    TouchesEnableEvent.Raise();
    if (!wasShown) PMLogger::Warning("Error while showing Our More Games");
    (wasShown ? EndOfAdEvent : AdFailEvent).Raise();
    // Cleared last: a listener that calls ShowMoreGames() during the outcome event is still
    // refused.
    isMoreGamesShowed = false;
}

} // namespace PM
