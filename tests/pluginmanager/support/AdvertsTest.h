#pragma once

#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/platform/PlatformPluginManager.h"
#include "tests/pluginmanager/support/PluginManagerTest.h"
#include "tests/pluginmanager/support/TestProvider.h"

namespace PM {

// A running plug-in manager on a small configuration, with partners that do as told and no games to promote.
class AdvertsTest : public PluginManagerTest {
protected:
    AdvertsTest();

    void Begin(); // and waits until it is ready
    void Configure(const TextMap& changes);
    engine::Handle<TestProvider> AddPartner(const std::string& tag);
    PlatformPluginManager& Platform() { return *PlatformPluginManager::Instance(); }

    // What was told since the last call: "will end will fail".
    std::string Told() { return std::exchange(told, ""); }
    void Minimise(double seconds);

private:
    void Note(engine::Event<>& event, const std::string& word);

    std::string told;
    std::vector<engine::Subscription> subscriptions;
};

} // namespace PM
