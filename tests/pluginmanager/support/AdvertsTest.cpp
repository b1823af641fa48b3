/*
 * Sets up a plug-in manager that the advert tests can start, reconfigure and send to the
 * background. The constructor lays out the settings files and follows four advert events, and
 * Begin() starts the manager and waits. Configure() and AddPartner() work on the platform
 * instance, so they come after Begin().
 */
#include "tests/pluginmanager/support/AdvertsTest.h"

#include "pluginmanager/ads/PMFreePointsEarning.h"
#include "pluginmanager/ads/PMProvidersManager.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/crosspromo/PMCrossPromoMechanism.h"
#include "pluginmanager/platform/MainParameters.h"
#include "pluginmanager/platform/ProviderStart.h"

namespace PM {

using namespace engine;

AdvertsTest::AdvertsTest() {
    // Added before Begin(), so that the start finds them. ONE and TWO are tags for partners in the
    // order of adverts.
    AddContent("Partners/Server/main.xml",
               "<config><AD_SEQUENCE>ONE;TWO</AD_SEQUENCE><PM_CP_START_ON>FALSE</PM_CP_START_ON></config>");
    AddContent("Partners/Server/campaigns.json", "{}");
    Note(PluginManager::InterstitialWillShowEvent, "will");
    Note(PluginManager::EndOfAdEvent, "end");
    Note(PluginManager::AdFailEvent, "fail");
    Note(PluginManager::FailWhileWatchingVideoEvent, "no-video");
}

void AdvertsTest::Note(Event<>& event, const std::string& word) {
    // The blank goes before every word but the first, so the text compares as "will end".
    subscriptions.push_back(event.Add([this, word] { told += (told.empty() ? "" : " ") + word; }));
}

void AdvertsTest::Begin() {
    Surroundings::Permit();
    PluginManager::StartPluginManager();
    // Cross promotion finishes its own initialization, so both have to be ready.
    RunUntil([] {
        return PluginManager::IsPluginManagerReady() && PMCrossPromoMechanism::IsAfterInitialization();
    });
}

void AdvertsTest::Configure(const TextMap& changes) {
    ValueMap values;
    for (const auto& [key, value] : changes) values.Set(key, Value::Of(value));
    Platform().mainParameters->UpdateConfiguration(values);
}

// The partner is made known under one tag in three places: the start of providers, the list of
// providers and the earning of free points.
Handle<TestProvider> AdvertsTest::AddPartner(const std::string& tag) {
    Handle<TestProvider> partner = Create(tag)->Add<TestProvider>();
    Platform().providerStart->Join(partner, tag);
    Platform().providers->Add(tag, partner);
    Platform().freePoints->AddNewProvider(tag, partner);
    return partner;
}

void AdvertsTest::Minimise(double seconds) {
    application.Pause();
    RunSeconds(seconds);
    application.Resume();
}

} // namespace PM
