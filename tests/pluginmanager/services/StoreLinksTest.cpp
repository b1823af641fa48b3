/*
 * Follows a click on a promoted game to the page that it opens: a reporting link when an address
 * is set and the settings let the click count, otherwise the plain store page. Addresses are noted
 * by a replacement for Apps instead of being opened. ReportTo() edits the delivered parameters and
 * is called before Begin(), while countries and app lists are configured on the running manager.
 */
#include "engine/base/Text.h"
#include "engine/device/AdvertisingId.h"
#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "framework/plugins/consent/IConsentService.h"
#include "pluginmanager/services/AppsFlyerReporter.h"
#include "tests/pluginmanager/support/AdvertsTest.h"

namespace PM {
namespace {

using namespace engine;
using namespace Nembrio::Privacy;

// Opens nothing, but answers true so that the caller takes the address as opened. A blank after
// each one keeps several apart.
class NotedAddresses : public Apps {
public:
    bool OpenAddress(std::string_view address) override {
        opened += std::string(address) + " ";
        return true;
    }
    bool IsInstalled(std::string_view) override { return false; }
    bool Open(std::string_view) override { return false; }

    std::string opened;
};

class StoreLinksTest : public AdvertsTest {
protected:
    // Hides the base's Begin(), so that the noting Apps is in place once the manager has started.
    void Begin() {
        AdvertsTest::Begin();
        Device::Use<Apps>(apps);
    }

    // Puts the address right behind the opening string tag of its key. The key and the tag must
    // stand in the file exactly as spelled here, since the position is counted from them.
    void ReportTo(const std::string& address) {
        const std::string file = "PluginManager/AndroidParams/androidLocalParameters.xml";
        std::string parameters = *ReadText(*folders.FindContent(file));
        const std::string key = "<key>APPS_FLAYER_URL</key><string>";
        parameters.insert(parameters.find(key) + key.size(), address);
        AddContent(file, parameters);
    }
    // The pages that a click on this game opens.
    std::string Opened(const std::string& game) {
        // The campaign "a b" contains a blank on purpose: the link must carry it as a%20b.
        AppsFlyerReporter::OpenStoreAndReport(game, "icons", "a b", "old");
        RunSeconds(0.2);
        return std::exchange(apps.opened, "");
    }

    const std::string page = "market://details?id=town.mole ";
    NotedAddresses apps;
};

TEST_F(StoreLinksTest, AClickCountsWhereAnAddressTakesIt) {
    ReportTo("https://clicks.example/");
    Begin();
    const std::string link = "https://clicks.example/town.mole?pid=icons&c=a%20b&af_siteid=town.drive"
                             "&idfa=0&idfv=0 ";
    EXPECT_EQ(Opened("town.mole"), page) << "no country is named yet";
    Configure({{"APPS_FLAYER_COUNTRIES", "ALL"}});
    EXPECT_EQ(Opened("town.mole"), link);
    // The list is compared by whole names. "town.moles" begins with "town.mole" but doesn't stand
    // for it, so the click leads to the plain page.
    Configure({{"APPS_FLAYER_USE_APP_LIST", "true"}, {"APPS_FLAYER_APPS", "town.moles;town.fox"}});
    EXPECT_EQ(Opened("town.mole"), page);
    // Without a game there is no page to open at all.
    EXPECT_EQ(Opened(""), "");
}

class ForgetfulMachine : public AdvertisingId {
public:
    Answer<AdvertisingIdInfo> Fetch() override { return Answer<AdvertisingIdInfo>::Given(Current()); }
    AdvertisingIdInfo Current() override {
        // The same text goes into the id or into the error, so a caller that mistook the error for
        // an id would put "someone" into the link.
        AdvertisingIdInfo info;
        (knowsId ? info.id : info.error) = "someone";
        return info;
    }
    bool knowsId = false;
};

TEST_F(StoreLinksTest, WhoHasAgreedIsNamedWhereTheSystemKnowsHim) {
    ForgetfulMachine machine;
    Device::Use<AdvertisingId>(machine);
    ReportTo("https://clicks.example/");
    // Replaces the small configuration of the base class, because this test needs the game's real
    // consent service running.
    UseConfig(*ReadText(*folders.FindContent("Core/config/data.json")));
    StartGame();
    RunSeconds(0.5);
    Begin();
    Configure({{"APPS_FLAYER_COUNTRIES", "ALL"}});
    Core::GetService<IConsentService>()->SetConsentStatus(ConsentType::AdvertisingIdentifier,
                                                          ConsentStatus::Granted);
    // Consent alone isn't enough: while the system gives no id, both fields stay 0.
    EXPECT_TRUE(Opened("town.mole").ends_with("&idfa=0&idfv=0 "));
    machine.knowsId = true;
    EXPECT_TRUE(Contains(Opened("town.mole"), "&idfa=someone&idfv="));
}

TEST_F(StoreLinksTest, WithoutAnAddressTheStorePageOpens) {
    Begin();
    Configure({{"APPS_FLAYER_COUNTRIES", "ALL"}});
    EXPECT_EQ(Opened("town.mole"), page);
}

} // namespace
} // namespace PM
