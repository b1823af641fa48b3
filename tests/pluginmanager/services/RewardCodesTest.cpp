/*
 * Redeems reward codes and stores player profiles against a local server whose replies are set by
 * each test. The fixture turns the events of both services into words of one string, and Outcome()
 * waits for the first of them and hands the string over. Requests that reached the server and
 * dialogs that were asked are then compared with the expected ones. Every test calls Begin()
 * first, because UseServer() changes the settings through the platform instance.
 */
#include "engine/base/Text.h"
#include "engine/device/Dialogs.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/services/PMRewardForCode.h"
#include "tests/pluginmanager/support/AdvertsTest.h"
#include "tests/support/TestServer.h"

namespace PM {
namespace {

using namespace engine;

class RewardCodesTest : public AdvertsTest {
protected:
    RewardCodesTest() {
        Follow(PluginManager::FailToGetRewardEvent, "fail ");
        Follow(PMRewardForCode::SendProfileSuccessEvent, "sent ");
        Follow(PMRewardForCode::FailToSendProfileEvent, "unsent ");
        Follow(PMRewardForCode::GetProfileSuccessEvent, "profile ");
        Follow(PMRewardForCode::FailToGetProfileEvent, "no profile ");
    }

    void UseServer() {
        Configure({{"PM_REWARD_URL", server.Address("")},
                   {"PM_REWARD_PRIVKEY", "0123456789abcdefgh"},
                   {"PM_SEND_PRO_URL", server.Address("/write")},
                   {"PM_GET_PRO_URL", server.Address("/read")}});
    }
    // Waits for a first event, then gives three more frames so that further events of the same
    // reply are still counted. Emptying the string on return lets the next call see only what is
    // new.
    std::string Outcome() {
        RunUntil([&] { return !events.empty(); });
        RunFrames(3);
        return std::exchange(events, "");
    }

