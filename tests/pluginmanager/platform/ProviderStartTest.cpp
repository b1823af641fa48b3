/*
 * Checks how a record that describes a partner turns into a running one. InitProvider creates the
 * adapter named in the record, hands it the consent, the user and its keys, and enters it under
 * its tags. Records that are faulty, excluded or already started give an empty handle.
 * Configuration and user id have to be set before the start, because they are passed on during it.
 */
#include "pluginmanager/platform/ProviderStart.h"
#include "engine/device/Dialogs.h"
#include "pluginmanager/ads/PMProvidersManager.h"
#include "pluginmanager/platform/Exclusions.h"
#include "tests/pluginmanager/support/AdvertsTest.h"

namespace PM {
namespace {

using namespace engine;

class ProviderStartTest : public AdvertsTest {
protected:
    static PMProvider Record(const std::string& tag) {
        PMProvider record;
        record.tag = record.providerName = tag;
        record.className = "TestProvider";
        return record;
    }
    Handle<TestProvider> Start(const PMProvider& record) {
        return As<TestProvider>(Platform().providerStart->InitProvider(record.tag, record));
    }
};

TEST_F(ProviderStartTest, APartnerLearnsConsentUserAndKeysAndStandsUnderItsTags) {
    Begin();
    Configure({{"KEY_A", "remote"}});
    Platform().SetUserId("someone");
    PMProvider record = Record("ONE");
    // KEY_A is looked up in the configuration and gives "remote", while appId stands for the
    // game's own id. Initialize gets both in the order of the record.
    record.keys = {"KEY_A", "appId"};
    // STUDIO already belongs to another partner, which keeps it. Only the free tag UNO leads to
    // the new one.
    record.alternativeTag = {"STUDIO", "UNO"};
    Handle<TestProvider> partner = Start(record);
    ASSERT_TRUE(partner);
    EXPECT_EQ(partner->consents, std::vector<bool>{false});
    EXPECT_EQ(partner->calls[0], "SetUserId someone");
    EXPECT_EQ(partner->calls[1], "Initialize remote,town.drive");
    auto& started = Platform().providers->Started();
    EXPECT_EQ(*started.Find("UNO"), Handle<IProvider>(partner));
    EXPECT_NE(*started.Find("STUDIO"), Handle<IProvider>(partner)) << "taken";
    EXPECT_FALSE(Start(record)) << "it is there";
}

TEST_F(ProviderStartTest, OneThatTheMediationShowsOnlyReports) {
    Begin();
    // The sequence names ONE although the mediation shows it. ONE counts as started, but there is
    // no handle, and a request for an advert must fail instead of waiting for it.
    Configure({{"PM_USE_MEDIATION", "TRUE"}, {"AD_SEQUENCE", "ONE"}});
    PMProvider record = Record("ONE");
    record.type = PMProviderType::Mix;
    record.useInMediation = true;
    EXPECT_FALSE(Start(record));
    EXPECT_TRUE(Platform().providers->Started().Contains("ONE"));
    PluginManager::ShowAdIfPossible();
    RunFrames(2);
    EXPECT_EQ(Told(), "will fail") << "it would never end";
}

TEST_F(ProviderStartTest, AFaultyRecordStartsNothing) {
    Begin();
    PMProvider noAdapter = Record("ONE");
    noAdapter.className = "Camera";
    Expect("There is no Camera in assembly");
    EXPECT_FALSE(Start(noAdapter));

    PMProvider allOff = Record("ONE");
    // With all three switched off nothing starts, and the tag stays free: the same record starts
    // once videos are allowed, and its flags reach the partner.
    allOff.enableAds = allOff.enableBanners = allOff.enableVideo = false;
    EXPECT_FALSE(Start(allOff));
    allOff.enableVideo = true;
    Handle<TestProvider> onlyVideos = Start(allOff);
    ASSERT_TRUE(onlyVideos);
    EXPECT_FALSE(onlyVideos->isProviderEnable);
    EXPECT_TRUE(onlyVideos->isVideoEnable);
}

TEST_F(ProviderStartTest, AMissingKeyEndsTheGameWithAMessage) {
    Begin();
    PMProvider record = Record("ONE");
    record.keys = {"FORGOTTEN"};
    Expect("DOESN'T HAVE PARAMETER <FORGOTTEN>");
    // The start itself still returns a partner. The game quits in the frames that follow, with
    // status 1.
    EXPECT_TRUE(Start(record));
    RunFrames(3);
    EXPECT_TRUE(application.IsQuitting());
    EXPECT_EQ(application.Status(), 1);
}

TEST_F(ProviderStartTest, WhatWasTakenOutStaysOut) {
    // Has to be in place before Begin reads it. The empty entry in "MG;;ONE" does no harm, and the
    // doubled ">" is meant: the first closes the tag, the second belongs to the value.
    AddContent("Partners/Server/main.xml",
               "<config><PM_EXCLUDE_PROVIDERS>MG;;ONE</PM_EXCLUDE_PROVIDERS>"
               "<PM_EXCLUDE_PROVIDER_WITH_APP_VERSION>>STUDIO-0.0</PM_EXCLUDE_PROVIDER_WITH_APP_VERSION>"
               "</config>");
    Begin();
    // Two rounds, because a refreshed configuration must not bring an excluded partner back.
    for (int i = 0; i < 2; ++i) {
        PluginManager::RefreshConfig();
        RunSeconds(1);
        EXPECT_FALSE(Platform().providers->Started().Contains("MG"));
        EXPECT_FALSE(Start(Record("ONE")));
    }
    // A partner that is not on the list still starts, so the refusals above come from the
    // exclusion.
    EXPECT_TRUE(Start(Record("TWO")));
}

} // namespace
} // namespace PM
