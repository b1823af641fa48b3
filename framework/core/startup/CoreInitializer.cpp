/*
 * Drives the whole start and stop of the core as routines that can wait across frames. A start
 * loads the configuration, starts the remote configuration handler, plans and creates the
 * services, and then starts them one by one until one fails that can't be spared. A stop goes
 * through the services backwards, stops the handler and drops the configuration. Three flags keep
 * these runs apart, and Published tells listeners about each object that appears or goes.
 */
#include "framework/core/startup/CoreInitializer.h"

#include "engine/base/Guarded.h"
#include "framework/core/config/ConfigTools.h"
#include "framework/core/diagnostics/Exceptions.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IPluginsService.h"
#include "framework/core/services/IRemoteConfigHandler.h"
#include "framework/core/startup/ServicePlan.h"
#include "framework/core/startup/ServicesFacadeConfigNode.h"
#include "framework/core/utilities/ReflectionUtility.h"

namespace Nembrio {

using namespace engine;
using engine::Answer;
using Initialization::IRemoteConfigHandler;

DESCRIBE(CoreInitializer) {
    c.Base<Described>();
}

void CoreInitializer::InitializeLocalConfig() {
    // Forget clears the configuration, so the next start loads it afresh.
    if (config) return;
    config = Config::ConfigTools::LoadConfig();
    Published.Raise(ClassOf<Config::Config>(), config);
}

Ref<Config::ServicesFacadeConfigNode> CoreInitializer::Settings() const {
    using Node = Config::ServicesFacadeConfigNode;
    // Needs a loaded configuration, so InitializeLocalConfig has to come first.
    return config->GetDeserializedPropertyTree<Node>(Node::ConfigKey);
}

Ref<Described> CoreInitializer::GetService(const Class& type) const {
    for (const CoreServiceInitializer& service : services) {
        // The first match in start order wins. Its instance is null if it could not be made.
        if (service.ServiceType().DerivesFrom(type)) return service.ServiceInstance();
    }
    return nullptr;
}

// A refused call only logs a warning; its completion isn't called.
void CoreInitializer::Initialize(std::function<void(bool)> completion) {
    if (isInitialized) {
        return Log::Warning(
            "Core is already initialized. Cannot initialize it again until it's deinitialized.");
    }
    if (isInitializing) {
        return Log::Warning(
            "Core is in process of initialization. Cannot Initialize it again until current initialization "
            "process fails or until it's deinitialized.");
    }
    // Set before any leftovers are stopped, so that a second call is refused during that time as
    // well.
    isInitializing = true;
    auto start = [this, completion] { engine::Start(StartAll(completion)); };
    // A failed start leaves its services in place, and Deinitialize refuses to run without a
    // successful start. They are therefore stopped here, and the new start follows as the
    // completion of that stop.
    bool hasLeftovers = !services.empty() || remoteConfigHandler; // of a start that failed
    if (hasLeftovers)
        engine::Start(StopAll(true, start));
    else
        start();
}

Routine CoreInitializer::StartAll(std::function<void(bool)> completion) {
    InitializeLocalConfig();
    bool waits = Settings()->waitForRemoteConfig;
    // Already given, so that the wait below ends at once if the handler's start throws.
    Answer<> remoteConfig = Answer<>::Given();
    Guarded("start of the remote configuration", [&] { remoteConfig = StartRemoteConfigHandler(); });
    if (waits) co_await remoteConfig;

    bool succeeded = false;
    Guarded("choice of the services", [&] { succeeded = CreateServices(); });
    startTimes.clear();
    for (std::size_t i = 0; succeeded && i < services.size(); ++i) {
        // The time includes the frames in which a slow service was waited for.
        auto began = std::chrono::steady_clock::now();
        bool started = co_await services[i].InitializeService();
        std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - began;
        const std::string& name = services[i].ServiceType().Name();
        startTimes += Format("{0,9:F2} ms  {1}\n", took.count(), name);
        Log::InfoFormat("Initialize service of type '{0}'", name);
        // A failure that can't be spared ends the loop; later services stay unstarted.
        succeeded = started || MayGoOnWithout(services[i]);
    }

    Log::InfoFormat("'{0}' initialization finished with {1}.", "Core", succeeded ? "success" : "failure");
    // The flags are final before the completion runs, so it sees the outcome and may start again
    // after a failure.
    isInitializing = false;
    isInitialized = succeeded;
    if (!waits) ReportChangedConfig();
    completion(succeeded);
}

Answer<> CoreInitializer::StartRemoteConfigHandler() {
    remoteConfigHandler = Utility::ReflectionUtility::CreateInstance<IRemoteConfigHandler>(
        Settings()->remoteConfigHandlerTypeName);
    if (!remoteConfigHandler) return Answer<>::Given();

    Published.Raise(ClassOf<IRemoteConfigHandler>(), Ref<Described>(remoteConfigHandler.Object()));
    Answer<> arrived;
    std::function<void()> callback;
    // When nobody waits, the handler gets an empty callback and the returned answer is never
    // given. StartAll then must not wait for it, and doesn't.
    if (Settings()->waitForRemoteConfig) callback = [arrived] { arrived.Give(); };
    remoteConfigHandler->Initialize(callback);
    return arrived;
}

bool CoreInitializer::CreateServices() {
    // Comes first, so that the setting already holds for errors during planning and creation.
    Exceptions::Initialize(config->GetProperty("diagnostics/throwExceptions"));
    auto planned = PlanServices(*config);
    if (!planned) return false;
    services = std::move(*planned);
    for (CoreServiceInitializer& service : services) {
        // Without an instance its start fails.
        Guarded(service.ServiceType().Name().c_str(), [&] { service.CreateServiceInstance(); });
        // Also raised with null when the instance could not be made.
        Published.Raise(service.ServiceIdentifyingType(), service.ServiceInstance());
    }
    // True means that there is a plan, not that each service has an instance.
    return true;
}

// A service can be spared if its rule doesn't demand success or if the settings list its class
// name. Otherwise the failure is logged and ends the start.
bool CoreInitializer::MayGoOnWithout(const CoreServiceInitializer& failed) const {
    const std::string& name = failed.ServiceType().Name();
    if (!failed.FailCoreInitializationOnServiceInitializationFail()) return true;
    if (std::ranges::count(Settings()->ignoredInitializationFailureTypes, name) > 0) return true;
    Log::ErrorFormat("Core initialization failed. Service that failed to initialize is '{0}'", name);
    return false;
}

void CoreInitializer::ReportChangedConfig() const {
    // Null when no plugins service is configured or its instance is missing; nothing is reported
    // then.
    auto plugins = As<Plugins::IPluginsService>(GetService(ClassOf<Plugins::IPluginsService>()));
    if (plugins && !Config::ConfigTools::IsConfigFileUnchanged())
        plugins->Tracking().LogEvent("core_config_hash_mismatch");
}

// Unlike Initialize, a refused call still runs the completion, so a caller who waits for it isn't
// left hanging.
void CoreInitializer::Deinitialize(bool clearServiceInstances, std::function<void()> completion) {
    if (!isInitialized) {
        Log::Warning("Cannot start deinitialization process until Core is initialized.");
        return completion();
    }
    if (isDeinitializing) {
        Log::Warning(
            "Core is being deinitialized. Cannot start another deinitialization process until current "
            "one is finished.");
        return completion();
    }
    Log::InfoFormat("Deinitializing Core class of type '{0}'", "Core");
    engine::Start(StopAll(clearServiceInstances, std::move(completion)));
}

Routine CoreInitializer::StopAll(bool clearServiceInstances, std::function<void()> completion) {
    isDeinitializing = true;
    // Tests before it decrements, as the unsigned index can't go below zero: three services give
    // 2, 1, 0.
    for (std::size_t i = services.size(); i-- > 0;) {
        // After a failed start some services never ran and have nothing to stop.
        if (!services[i].IsServiceStarted()) continue;
        Log::InfoFormat("Deinitialize service of type '{0}'", services[i].ServiceType().Name());
        co_await services[i].DeinitializeService();
    }
    // The handler goes after the services, the reverse of the start.
    co_await StopRemoteConfigHandler();
    Forget(clearServiceInstances);
    isInitialized = false;
    isDeinitializing = false;
    // Comes last, since it may be the next start, which needs the list emptied and the flags
    // reset.
    completion();
}

Answer<> CoreInitializer::StopRemoteConfigHandler() {
    if (!remoteConfigHandler) return Answer<>::Given();
    Answer<> done;
    remoteConfigHandler->Deinitialize([done] { done.Give(); });
    return done;
}

void CoreInitializer::Forget(bool clearServiceInstances) {
    remoteConfigHandler = nullptr;
    Published.Raise(ClassOf<IRemoteConfigHandler>(), nullptr);
    if (clearServiceInstances) {
        // Has to happen before the list is cleared, because the identities are read from it.
        // Without the flag, listeners keep the instances they were given.
        for (const CoreServiceInitializer& service : services)
            Published.Raise(service.ServiceIdentifyingType(), nullptr);
    }
    services.clear();
    // The member is already null while the old configuration clears its references.
    std::exchange(config, nullptr)->ClearWeakReferences();
    Config::ConfigTools::ResetConfigCache();
}

} // namespace Nembrio
