/*
 * Follows which providers are started, depending on the player's consent and on the advert
 * sequences. Two tests put in a provider table of their own before the game starts: one gives
 * consent while the game runs, the other before it starts. The last keeps the delivered table and
 * compares, tag by tag, what was started with what is wanted.
 */
#include "framework/plugins/consent/IConsentService.h"
#include "pluginmanager/ads/PMProvidersManager.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/FrameRate.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/config/Ad.h"
#include "pluginmanager/platform/PlatformPluginManager.h"
#include "tests/support/CoreTest.h"

namespace PM {
namespace {

using namespace engine;
using namespace Nembrio::Privacy;

using ConsentForPartnersTest = Nembrio::CoreTest;

TEST_F(ConsentForPartnersTest, OneStartsAsSoonAsThePlayerAgreesAndByItselfFromThenOn) {
    // The two rows differ, apart from their names, in the tenth field alone: 1 for A, which has to
    // wait for consent, and 0 for B, which does not.
    AddContent("PluginManager/common/pm_android_providers_data.csv",
               "PROVIDERS 1\nA,A,AndroidLinkPopupProvider,on_start,ad,0,0,0,0,1,0,0,0\n"
               "B,B,AndroidLinkPopupProvider,on_start,ad,0,0,0,0,0,0,0,0\n");
    for (const char* type : {"PrivacyPolicy", "Analytics", "Profiling", "Over16YearsOld"}) // asked before
        preferences.SetInt("consent_status_" + std::string(type), int(ConsentStatus::Denied));
    Surroundings::Permit();
    StartGame();
    // A reference, so the later checks see providers that are added after this line.
    auto& started = PMProvidersManager::Instance()->Started();
    // B's start proves that providers are being started at all. Without it, the check that A is
    // absent could pass merely because it came too early.
    RunUntil([&] { return started.Contains("B"); });
    RunSeconds(2);
    EXPECT_FALSE(started.Contains("A"));
    Ref<IConsentService> consents = Core::GetService<IConsentService>();
    // The status is stored before the event is raised, so a listener that asks the service finds
    // Granted already.
    consents->SetConsentStatus(ConsentType::Analytics, ConsentStatus::Granted);
    consents->ConsentStatusChanged.Raise(ConsentType::Analytics, ConsentStatus::Granted);
    RunSeconds(0.5);
    EXPECT_TRUE(started.Contains("A"));
}

TEST_F(ConsentForPartnersTest, AnEarlierConsentCountsFromTheStartOfTheServices) {
    AddContent("PluginManager/common/pm_android_providers_data.csv",
               "PROVIDERS 1\nA,A,AndroidLinkPopupProvider,on_start,ad,0,0,0,0,1,0,0,0\n");
    // Given before the start and with no event raised afterwards, so A can start only by the
    // stored consent.
    GiveConsent();
    Surroundings::Permit();
    StartGame();
    RunSeconds(2);
    EXPECT_TRUE(PMProvidersManager::Instance()->Started().Contains("A"));
}

// The privacy notice is accepted at once, on a machine that draws 20 frames a second.
TEST_F(ConsentForPartnersTest, AllThatTheSequencesNameStartOnTheStartScreen) {
    constexpr double slowFrame = 0.05; // seconds
    Surroundings::Permit();
    StartGame();
    PlatformPluginManager::Instance()->frameRate->Reset(); // the start was quicker
    while (!PluginManager::IsPluginManagerReady()) RunFrames(1, slowFrame);
    // 100 frames of 0.05 seconds make 5 seconds of game time for the providers to start.
    RunFrames(100, slowFrame);
    // The comparison works both ways: a wanted provider that is missing fails, and so does one
    // that started though no sequence names it and it is no Utility.
    for (const auto& [tag, record] : PMProvidersManager::Instance()->ProvidersData()) {
        bool isWanted = record.type == PMProviderType::Utility || Ad::UsedTags().contains(tag);
        EXPECT_EQ(PMProvidersManager::Instance()->Started().Contains(tag), isWanted) << tag;
    }
}

} // namespace
} // namespace PM
