#pragma once

#include "framework/core/services/CoreService.h"
#include "framework/plugins/testplugins/Ads.h"
#include "framework/plugins/testplugins/Config.h"
#include "framework/plugins/testplugins/GameServicesPlugin.h"
#include "framework/plugins/testplugins/LocalNotification.h"
#include "framework/plugins/testplugins/PushNotification.h"
#include "framework/plugins/testplugins/SocialPlugins.h"
#include "framework/plugins/testplugins/SystemNative.h"
#include "framework/plugins/testplugins/Tracking.h"

namespace Nembrio::TestPlugins {

// Plug-ins that reach nothing outside the game. Commands go into the log, questions are answered from the
// configuration's "testPlugins", and what would take a while ends after a short wait in the way it says.
class TestPluginsService : public CoreService, public Plugins::IPluginsService {
    DESCRIBED(TestPluginsService)

public:
    Plugins::GameState GameState() const override { return TestPluginsConfigNode::Get()->gameState; }
    void SetGameState(Plugins::GameState gameState) override;

    Plugins::IAds& Ads() override { return ads; }
    Plugins::ISocial& Social() override { return social; }
    Plugins::ISystem& System() override { return system; }
    Plugins::IPushNotification& PushNotification() override { return pushNotification; }
    Plugins::ILocalNotification& LocalNotification() override { return localNotification; }
    Plugins::ITracking& Tracking() override { return tracking; }
    Plugins::IConfig& Config() override { return config; }
    Plugins::IGameServices& GameServices() override { return gameServices; }

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    std::array<Plugins::IPlugin*, 7> StartedParts();

    TestPlugins::Ads ads;
    TestPlugins::Tracking tracking;
    SystemNative system;
    TestPlugins::PushNotification pushNotification;
    TestPlugins::LocalNotification localNotification;
    TestPlugins::Config config;
    SocialPlugins social;
    GameServicesPlugin gameServices;
};

} // namespace Nembrio::TestPlugins
