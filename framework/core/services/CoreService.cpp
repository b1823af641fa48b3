/*
 * Guards the start and stop of services with a flag, so that a repeated call ends in a warning.
 * The plain form sets the flag when the virtual call returns, the asynchronous one when its
 * completion is called, which also raises the closing event.
 */
#include "framework/core/services/CoreService.h"

#include "framework/core/logging/Log.h"

namespace Nembrio {

using namespace engine;

DESCRIBE(CoreService) {
    c.Base<Described>();
}
DESCRIBE(AsyncCoreService) {
    c.Base<Described>();
}

namespace {

void WarnOfSecondStart(const Described& service) {
    Log::WarningFormat("Cannot initialize service of type '{0}'. It's already initialized.",
                       service.GetClass().Name());
}

void WarnOfNoStart(const Described& service) {
    Log::WarningFormat("Cannot deinitialize service of type '{0}'. It is not initialized.",
                       service.GetClass().Name());
}

} // namespace

void CoreService::StartService() {
    if (isInitialized) return WarnOfSecondStart(*this);
    Initialize();
    // Reached only if Initialize did not throw; after a failed start the service can be started
    // again.
    isInitialized = true;
}

void CoreService::StopService() {
    if (!isInitialized) return WarnOfNoStart(*this);
    Deinitialize();
    isInitialized = false;
}

void AsyncCoreService::StartService() {
    if (isInitialized) return WarnOfSecondStart(*this);
    WillInitialize.Raise();
    // The completion holds a bare `this`, so the service must outlive it.
    Initialize([this](bool succeeded) { OnInitializationFinished(succeeded); });
}

void AsyncCoreService::OnInitializationFinished(bool succeeded) {
    // Set before the event, so that listeners already see the new state.
    isInitialized = succeeded;
    (succeeded ? InitializationSucceeded : InitializationFailed).Raise();
}

void AsyncCoreService::StopService() {
    if (!isInitialized) {
        WarnOfNoStart(*this);
        // Whoever waits for Deinitialized hears it even if there was nothing to stop.
        return OnDeinitialized();
    }
    WillDeinitialize.Raise();
    Deinitialize([this] { OnDeinitialized(); });
}

void AsyncCoreService::OnDeinitialized() {
    isInitialized = false;
    Deinitialized.Raise();
}

} // namespace Nembrio
