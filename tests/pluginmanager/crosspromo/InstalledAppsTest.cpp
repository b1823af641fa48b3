/*
 * Checks three ways of learning which apps are on a device: registering with a publisher's server
 * and reading its list back, translating app ids to schemes from a downloaded text, and a
 * component whose findings go to the log. The fixture starts a game with a configuration from the
 * content folder and a fixed advertising id. Server replies are set up before the component that
 * asks for them, and answers come in while frames run, so the tests wait for a visible result
 * before they compare.
 */
#include "engine/base/Text.h"
#include "engine/device/AdvertisingId.h"
#include "engine/device/Device.h"
#include "framework/plugins/consent/IConsentService.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/spare/DiscoverApps.h"
#include "pluginmanager/spare/PMIOSApplicationInfo.h"
#include "pluginmanager/spare/WhitelistMechanism.h"
#include "tests/pluginmanager/support/AdvertsTest.h"
#include "tests/support/TestServer.h"

namespace PM {
namespace {

using namespace engine;
using namespace Nembrio::Privacy;

class KnownMachine : public AdvertisingId {
public:
    Answer<AdvertisingIdInfo> Fetch() override { return Answer<AdvertisingIdInfo>::Given(Current()); }
    AdvertisingIdInfo Current() override {
        AdvertisingIdInfo info;
        info.id = "a1b2";
        return info;
    }
};

// What the publisher's server knows about the apps of this device.
class InstalledAppsTest : public AdvertsTest {
protected:
    InstalledAppsTest() {
        Device::Use<AdvertisingId>(machine);
        UseConfig(*ReadText(*folders.FindContent("Core/config/data.json")));
        StartGame();
        Begin();
    }
    static void Decide(ConsentStatus status) {
        Core::GetService<IConsentService>()->SetConsentStatus(ConsentType::Analytics, status);
    }

    KnownMachine machine;
    TestServer server;
};

TEST_F(InstalledAppsTest, TheServerHearsOfThisOneOnceThePlayerAgrees) {
    server.On("/cpdev/register", TestReply(R"({"Ss": true})"));
    server.On("/cpdev/read", TestReply(R"({"Ss": true, "Data": {"As": ["town.fiddlefox"]}})"));
    Handle<PMIOSApplicationInfo> info = Create()->Add<PMIOSApplicationInfo>();
    info->Initialize(nullptr, server.Address(""));
    // Half a second of frames gives a premature request time to go out. Without them the empty
    // list below would prove nothing.
    RunSeconds(0.5);
    EXPECT_TRUE(server.Requests().empty()) << "he has not answered yet";
    Decide(ConsentStatus::Granted);
    // The stored flag shows that the registration went through, so Requests()[0] can be read
    // afterwards.
    WaitUntil([] { return preferences.GetInt("PM_WasInstallationRegistered") == 1; });
    // Path and query are compared as one literal, so a changed order of the parameters fails here
    // too.
    EXPECT_EQ(server.Requests()[0].path + "?" + server.Requests()[0].query,
              "/cpdev/register?D=f2e49af795161e14acf9d9245473a368&A=town.drive"
              "&r=52b4a26295de20886f36b9b654c1fcf3");
    PMIOSApplicationInfo::UpdateRegisteredApps();
    WaitUntil([] { return PMIOSApplicationInfo::RegisteredAppsUpdated(); });
    EXPECT_TRUE(PMIOSApplicationInfo::AppIsInstalled("town.fiddlefox"));
    // The server's list holds only town.fiddlefox. The game's own id, registered above as
    // A=town.drive, counts as installed nonetheless.
    EXPECT_TRUE(PMIOSApplicationInfo::AppIsInstalled("town.drive"));

    Decide(ConsentStatus::Denied);
    // Consent is withdrawn before the count is taken, so both calls below must leave the number of
    // requests as it is.
    std::size_t asked = server.Requests().size();
    info->UpdateInstalledApps();
    info->RegisterAppInstallation();
    RunSeconds(0.5);
    EXPECT_EQ(server.Requests().size(), asked);
}

TEST_F(InstalledAppsTest, AListNamesTheSchemeOfEachApp) {
    // A line counts when it holds one id and one scheme. "x,y,z" has a part too many and gives
    // nothing for x, while the leading comma of ",d.e,de" does no harm. For a.b.c the first line
    // wins, so "later" must not replace "abc".
    server.On("/schemes", TestReply("a.b.c,abc\nno comma\nx,y,z\n,d.e,de\na.b.c,later\n"));
    Configure({{"PM_SCHEME_TRANSLATION", server.Address("/schemes")}});
    Handle<WhitelistMechanism> schemes = Create()->Add<WhitelistMechanism>();
    schemes->Initialize();
    WaitUntil([&] { return schemes->TranslateAppIdToScheme("a.b.c") == "abc"; });
    EXPECT_EQ(schemes->TranslateAppIdToScheme("d.e"), "de");
    EXPECT_EQ(schemes->TranslateAppIdToScheme("x"), "");
}

TEST_F(InstalledAppsTest, WhatAnotherFirmFindsIsLoggedForTesters) {
    Surroundings::isForTesters = true;
    PMLogger::EnableDebug();
    // The collector has to exist before the component is added, as its lines may be written in the
    // first frames.
    LogCollector log;
    Create()->Add<DiscoverApps>();
    RunFrames(3);
    std::vector<LogLine> lines = log.Take();
    EXPECT_TRUE(std::ranges::any_of(
        lines, [](const LogLine& line) { return Contains(line.text, "Received appData: ["); }));
}

} // namespace
} // namespace PM
