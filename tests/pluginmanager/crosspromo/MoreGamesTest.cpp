/*
 * Checks which entries a page of more games lists, in what order and how many, and how its
 * provider ends when the list is empty. Simulated apps decide what is installed: in1 and in2 are,
 * the rest are not. PMMGAppList is shared static state, so each test clears it after Begin and
 * before relying on its content.
 */
#include "engine/device/Device.h"
#include "pluginmanager/crosspromo/MoreGamesChoice.h"
#include "pluginmanager/crosspromo/StudioMoreGamesProvider.h"
#include "pluginmanager/partners/SimulatedApps.h"
#include "tests/pluginmanager/support/AdvertsTest.h"

namespace PM {
namespace {

using namespace engine;

class MoreGamesTest : public AdvertsTest {
protected:
    MoreGamesTest() {
        Device::Use<Apps>(partners::SimulatedApps::Get());
        for (const char* installed : {"in1", "in2"})
            partners::SimulatedApps::Get().SetInstalled(installed, true);
    }

    static std::string Ids(const std::vector<PMMGAppInfo>& apps) {
        std::string ids;
        for (const PMMGAppInfo& app : apps) ids += app.appId + " ";
        return ids;
    }
};

TEST_F(MoreGamesTest, TheConfigurationDecidesWhatIsListed) {
    Begin();
    PMMGAppList::ClearMGAppList();
    // Added out of order on purpose. Apps not installed come first, each group sorted by its
    // priority, and town.drive is missing from the result because it is the game itself.
    for (auto [id, priority] :
         {std::pair("new3", 3), {"in2", 2}, {"new1", 1}, {"town.drive", 1}, {"in1", 1}, {"new2", 2}})
        PMMGAppList::AddMGApp(id, priority, id, "", 4, "");
    for (auto [id, priority] : {std::pair("third", 3), {"in1", 1}, {"first", 1}, {"second", 2}})
        PMMGAppList::AddMGBanner(id, priority, 4, "");
    EXPECT_EQ(Ids(MoreGamesChoice::Apps()), "new1 new2 new3 in1 in2 ");
    // The settings add up from row to row. "x" is no number and sets no limit, 4 cuts the sorted
    // list after in1, the third row keeps that limit but turns the groups round, and "perhaps"
    // does not count as true, which drops the installed ones.
    for (auto [key, value, listed] : {
             std::tuple("PM_MG_MAX_APPS", "x", "new1 new2 new3 in1 in2 "),
             {"PM_MG_MAX_APPS", "4", "new1 new2 new3 in1 "},
             {"PM_MG_SHOW_NOT_INSTALLED_APPS_FIRST", "false", "in1 in2 new1 new2 "},
             {"PM_MG_SHOW_INSTALLED_APPS", "perhaps", "new1 new2 new3 "},
         }) {
        Configure({{key, value}});
        EXPECT_EQ(Ids(MoreGamesChoice::Apps()), listed) << key;
    }
    EXPECT_EQ(Ids(MoreGamesChoice::Banners()), "first second third ");
    Configure({{"PM_MG_MAX_BANNERS", "2"}});
    // With room for two out of three, the second banner is the one that is passed over.
    EXPECT_EQ(Ids(MoreGamesChoice::Banners()), "first third ");
    // Here a value that is no number lists nothing, whereas for the apps it lifts the limit.
    Configure({{"PM_MG_MAX_BANNERS", "some"}});
    EXPECT_EQ(Ids(MoreGamesChoice::Banners()), "");
}

TEST_F(MoreGamesTest, WithNothingToListTheTouchesComeBackBeforeTheFailureIsTold) {
    Begin();
    PMMGAppList::ClearMGAppList();
    Handle<StudioMoreGamesProvider> provider = Create()->Add<StudioMoreGamesProvider>();
    provider->Initialize(nullptr, {});
    // All three events write into one string, so their order is checked along with their number.
    std::string told;
    provider->TouchesDisableEvent.Add(provider.Get(), [&] { told += "off "; });
    provider->TouchesEnableEvent.Add(provider.Get(), [&] { told += "on "; });
    provider->AdFailEvent.Add(provider.Get(), [&] { told += "failed "; });
    EXPECT_TRUE(provider->ShowMoreGames("default"));
    EXPECT_FALSE(provider->ShowMoreGames("default")) << "it is about to end";
    RunFrames(2);
    EXPECT_EQ(told, "off on failed ");
    EXPECT_FALSE(provider->IsAdShowed());
}

} // namespace
} // namespace PM
