#pragma once

#include "engine/base/Event.h"
#include "engine/base/Handle.h"
#include "engine/reflect/Class.h"
#include "framework/core/services/Facades.h"

#include <functional>

namespace engine {
class Scene;
}

// The way to everything above the engine: the configuration and all services. The first use starts them. Who
// calls a service includes its interface: "framework/core/services/IDataService.h". Main thread only.
//
//     engine::Ref<RadioConfig> settings = Core::Config()->GetDeserializedPropertyTree<RadioConfig>("radio");
//     Core::TarselHost()->Update.Add(this, &Radio::Tune);
class Core {
public:
    // Starts all services, each after those it needs. Nothing happens, and nobody is called back, when they
    // run or start already.
    static void Initialize(std::function<void(bool succeeded)> callback = {});
    // Ends the states, takes the framework's objects away and stops all services, the last one first.
    static void Deinitialize(std::function<void()> callback = {});
    // Only stops the services. They stay reachable unless told otherwise.
    static void ShutDown(bool clearServiceInstances, std::function<void()> callback = {});

    static bool IsInitialized();
    static bool IsInitializing();
    static bool IsDeinitializing();
    static bool IsShuttingDown();

    inline static engine::Event<> WillInitialize;
    inline static engine::Event<> InitializationSucceeded;
    inline static engine::Event<> InitializationFailed;
    inline static engine::Event<> WillDeinitialize;
    inline static engine::Event<> Deinitialized;

    // Each is none while there is no such service.
    static const engine::Ref<Nembrio::Config::Config>& Config();
    static const engine::Ref<Nembrio::Data::IDataService>& Data();
    static const engine::Ref<Nembrio::Orvane::ITarselHostService>& TarselHost();
    static const engine::Ref<Nembrio::IActivityService>& Activity();
    static const engine::Ref<Nembrio::States::IStateService>& States();
    static const engine::Ref<Nembrio::Input::IInputService>& Input();
    static const engine::Ref<Nembrio::Assets::IAssetsService>& Assets();
    static const engine::Ref<Nembrio::Advertisements::IAdvertsService>& Adverts();
    static const engine::Ref<Nembrio::Audio::IAudioService>& Audio();
    static const engine::Ref<Nembrio::Localization::ILocalizationService>& Localization();
    static const engine::Ref<Nembrio::Localization::ILocalizationService>& Locale() { return Localization(); }
    static const engine::Ref<Nembrio::Plugins::IPluginsService>& Plugins();
    static const engine::Ref<Nembrio::Store::IStoreService>& Store();
    static const engine::Ref<Nembrio::UI::IUIService>& UI();
    static const engine::Ref<Nembrio::Logging::ILoggerConfiguratorService>& LoggerConfigurator();
    static const engine::Ref<Nembrio::Initialization::IRemoteConfigHandler>& RemoteConfigHandler();

    // The running service of this class or interface that started first, or none.
    template <class T>
    static engine::Ref<T> GetService() {
        return engine::As<T>(GetService(engine::ClassOf<T>()));
    }
    template <class T>
    static engine::Ref<T> GetModule() {
        return GetService<T>();
    }

    // What the back key does: the focused window decides, else the current state.
    static void RequestBack();

    // Where the framework keeps objects that belong to no scene of the game.
    static engine::Handle<engine::Scene> Scene();

    // How long each service took to start, a line each.
    static const std::string& StartTimes();

private:
    static engine::Ref<engine::Described> GetService(const engine::Class& type);
};
