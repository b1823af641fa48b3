/*
 * Holds the one CoreState behind Core's static methods and starts and stops the services through
 * its CoreInitializer. Services that the initializer publishes are put into typed slots, from
 * which the getters hand them out. The first use goes through Touched, which reads the local
 * configuration and may start the services; Initialize uses Made instead and skips that.
 * Deinitialize ends the states, destroys the objects in the core scene and then stops the
 * services, while ShutDown goes straight to the last step.
 */
#include "framework/core/Core.h"

#include "engine/scene/Scene.h"
#include "framework/core/config/Config.h"
#include "framework/core/services/IActivityService.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/core/services/IAssetsService.h"
#include "framework/core/services/IAudioService.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IInputService.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/core/services/ILoggerConfiguratorService.h"
#include "framework/core/services/IPluginsService.h"
#include "framework/core/services/IRemoteConfigHandler.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/core/services/IUIService.h"
#include "framework/core/startup/CoreInitializer.h"
#include "framework/core/startup/ServicesFacadeConfigNode.h"

using engine::Ref;

DESCRIBE(Core) {
    c.METHOD(RequestBack);
}

namespace {

// One object of each of these classes, ready to be handed out without a look-up.
template <class... T>
class Slots {
public:
    template <class Wanted>
    const Ref<Wanted>& Get() const {
        return std::get<Ref<Wanted>>(slots);
    }
    void Fill(const engine::Class& type, const Ref<engine::Described>& object) {
        (FillIfOf<T>(type, object), ...);
    }

private:
    template <class Kind>
    void FillIfOf(const engine::Class& type, const Ref<engine::Described>& object) {
        // Compares with the very class under which the object was published, so one published
        // under a derived class does not fill the slot of its base.
        if (&type == &engine::ClassOf<Kind>()) std::get<Ref<Kind>>(slots) = engine::As<Kind>(object);
    }

    std::tuple<Ref<T>...> slots;
};

struct CoreState {
    Slots<Nembrio::Config::Config, Nembrio::Data::IDataService, Nembrio::Orvane::ITarselHostService,
          Nembrio::IActivityService, Nembrio::States::IStateService, Nembrio::Input::IInputService,
          Nembrio::Assets::IAssetsService, Nembrio::Advertisements::IAdvertsService,
          Nembrio::Audio::IAudioService, Nembrio::Localization::ILocalizationService,
          Nembrio::Plugins::IPluginsService, Nembrio::Store::IStoreService, Nembrio::UI::IUIService,
          Nembrio::Logging::ILoggerConfiguratorService, Nembrio::Initialization::IRemoteConfigHandler>
        slots;
    Ref<Nembrio::CoreInitializer> initializer = engine::Make<Nembrio::CoreInitializer>();
    // Captures this, so the state must stay at its address. The subscription is made right after
    // the initializer, before Initialize can be called on it, so that no start goes unheard.
    engine::Subscription filling =
        initializer->Published.Add([this](const engine::Class& type, const Ref<engine::Described>& object) {
            slots.Fill(type, object);
        });
    engine::Handle<engine::Scene> scene;
    bool isDeinitializing = false;
    bool isShuttingDown = false;
};

// Made at the first use and never deleted, so a getter called while static objects are destroyed
// still finds it.
CoreState* state = nullptr;

// The state without the start that the first use brings.
CoreState& Made() {
    if (!state) state = new CoreState;
    return *state;
}

CoreState& Touched() {
    // Also ends the recursion: Made sets the state before the configuration is read, so calls into
    // Core from there or from Initialize come back here at once.
    if (state) return *state;
    Made().initializer->InitializeLocalConfig();
    if (state->initializer->Settings()->initializeCoreAutomatically) Core::Initialize();
    return *state;
}

// The reference points into the slot itself, so it shows none before the service is published and
// the service afterwards.
template <class T>
const Ref<T>& Slot() {
    return Touched().slots.Get<T>();
}

void StopServices(bool clearServiceInstances, const std::function<void()>& callback) {
    Touched().initializer->Deinitialize(clearServiceInstances, [callback] {
        // Both flags are down before the event and the callback, so whoever is told here no longer
        // sees the stop as going on.
        state->isDeinitializing = false;
        state->isShuttingDown = false;
        Core::Deinitialized.Raise();
        if (callback) callback();
    });
}

} // namespace

void Core::Initialize(std::function<void(bool)> callback) {
    // With Touched the automatic start could come first, and this call would then return without
    // ever using its callback.
    Nembrio::CoreInitializer& initializer = *Made().initializer;
    if (initializer.IsInitialized() || initializer.IsInitializing()) return;
    WillInitialize.Raise();
    initializer.Initialize([callback](bool succeeded) {
        // The states are started before the event is raised and the callback runs.
        if (succeeded && States()) States()->StartUp();
        (succeeded ? InitializationSucceeded : InitializationFailed).Raise();
        if (callback) callback(succeeded);
    });
}

