/*
 * Exercises the calls that a game makes on PluginManager: opening addresses, country tiers,
 * touches, deep links, installed apps and icon places. Most tests start the manager with Begin(),
 * make a call and then read the answer from an event, from the log or from the list of addresses
 * that the desktop has opened. Some answers come inside the call and others only after frames have
 * run, and the tests check which of the two it is.
 */
#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "engine/scene/Scene.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/Surroundings.h"
#include "tests/pluginmanager/support/AdvertsTest.h"

namespace PM {
namespace {

using namespace engine;

class OperationsTest : public AdvertsTest {
protected:
    // The reference lets a test empty the list itself. The cast throws if the device uses another
    // kind of Apps.
    std::vector<std::string>& Opened() { return dynamic_cast<DesktopApps&>(Device::Get<Apps>()).opened; }
    // The list keeps all earlier addresses, so the last one may belong to an earlier call. A test
    // that wants to see "nothing" after a page has opened must clear the list first.
    std::string LastOpened() {
        RunSeconds(2); // the player comes back
        return Opened().empty() ? "nothing" : Opened().back();
    }
};

TEST_F(OperationsTest, WhoFollowsFromBeforeTheStartHearsItBehindAFailure) {
    // This listener is added first and throws, so the second one is reached only if the failure of
    // one listener does not end the round.
    Subscription failing =
        PluginManager::PluginManagerIsReadyEvent.Add([] { throw std::runtime_error("first listener"); });
    int heard = 0;
    Subscription counting = PluginManager::PluginManagerIsReadyEvent.Add([&] { ++heard; });
    // The error has to be announced before Begin(), because the event is raised during the start.
    Expect("first listener");
    Begin();
    EXPECT_EQ(heard, 1);
    EXPECT_EQ(PluginManager::GetDeviceTypeString(), "Unknown");
    EXPECT_FALSE(PluginManager::GameCenterIsSignedIn());
}

TEST_F(OperationsTest, AMailKeepsEveryLetter) {
    Begin();
    // The subject is encoded byte by byte from UTF-8, so ü becomes %c3%bc and ß becomes %c3%9f. An
    // & left as it is would start a new field of the address, and a + could be read as a space.
    PluginManager::ShowMailComposer("a@b.example", "Grüße & mehr", "1+1");
    EXPECT_EQ(LastOpened(), "mailto:a@b.example?subject=Gr%c3%bc%c3%9fe%20%26%20mehr&body=1%2b1");
    PluginManager::ShowMailComposer("", "", "a/b_(c)\n\"'~*");
    EXPECT_EQ(LastOpened(), "mailto:?subject=&body=a%2fb_(c)%0a%22%27~*");
}

TEST_F(OperationsTest, OnlyWebPagesOpen) {
    Begin();
    PluginManager::FacebookLike();
    PluginManager::FacebookLike(PMFBSite::Halvern);
    PluginManager::OpenSupport();
    EXPECT_EQ(LastOpened(), "nothing") << "no page is delivered";
    PluginManager::FacebookLike("https://a.example/page");
    EXPECT_EQ(LastOpened(), "https://a.example/page?ref=0");
    // Without this the page opened above would still be the last entry, and the check at the end
    // could not show that the three other addresses stayed closed.
    Opened().clear();
    PluginManager::RefreshConfig(
        TextMap{{"PM_FB_SITE_TO_LIKE", "file:///etc/passwd"}, {"PM_SUPPORT_URL", "file:///etc/hosts"}});
    Expect("This address is not opened: file:///etc/passwd");
    PluginManager::FacebookLike();
    Expect("This address is not opened: file:///etc/hosts");
    PluginManager::OpenSupport();
    Expect("This address is not opened: javascript:");
    PluginManager::OpenWebView("javascript:alert(1)");
    EXPECT_EQ(LastOpened(), "nothing");
}

TEST_F(OperationsTest, CountriesStandInTheirTier) {
    Begin();
    // The country is taken from the machine that runs the test, so the test holds anywhere.
    const std::string country = PluginManager::GetDeviceLocalization();
    // Empty entries between semicolons do no harm in tier 1. In tier 2 a space stands before the
    // country, and since entries are compared with their spaces, it does not match.
    PluginManager::RefreshConfig(TextMap{{"PM_COUNTRIES_TIER_1", ";XX;;" + country + ";"},
                                         {"PM_COUNTRIES_TIER_2", "XX; " + country},
                                         {"PM_COUNTRIES_TIER_3", ""}});
    EXPECT_TRUE(PluginManager::IsInTier("1"));
    for (const char* tier : {"2", "3", "4", ""}) EXPECT_FALSE(PluginManager::IsInTier(tier)) << tier;
}

TEST_F(OperationsTest, TheSystemReportsByNames) {
    Begin();
    std::string told;
    Subscription closing = PluginManager::StoreWasClosedEvent.Add([&](const std::string& id) { told = id; });
    Send("AndroidPluginManager", "OnStoreWasClosed", "town.kart");
    // The message is not handled inside Send but with the next frame.
    EXPECT_EQ(told, "");
    RunFrames(1);
    EXPECT_EQ(told, "town.kart");
}

TEST_F(OperationsTest, TheGameGetsItsTouchesWhenNobodyHasThem) {
    Begin();
    int taken = 0, givenBack = 0;
    Subscription taking = PluginManager::DisableAllTouchesEvent.Add([&] { ++taken; });
    Subscription giving = PluginManager::EnableAllTouchesEvent.Add([&] { ++givenBack; });
    Handle<TestProvider> a = AddPartner("ONE"), b = AddPartner("TWO");
    // Both orders of release are tried. ONE takes the touches twice and TWO once, yet the game
    // hears of it once. One release by ONE is enough for both of its takings, so holders are
    // counted and not requests. The release before any taking has no effect.
    for (auto [first, last] : {std::pair(a, b), std::pair(b, a)}) {
        taken = givenBack = 0;
        a->TouchesEnableEvent.Raise();
        a->TouchesDisableEvent.Raise();
        b->TouchesDisableEvent.Raise();
        a->TouchesDisableEvent.Raise();
        first->TouchesEnableEvent.Raise();
        EXPECT_EQ(givenBack, 0);
        last->TouchesEnableEvent.Raise();
        EXPECT_EQ(taken, 1);
        EXPECT_EQ(givenBack, 1);
    }
    a->TouchesDisableEvent.Raise();
    // A partner that is destroyed while it holds the touches can no longer release them itself.
    // The game gets them back by the next frame, which raises the count from 1 to 2.
    a->DestroyNow();
    RunFrames(1);
    EXPECT_EQ(givenBack, 2);
}

TEST_F(OperationsTest, ALinkWaitsForSomebodyToReadIt) {
    // The listener is bound to a component, so destroying the component ends the listening.
    Handle<TestProvider> listener = Create()->Add<TestProvider>();
    std::string heard;
    PluginManager::FacebookDeepLinkingEvent.Add(listener.Get(),
                                                [&](const std::string& link) { heard = link; });
    PluginManager::OnFacebookDeepLinking("drive://1");
    EXPECT_EQ(heard, "drive://1");
    // A link that somebody heard is not kept for later reading.
    EXPECT_EQ(PluginManager::FacebookDeepLinkingMessage(), "");
    listener->DestroyNow();
    PluginManager::OnFacebookDeepLinking("drive://2");
    PluginManager::OnFacebookDeepLinking("drive://3");
    EXPECT_EQ(PluginManager::FacebookDeepLinkingMessage(), "drive://3");
    EXPECT_EQ(PluginManager::FacebookDeepLinkingMessage(), "");
}

TEST_F(OperationsTest, APlaceIsNoLeaveToShowAVideo) {
    Begin();
    PluginManager::BlockAllAds();
    PluginManager::ShowVideoForCoin("crate", "garage");
    RunFrames(2);
    EXPECT_EQ(Told(), "no-video");
}

TEST_F(OperationsTest, InstalledAppsAreToldTwoFramesLater) {
    Begin();
    ASSERT_TRUE(WriteText(folders.data / "installed-apps.txt", "town.kart\ntown.boat\n"));
    std::optional<Texts> told;
    Subscription listening =
        PluginManager::CheckAppsInstalledEvent.Add([&](const Texts& ids) { told = ids; });
    PluginManager::CheckThatAppsAreInstalled({"town.boat", "town.plane", "town.kart"});
    EXPECT_FALSE(told);
    RunFrames(3);
    // The answer follows the order of the question, not that of the file, and town.plane is left
    // out because the file does not name it.
    EXPECT_EQ(told, (Texts{"town.boat", "town.kart"}));
    // Offline the answer comes inside the call and is empty, although the file still names
    // town.boat.
    Surroundings::pretendedOnline = false;
    PluginManager::CheckThatAppsAreInstalled({"town.boat"});
    EXPECT_EQ(told, Texts()) << "at once";
}

TEST_F(OperationsTest, ANewPlayerSeesNoIconsOfOtherGamesAtFirst) {
    Begin();
    Surroundings::isForTesters = true;
    auto answer = [this](const TextMap& config) {
        PluginManager::RefreshConfig(config);
        PMLogger::EnableDebug();
        // The collector begins after the configuration is taken in, so the lines returned come
        // from registering the place alone.
        LogCollector log;
        PluginManager::RegisterInteractiveIconPlace(10, 10);
        std::string lines;
        for (const LogLine& line : log.Take()) lines += line.text;
        return lines;
    };
    EXPECT_EQ(answer({{"ENABLE_INTERACTIVE_ICONS", "TRUE"}, {"PM_II_LAUNCH_DELAY", "1000"}}),
              "INFO : CAN'T SHOW INTERACTIVE ICON, first launch");
    EXPECT_EQ(answer({{"ENABLE_INTERACTIVE_ICONS", "FALSE"}}),
              "INFO : Can't show Interactive Icon, functionality disabled!");
    // This switch ends the call without any line, unlike the two refusals above.
    EXPECT_EQ(answer({{"PM_INTERACTIVE_ICON_KILL", "true"}}), "");
}

} // namespace
} // namespace PM