    TestServer server;
    ScriptedDialogs& dialogs = ScriptedDialogs::Get();
    std::string events;

private:
    // The word is copied into the handler, as the parameter itself is gone when the event is
    // raised.
    void Follow(Event<const std::string&>& event, const std::string& word) {
        subscriptions.push_back(
            event.Add([=, this](const std::string& text) { events += word + text + ";"; }));
    }
    // Declared after `events`, so these are destroyed before the string that their handlers write
    // to.
    std::vector<Subscription> subscriptions;
    // Carries a name and an amount, which Follow() can't take. A reward of 50 Gold becomes "Gold
    // 50;".
    Subscription rewards = PluginManager::GetRewardSuccessEvent.Add(
        [this](const std::string& what, int amount) { events += what + " " + std::to_string(amount) + ";"; });
};

// An empty code makes the manager ask the player. The second call finds the first prompt still
// open and adds none, so two calls lead to one dialog and one request.
TEST_F(RewardCodesTest, ACodeIsAskedForOnceAndItsRequestIsSignedForTheHour) {
    Begin();
    UseServer();
    // An amount may come as text or as a number: "50" and 2 are both given out, while "many" is
    // passed over without a failure event.
    server.On("/redeem_codes/controller/redeem_code",
              TestReply(R"({"success":true,"data":[{"variable_name":"Gold","count":"50"},)"
                        R"({"variable_name":"Car","count":"many"},{"variable_name":"Gems","count":2}]})"));
    // Fixed, since the request carries the time down to the hour: 8:30 on 5 January gives
    // t=2026-1-5-8, without leading zeros or minutes.
    Clock::SetUtcNow(DateTime(2026, 1, 5, 8, 30).ToUtc());
    // Answers are used in order: the first goes to the prompt for the code, the second to the
    // unrelated prompt for a name.
    dialogs.texts = {"A&B 7", "not a code"};
    // Everything is logged from here on, so that the check at the end sees the most that can be
    // written.
    PMLogger::EnableDebug();
    PMLogger::SetLogsToShow(ShowLogs::All);
    LogCollector log;
    PluginManager::GetRewardForCode("");
    PluginManager::GetRewardForCode("");
    PluginManager::ShowPrompt("Name", "Your name", "", false);
    EXPECT_EQ(Outcome(), "Gold 50;Gems 2;");
    // Gives a request made by mistake from the second answer the time to reach the server before
    // the count.
    RunSeconds(1);
    std::vector<TestRequest> requests = server.Requests();
    ASSERT_EQ(requests.size(), 1u) << "only the answer to its own prompt is a code";
    // The code is escaped for the query: "&" becomes %26 and the blank becomes %20.
    EXPECT_EQ(requests[0].query, "code=A%26B%207&t=2026-1-5-8&r=4cb65c860c8ca26721d55cfabb5ceb12&user=");
    EXPECT_EQ(dialogs.asked, (Texts{"Redeem Code\nEnter the code to get your reward", "Name\nYour name"}));
    // Neither the code nor the beginning of the request's r value may appear in a log line.
    for (const LogLine& line : log.Take())
        EXPECT_FALSE(Contains(line.text, "A&B") || Contains(line.text, "4cb65c")) << line.text;
}

TEST_F(RewardCodesTest, AFailureIsToldAndShown) {
    const std::string popup = "REDEEM ERROR\nSERVICE UNAVAILABLE, PLEASE TRY AGAIN LATER";
    Begin();
    PluginManager::GetRewardForCode("", "code"); // no server as delivered
    EXPECT_EQ(Outcome(), "fail SERVICE_NOT_WORK;");
    EXPECT_EQ(dialogs.asked, Texts{popup});
    UseServer();
    // The first entry fixes the element type that the braces after it convert to. A refusal passes
    // on the server's own error text, while a reply of the wrong form ends in SERVICE_NOT_WORK. In
    // the last case the Gold is given before the empty entry is reached, so a reward and a failure
    // come from one reply.
    for (auto [reply, outcome] : {std::pair(R"({"success":false,"error":"used"})", "fail used;"),
                                  {"<html>", "fail SERVICE_NOT_WORK;"},
                                  {"[]", "fail SERVICE_NOT_WORK;"},
                                  {R"({"success":"yes"})", "fail SERVICE_NOT_WORK;"},
                                  {R"({"success":true,"data":[{"variable_name":"Gold","count":1},{}]})",
                                   "Gold 1;fail SERVICE_NOT_WORK;"}}) {
        server.On("/redeem_codes/controller/redeem_code", TestReply(reply));
        PluginManager::GetRewardForCode("", "code");
        EXPECT_EQ(Outcome(), outcome) << reply;
    }
    // The loop has left its popups in the list, so it is emptied before the silent case.
    dialogs.asked.clear();
    // Turning the popup off leaves the event as it was: the failure is still told, but no dialog
    // is asked.
    Configure({{"PM_REWARD_URL", server.Address("/nothing")}, {"PM_REWARD_SHOW_FAIL", "FALSE"}});
    PluginManager::GetRewardForCode("", "code");
    EXPECT_EQ(Outcome(), "fail SERVICE_NOT_WORK;");
    EXPECT_TRUE(dialogs.asked.empty());
}

TEST_F(RewardCodesTest, ProfilesAreKeptOnAServer) {
    Begin();
    // No address is set yet, so both calls fail and send nothing to the server.
    PMRewardForCode::SendProfile("a=1&b");
    PMRewardForCode::GetProfile("x");
    EXPECT_EQ(Outcome(), "unsent UNDEFINED ERROR;no profile UNDEFINED ERROR;");
    UseServer();
    // Both pages get the same reply, and each call looks for its own field: a datapoint satisfies
    // the sending, contents satisfy the reading. An error text from the server is passed on, and a
    // reply that is no JSON gives WWW ERROR.
    for (auto [reply, sent, got] :
         {std::tuple(R"({"datapoint":17})", "sent 17;", "no profile UNDEFINED ERROR;"),
          {R"({"Success":true,"contents":"a=1&b"})", "unsent UNDEFINED ERROR;", "profile a=1&b;"},
          {R"({"Success":false,"Error":"full"})", "unsent full;", "no profile full;"},
          {"full", "unsent WWW ERROR;", "no profile WWW ERROR;"}}) {
        for (const char* page : {"/write", "/read"}) server.On(page, TestReply(reply));
        PMRewardForCode::SendProfile("a=1&b");
        EXPECT_EQ(Outcome(), sent) << reply;
        PMRewardForCode::GetProfile("17");
        EXPECT_EQ(Outcome(), got) << reply;
    }
    // The two calls made before UseServer() are not among these, so index 0 is the first profile
    // sent in the loop and index 1 the first one asked for.
    std::vector<TestRequest> requests = server.Requests();
    EXPECT_EQ(requests[0].body, "contents=a%3D1%26b");
    EXPECT_EQ(requests[1].body, "datapoint=17");
}

} // namespace
} // namespace PM
