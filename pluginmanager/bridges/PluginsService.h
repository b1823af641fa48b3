/*
 * Declares the service that holds the parts by value and hands them out by reference, so a part
 * that a caller has got lives only as long as the service. StartService sets the parts up and
 * waits for the plug-in manager; IsInitialized turns true when that is ready and false again with
 * StopService. The game state is not kept here but read from and written to the manager.
 */
#pragma once

#include "pluginmanager/bridges/Ads.h"
#include "pluginmanager/bridges/Config.h"
#include "pluginmanager/bridges/GameServicesPlugin.h"
#include "pluginmanager/bridges/LocalNotification.h"
#include "pluginmanager/bridges/PushNotification.h"
#include "pluginmanager/bridges/SocialPlugins.h"
#include "pluginmanager/bridges/SystemNative.h"
#include "pluginmanager/bridges/Tracking.h"
#include "pluginmanager/common/Types.h"

namespace PM::CoreModule {

// The framework's adverts, sign-in, tracking and remote values, all by way of the plug-in manager. It is
// ready when that is, some frames after its start, and never when the plug-in manager can't start.
class PluginsService : public engine::Described, public Nembrio::Plugins::IPluginsService {
    DESCRIBED(PluginsService)

public:
    bool IsInitialized() const override { return isInitialized; }
    void StartService() override;
    void StopService() override;

    PM::GameState GameState() const override;
    void SetGameState(PM::GameState gameState) override;

    // These give the parts at any time, also before the service is ready and after its stop.
    Nembrio::Plugins::IAds& Ads() override { return ads; }
    Nembrio::Plugins::ISocial& Social() override { return social; }
    Nembrio::Plugins::ISystem& System() override { return system; }
    Nembrio::Plugins::IPushNotification& PushNotification() override { return pushNotification; }
    Nembrio::Plugins::ILocalNotification& LocalNotification() override { return localNotification; }
    Nembrio::Plugins::ITracking& Tracking() override { return tracking; }
    Nembrio::Plugins::IConfig& Config() override { return config; }
    Nembrio::Plugins::IGameServices& GameServices() override { return gameServices; }

private:
    // Points to the members below, in the order in which they are initialized and deinitialized. A
    // new part must be entered here too, and the size raised, or it is never started or stopped.
    std::array<Nembrio::Plugins::IPlugin*, 8> Parts();
    void OnPluginManagerIsReady();

    // The namespace is needed where an accessor above has the same name as the class and hides it.
    CoreModule::Ads ads;
    CoreModule::Tracking tracking;
    SystemNative system;
    CoreModule::PushNotification pushNotification;
    CoreModule::LocalNotification localNotification;
    CoreModule::Config config;
    SocialPlugins social;
    GameServicesPlugin gameServices;

    // The wait for the manager's ready event, over once that has come or the service stops.
    engine::Subscription ready;
    bool isInitialized = false;
};

} // namespace PM::CoreModule
