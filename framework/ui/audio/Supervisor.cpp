/*
 * Holds requests made of a condition and a callback, and goes through them once a frame. Requests
 * that are fulfilled leave the list first and are told afterwards. The static methods work on a
 * single instance, which is created in the active scene and kept for good until Deinitialize.
 */
#include "framework/ui/audio/Supervisor.h"

#include "engine/base/Guarded.h"
#include "engine/scene/Scene.h"

namespace Nembrio::Audio {

using namespace engine;

DESCRIBE(Supervisor) {
    c.Base<Component>();
}

Handle<Supervisor> Supervisor::Instance() {
    if (!instance) {
        instance = scenes.Active()->Create("Supervisor")->Add<Supervisor>();
        instance->Object().KeepForGood();
    }
    return instance;
}

void Supervisor::Observe(Delegate<bool()> condition, Delegate<void()> fulfilled) {
    Instance()->observedObjects.push_back({std::move(condition), std::move(fulfilled)});
}

void Supervisor::StopWatchingAll() {
    if (instance) instance->observedObjects.clear();
}

void Supervisor::Deinitialize() {
    StopWatchingAll();
    // The instance is cleared before its object is destroyed, so nobody is handed one that is
    // going away.
    if (instance) std::exchange(instance, nullptr)->Object().Destroy();
}

void Supervisor::OnFrame() {
    std::erase_if(observedObjects, [this](const ObservationRequest& request) {
        if (!request.condition.IsAlive()) return true;
        if (request.condition && !request.condition()) return false;
        // Callbacks wait in a second list because they may call Observe, which would change the
        // list being filtered here.
        due.push_back(request.fulfilled);
        return true;
    });
    for (const Delegate<void()>& fulfilled : due) Tell(fulfilled);
    due.clear();
}

} // namespace Nembrio::Audio
