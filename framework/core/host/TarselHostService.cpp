#include "framework/core/host/TarselHostService.h"

#include "engine/scene/Scene.h"
#include "framework/core/Core.h"
#include "framework/core/host/HostTarsel.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/ILoggerConfiguratorService.h"

namespace Nembrio::Orvane {

using namespace engine;

DESCRIBE(TarselHostService) {
    c.Base<CoreService, ITarselHostService>().Formerly("Nembrio.Orvane.TarselHost");
    c.With(RequiredServices{ClassOf<Logging::ILoggerConfiguratorService>()});
}

void TarselHostService::Initialize() {
    Handle<engine::SceneObject> object = Core::Scene()->Create("TarselHost");
    object->KeepForGood();
    behaviour = object->Add<HostTarsel>();
    behaviour->service = this;
}

void TarselHostService::Deinitialize() {
    if (behaviour) behaviour->Object().DestroyNow(); // the next host may come in this frame
}

RunningRoutine TarselHostService::StartRoutine(Routine routine, Callback completed) {
    if (!behaviour || !behaviour->IsActive()) return {};
    return behaviour->Start(std::move(routine), std::move(completed));
}

void TarselHostService::InvokeAfterRealtime(Callback callback, float seconds) {
    Delay(callback, seconds, true);
}

void TarselHostService::InvokeAfter(Callback callback, float gameSeconds) {
    Delay(callback, gameSeconds, false);
}

void TarselHostService::CancelInvokeAfter(const Callback& callback) {
    auto call = std::ranges::find(delayedCalls, callback, &DelayedCall::callback);
    if (call == delayedCalls.end())
        return Log::Warning("Could not find delegate. Impossible to cancel invokation.");
    call->wait.Stop();
    delayedCalls.erase(call);
}

void TarselHostService::Delay(const Callback& callback, float seconds, bool isRealTime) {
    if (!callback) return;
    Forget(callback);
    delayedCalls.push_back({callback, StartRoutine(CallAfter(callback, seconds, isRealTime))});
}

Routine TarselHostService::CallAfter(Callback callback, float seconds, bool isRealTime) {
    double waited = 0; // the frame in which it begins counts
    do {
        waited += isRealTime ? Clock::UnscaledFrameTime() : FrameTime();
        co_await NextFrame();
    } while (seconds < 0 || waited < seconds);
    Forget(callback);
    if (callback) callback();
}

void TarselHostService::Forget(const Callback& callback) {
    std::erase_if(delayedCalls, [&](const DelayedCall& call) { return call.callback == callback; });
}

} // namespace Nembrio::Orvane