void Core::Deinitialize(std::function<void()> callback) {
    Touched();
    WillDeinitialize.Raise();
    state->isDeinitializing = true;
    // Handed to the state service if there is one, so the other services stay until it calls back;
    // without one it runs at once.
    auto stop = [callback] {
        for (const Ref<engine::SceneObject>& root : Scene()->Roots()) root->Destroy();
        StopServices(true, callback);
    };
    if (States())
        States()->ShutDown(stop);
    else
        stop();
}

void Core::ShutDown(bool clearServiceInstances, std::function<void()> callback) {
    // Unlike Deinitialize, leaves the states and the objects of the core scene alone.
    Touched().isShuttingDown = true;
    WillDeinitialize.Raise();
    state->isDeinitializing = true;
    StopServices(clearServiceInstances, callback);
}

bool Core::IsInitialized() {
    // Even this question can bring the automatic start, because it goes through Touched.
    return Touched().initializer->IsInitialized();
}
bool Core::IsInitializing() {
    return Touched().initializer->IsInitializing();
}
bool Core::IsDeinitializing() {
    return Touched().isDeinitializing;
}
bool Core::IsShuttingDown() {
    return Touched().isShuttingDown;
}

const Ref<Nembrio::Config::Config>& Core::Config() {
    return Slot<Nembrio::Config::Config>();
}
const Ref<Nembrio::Data::IDataService>& Core::Data() {
    return Slot<Nembrio::Data::IDataService>();
}
const Ref<Nembrio::Orvane::ITarselHostService>& Core::TarselHost() {
    return Slot<Nembrio::Orvane::ITarselHostService>();
}
const Ref<Nembrio::IActivityService>& Core::Activity() {
    return Slot<Nembrio::IActivityService>();
}
const Ref<Nembrio::States::IStateService>& Core::States() {
    return Slot<Nembrio::States::IStateService>();
}
const Ref<Nembrio::Input::IInputService>& Core::Input() {
    return Slot<Nembrio::Input::IInputService>();
}
const Ref<Nembrio::Assets::IAssetsService>& Core::Assets() {
    return Slot<Nembrio::Assets::IAssetsService>();
}
const Ref<Nembrio::Advertisements::IAdvertsService>& Core::Adverts() {
    return Slot<Nembrio::Advertisements::IAdvertsService>();
}
const Ref<Nembrio::Audio::IAudioService>& Core::Audio() {
    return Slot<Nembrio::Audio::IAudioService>();
}
const Ref<Nembrio::Localization::ILocalizationService>& Core::Localization() {
    return Slot<Nembrio::Localization::ILocalizationService>();
}
const Ref<Nembrio::Plugins::IPluginsService>& Core::Plugins() {
    return Slot<Nembrio::Plugins::IPluginsService>();
}
const Ref<Nembrio::Store::IStoreService>& Core::Store() {
    return Slot<Nembrio::Store::IStoreService>();
}
const Ref<Nembrio::UI::IUIService>& Core::UI() {
    return Slot<Nembrio::UI::IUIService>();
}
const Ref<Nembrio::Logging::ILoggerConfiguratorService>& Core::LoggerConfigurator() {
    return Slot<Nembrio::Logging::ILoggerConfiguratorService>();
}
const Ref<Nembrio::Initialization::IRemoteConfigHandler>& Core::RemoteConfigHandler() {
    return Slot<Nembrio::Initialization::IRemoteConfigHandler>();
}

Ref<engine::Described> Core::GetService(const engine::Class& type) {
    // Asks the initializer, as the slots cover a fixed list of classes.
    return Touched().initializer->GetService(type);
}

void Core::RequestBack() {
    // A focused window that handles back requests comes first. The window is hidden without being
    // asked only when there is no state service.
    auto handler =
        UI() ? engine::As<Nembrio::UI::IBackRequestHandler>(UI()->GetCurrentFocusedWindow()) : nullptr;
    if (handler)
        handler->ProcessBackRequest();
    else if (States())
        States()->ProcessBackRequest();
    else if (UI())
        UI()->HideCurrentFocusedWindow();
}

engine::Handle<engine::Scene> Core::Scene() {
    engine::Handle<engine::Scene>& scene = Touched().scene;
    // An unloaded scene is replaced at the next call, so a handle kept from before may be dead.
    if (!scene || !scene->IsLoaded()) scene = engine::scenes.Create("Core");
    return scene;
}

const std::string& Core::StartTimes() {
    return Touched().initializer->StartTimes();
}
