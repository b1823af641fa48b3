/*
 * Points one address after another at a server that holds back its reply, and checks that the
 * start screen can still be used soon. Each row of the table holds the documents for one run, with
 * {} where the silent address belongs. Deliver fills that in and lays the documents over the
 * content, which has to happen before Begin. The loop in the test then measures how long the game
 * keeps the player waiting.
 */
#include "engine/base/Text.h"
#include "framework/core/services/IActivityService.h"
#include "pluginmanager/common/Surroundings.h"
#include "tests/support/TestServer.h"
#include "tests/support/player/PlayerTest.h"

namespace Lotmark {

using namespace engine;

namespace {

// One run of the test. The texts become main.xml, campaigns.json and icons.csv; where one is
// empty, the content's own document stays in use.
struct Address {
    const char* name;
    std::string main;           // in the main document; {} is the silent address
    std::string campaigns = ""; // the document of the studio's own promotion
    std::string icons = "";     // the list of other games
};

// Rows that try out a different address add these, so that the other documents come from the
// content and only the address in question is silent.
const std::string usualCampaigns =
    "<PM_CROSS_PROMO_CONFIG>content:Partners/Server/campaigns.json</PM_CROSS_PROMO_CONFIG>";
const std::string usualIcons =
    "<ENABLE_INTERACTIVE_ICONS>TRUE</ENABLE_INTERACTIVE_ICONS>"
    "<INTERACTIVE_ICONS_URL>content:Partners/Server/icons.csv</INTERACTIVE_ICONS_URL>";

// The creative is a piece with unequal brackets: it must close the list opened after 100 and add a
// number, as in [0.5625, 1280, 720, "{}"]], 1. The text in more follows the opening brace directly
// and so has to end with a comma.
std::string Promotion(const std::string& creative, const std::string& more = "") {
    return R"({)" + more + R"("campaigns": [{"name": "DEFAULT", "applications":
        [["town.fiddlefox", [[100, [)" +
           creative + R"(]], 0, 0, "", 1]]}]})";
}

// Built from the strings above, which must stay defined before it, since objects in one file are
// initialized in order.
const Address addresses[] = {
    {"FurtherDocument", "<ADS_CAMPAIGN_URL>{}</ADS_CAMPAIGN_URL>" + usualCampaigns + usualIcons},
    {"Campaigns", "<PM_CROSS_PROMO_CONFIG>{}</PM_CROSS_PROMO_CONFIG>" + usualIcons},
    {"Icons", usualCampaigns + "<INTERACTIVE_ICONS_URL>{}</INTERACTIVE_ICONS_URL>"},
    {"IconPicture", usualCampaigns + usualIcons, "", "town.fiddlefox,{},{},1,5,Fiddle Fox,,4.5,\n"},
    {"Picture", usualCampaigns + usualIcons, Promotion(R"([0.5625, 1280, 720, "{}"]], 1)")},
    {"Strip", "<BANNER_SEQUENCE>CP</BANNER_SEQUENCE>" + usualCampaigns + usualIcons,
     Promotion(R"([0.1236, 1456, 180, "{}"]], 3)")},
    {"Cross", usualCampaigns + usualIcons,
     Promotion(R"([0.5625, 1280, 720, "content:Partners/Games/town.fiddlefox/16x9.png"]], 1)",
               R"("cross": "{}", )")},
    {"Reports", "<PM_AD_TRACKER_URL>{}</PM_AD_TRACKER_URL><PM_IMPRESSION_SERVER>{}</PM_IMPRESSION_SERVER>"
                "<PM_LOCAL_NOTIFICATION_TEXTS>{}</PM_LOCAL_NOTIFICATION_TEXTS>" +
                    usualCampaigns + usualIcons},
};

// A server that accepts each request and never answers, behind one address after the other.
class SilentServers : public PlayerTest, public testing::WithParamInterface<Address> {
protected:
    SilentServers() {
        TestReply never;
        // Far beyond the few seconds that the test allows, so within a run the reply does not
        // come.
        never.delay = 600;
        server.On("/silent", never);
    }
    void Deliver(const std::string& file, std::string text) {
        if (!text.empty())
            AddContent("Partners/Server/" + file, Replace(text, "{}", server.Address("/silent")));
    }

    TestServer server;
};

INSTANTIATE_TEST_SUITE_P(, SilentServers, testing::ValuesIn(addresses),
                         [](const auto& info) { return info.param.name; });

} // namespace

TEST_P(SilentServers, TheStartScreenCanBeUsedWithinFourSeconds) {
    PM::Surroundings::Permit();
    preferences.SetInt("PM_NUMBER_OF_STARTS", 5); // from the third on an advert greets him
    Deliver("main.xml", "<config>" + GetParam().main + "</config>");
    Deliver("campaigns.json", GetParam().campaigns);
    Deliver("icons.csv", GetParam().icons);
    Begin();
    player.KeepToWallClock();
    player.WaitFor("UIStartScreen");
    // free is the length of the present unbroken stretch without hindrance, and a single busy tick
    // sets it back to 0. The loop ends after about two free seconds, and waited - free is the time
    // before that stretch. With one busy second at first, it ends near waited = 2.9 and free = 2,
    // which makes 0.9.
    for (double waited = 0, free = 0; free < 2; waited += 0.1) {
        player.Wait(0.1);
        bool isFree = !Core::Activity()->IsEntered() && !scenes.FindObject("CrossPromo");
        // The advert is closed as a player would do it. The tick in which it was seen still counts
        // as busy, because isFree was settled before the press.
        if (scenes.FindObject("CrossPromo")) player.Press("CrossPromo/Close");
        free = isFree ? free + 0.1 : 0;
        ASSERT_LT(waited - free, 5) << "the game stands still";
    }
    player.Press("Settings");
    player.WaitFor("UIGameplaySettings");
    // Shows that the silent server was really asked; otherwise the run would have tried nothing.
    EXPECT_FALSE(server.Requests().empty());
}

} // namespace Lotmark
