/*
 * Takes one service through creation, start and stop, and gives immediate and slow services the
 * same face: an answer to wait for. An immediate service is done when its call returns; a slow one
 * reports through its events. An exception counts as a failed start or a finished stop, so the
 * waiting side always gets on in that case.
 */
#include "framework/core/startup/CoreServiceInitializer.h"

#include "engine/base/Guarded.h"
#include "framework/core/diagnostics/Exceptions.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/ServiceDeclarations.h"

namespace Nembrio {

using namespace engine;
using engine::Answer;

bool CoreServiceInitializer::FailCoreInitializationOnServiceInitializationFail() const {
    using Rule = Initialization::ServiceInitializationConfiguration;
    // A rule on the identity goes before one on the class. With neither, a failure doesn't stop
    // the core.
    const Rule* rule = identity->GetAttributes().Find<Rule>();
    if (!rule) rule = type->GetAttributes().Find<Rule>();
    return rule && rule->failCoreInitializationOnServiceInitializationFail;
}

void CoreServiceInitializer::CreateServiceInstance() {
    // The check keeps a wrongly configured class from being created under an identity it doesn't
    // fulfil.
    if (type->DerivesFrom(*identity)) instance = type->Create();
    if (instance) return;
    Exceptions::Throw(std::invalid_argument(
        Format("'{0}' is not an implementation of '{1}'. Invalid 'Services Facade Config'.", type->Name(),
               identity->Name())));
}

Answer<bool> CoreServiceInitializer::InitializeService() {
    auto service = As<ICoreService>(instance);
    // Covers a missing instance too.
    if (!service) return Answer<bool>::Given(false);

    Answer<bool> started;
    auto slow = As<IAsyncCoreService>(instance);
    if (slow) {
        // Subscribed before the start, because the service may raise its event during
        // StartService. The handler holds this, so the object must stay in place until then.
        succeeded = slow->InitializationSucceeded.Add([this, started] {
            isStarted = true;
            started.Give(true);
        });
        failed = slow->InitializationFailed.Add([started] { started.Give(false); });
        Log::InfoFormat("Will initialize service asynchronously: {0}", identity->ShortName());
    } else {
        Log::InfoFormat("Will initialize service synchronously: {0}", identity->ShortName());
    }
    bool isRunning = Guarded("start of " + type->Name(), [&] { service->StartService(); });
    // From here the events give the answer. A slow service that threw falls through and is
    // answered with false.
    if (slow && isRunning) return started;
    isStarted = isRunning;
    started.Give(isRunning);
    return started;
}

Answer<> CoreServiceInitializer::DeinitializeService() {
    auto service = As<ICoreService>(instance);
    if (!service) return Answer<>::Given();

    isStarted = false;
    Answer<> done;
    auto slow = As<IAsyncCoreService>(instance);
    if (slow) stopped = slow->Deinitialized.Add([done] { done.Give(); });
    bool isStopping = Guarded("stop of " + type->Name(), [&] { service->StopService(); });
    // No event is awaited from an immediate service or from one that threw while stopping.
    if (!slow || !isStopping) done.Give();
    return done;
}

} // namespace Nembrio
