/*
 * Checks signing in to the platform and what depends on it, such as panels, achievements and cloud
 * saves, together with invitations, posts and graph requests to the social network. Simulated
 * partners note each call and answer later, with an outcome and a delay that the tests choose. A
 * test follows some events, calls the manager and lets Heard() run the time that the answers need.
 * What reached the partner is read with Calls(). Tests that must prepare something before the
 * start use AdvertsTest directly.
 */
#include "engine/device/Preferences.h"
#include "pluginmanager/partners/SimulatedGameServices.h"
#include "pluginmanager/partners/SimulatedPlatform.h"
#include "pluginmanager/partners/SimulatedSocialNetwork.h"
#include "tests/pluginmanager/support/AdvertsTest.h"

namespace PM {
namespace {

using namespace engine;
using partners::SimulatedGameServices;
using partners::SimulatedPlatform;
using partners::SimulatedSocialNetwork;

class SignInTest : public AdvertsTest {
protected:
    // The manager is already running when a test body begins, so whatever the start itself has to
    // find can't be set up in a SignInTest.
    SignInTest() {
        Begin();
        network.outcome = SimulatedSocialNetwork::Outcome::Accepted;
        RunSeconds(0.2);
    }

    void Follow(Event<>& event, const std::string& word) {
        following.push_back(event.Add([this, word] { heard += word + " "; }));
    }
    // What was heard since the last call, after the answers have come.
    std::string Heard() {
        // Time runs before the string is taken, so answers that are due within 0.2 seconds belong
        // to this call.
        RunSeconds(0.2);
        return std::exchange(heard, "");
    }
    // Works for any partner with a list named `calls` and picks by the beginning of the text. The
    // result is a copy and stays valid when the partner's list is cleared.
    template <class Partner>
    static std::vector<std::string> Calls(Partner& partner, const std::string& name) {
        std::vector<std::string> found;
        std::ranges::copy_if(partner.calls, std::back_inserter(found),
                             [&](const std::string& call) { return call.starts_with(name); });
        return found;
    }

    SimulatedSocialNetwork& network = SimulatedSocialNetwork::Get();
    SimulatedPlatform& platform = SimulatedPlatform::Get();
    std::string heard;
    std::vector<Subscription> following;
};

TEST_F(SignInTest, OnlyThePanelThatWasAskedForLastOpensWithTheSignIn) {
    Follow(PluginManager::LoginInGCSuccessfulEvent, "in");
    Follow(PluginManager::LoginInGCFailEvent, "fail");
    Follow(PluginManager::LoggedOutGC, "out");
    platform.outcome = SimulatedPlatform::Outcome::Declined;
    // Each declined sign-in must also drop the leaderboard that was waiting for it. Otherwise the
    // accepted sign-in below would open it beside the achievements.
    for (int i = 0; i < 3; ++i) {
        PluginManager::ShowLeaderboards(LeaderboardTimeScope::All);
        EXPECT_EQ(Heard(), "fail ");
    }
    platform.outcome = SimulatedPlatform::Outcome::Accepted;
    PluginManager::ShowAchievements();
    EXPECT_EQ(Heard(), "in ");
    EXPECT_EQ(Calls(platform, "Show"), std::vector<std::string>{"ShowAchievements"});
    EXPECT_EQ(preferences.GetInt("GPGS_ENABLED"), 1);

    // The platform tells nobody about this sign-out. After the return to the game it goes unheard
    // for the first 0.2 seconds and is reported within the next 1.2, when the stored flag also
    // falls to 0.
    platform.SignOut(); // in the panel
    application.Resume();
    EXPECT_EQ(Heard(), "");
    RunSeconds(1);
    EXPECT_EQ(Heard(), "out ");
    EXPECT_EQ(preferences.GetInt("GPGS_ENABLED"), 0);
}

TEST_F(SignInTest, ALateAnswerCountsAndOnce) {
    Follow(PluginManager::LoginInGCSuccessfulEvent, "in");
    Follow(PluginManager::LoginInGCFailEvent, "fail");
    // Starts from 0, so that the 1 at the end shows that the late login was stored.
    preferences.SetInt("GPGS_ENABLED", 0);
    platform.outcome = SimulatedPlatform::Outcome::Accepted;
    // Longer than the manager waits: the failure is heard by 21.2 seconds, while the first answer
    // is due at 25.
    platform.answerSeconds = 25;
    PluginManager::GameCenterLogIn();
    RunSeconds(21);
    EXPECT_EQ(Heard(), "fail ");
    PluginManager::GameCenterLogIn();
    // The second login starts at 21.2 seconds, so an answer of its own would be due at 46.2. This
    // wait ends at 51.2 and covers both times, yet one "in" is heard.
    RunSeconds(30);
    EXPECT_EQ(Heard(), "in ");
    EXPECT_EQ(preferences.GetInt("GPGS_ENABLED"), 1);
}

// The flag has to be in place before Begin(), as it is the start that would otherwise sign in.
TEST_F(AdvertsTest, WhoHasSignedOutIsNotAskedAtTheNextStart) {
    preferences.SetInt("GPGS_ENABLED", 0);
    Begin();
    RunSeconds(2);
    EXPECT_EQ(SimulatedPlatform::Get().calls, std::vector<std::string>());
    EXPECT_FALSE(OutsideScreen::IsAnyOpen());
}

TEST_F(AdvertsTest, TheLinkThatLedToTheStoreIsToldOnce) {
    SimulatedSocialNetwork& network = SimulatedSocialNetwork::Get();
    network.deferredLink = "drive://garage";
    Begin();
    RunSeconds(0.5);
    EXPECT_EQ(PluginManager::FacebookDeepLinkingMessage(), "drive://garage");
    // The start has already fetched the link, so asking the network again gives an empty text.
    Answer<std::string> again = network.DeferredLink();
    RunSeconds(0.2);
    EXPECT_EQ(again.Value(), "");
}

TEST_F(SignInTest, OnlyWhatIsCompleteUnlocksAnAchievement) {
    // The value 100 is reported as progress, while 99.9 is cut to 99 steps and not rounded up,
    // which would complete the achievement too early. The name is translated to the platform's id,
    // and a name without one causes no call.
    for (float percent : {100.f, 99.9f}) PluginManager::ReportAchievement("Milestone2", percent);
    PluginManager::ReportAchievement("Unknown", 100);
    EXPECT_EQ(Calls(platform, "ReportProgress"),
              std::vector<std::string>{"ReportProgress milestone.2 100.0"});
    EXPECT_EQ(Calls(platform, "AddSteps"), std::vector<std::string>{"AddSteps milestone.2 99"});
}

TEST_F(SignInTest, TwoSavesAtOnceKeepTheirOwnData) {
    platform.outcome = SimulatedPlatform::Outcome::Accepted;
    PluginManager::GameCenterLogIn();
    RunSeconds(0.2);
    Follow(PluginManager::SaveCloudSuccessEvent, "saved");
    // The second save begins before the first is answered. The first has a cover and the second
    // has none, so mixed-up data would show in the contents as well as in the cover.
    PluginManager::SaveGame("first", {1}, {9});
    PluginManager::SaveGame("second", {2});
    EXPECT_EQ(Heard(), "saved saved ");
    auto& cloud = SimulatedGameServices::Get();
    std::vector<partners::SavedGame> games = cloud.List().Value().games;
    EXPECT_EQ(games.size(), 2u);
    for (const partners::SavedGame& game : games) {
        bool isFirst = game.name == "first";
        EXPECT_EQ(cloud.Read(game).Value().data, Bytes{std::uint8_t(isFirst ? 1 : 2)});
        EXPECT_EQ(cloud.Cover(game).has_value(), isFirst);
    }
    Bytes loaded;
    // This event carries the loaded bytes, so Follow() can't take it. The handler writes to a
    // local variable, so the event must not be raised after the test body has ended.
    following.push_back(PluginManager::LoadCloudSuccessEvent.Add([&](const Bytes& data) { loaded = data; }));
    PluginManager::LoadGameData("first");
    // Called for the time it runs; the words are not needed.
    Heard();
    EXPECT_EQ(loaded, Bytes{1});
}

TEST_F(SignInTest, AnInvitationThatIsCancelledStopsAndTheNextActionGoesOut) {
    Follow(PluginManager::FacebookInviteFailEvent, "no-invitation");
    Follow(PluginManager::FacebookInviteCompletedEvent, "invited");
    Follow(PluginManager::FacebookShareFailEvent, "no-post");
    Follow(PluginManager::FacebookShareCompletedEvent, "posted");
    // Each friend is one "#", so counting them gives the size of every request. The list is
    // cleared so that the next call counts only new requests, which is why the check of the title
    // stands before it.
    auto sizes = [&] {
        std::string all;
        for (const std::string& call : Calls(network, "Request"))
            all += std::to_string(std::ranges::count(call, '#')) + " ";
        network.calls.clear();
        return all;
    };
    const std::string title(60, 't');
    PluginManager::FacebookInvite(title, "Come ", "along", Texts(130, "#"));
    // An invitation is still under way, so this post is turned down and "no-post" is heard before
    // "invited".
    PluginManager::FacebookShare("too", "early", "", "");
    EXPECT_EQ(Heard(), "no-post invited ");
    EXPECT_TRUE(Calls(network, "Request")[0].starts_with("Request " + std::string(50, 't') + " Come along"));
    // The 130 friends go out in groups of at most 50, hence 50, 50 and 30. The title of 60 letters
    // was cut to 50.
    EXPECT_EQ(sizes(), "50 50 30 ");

    PluginManager::FacebookInvite("title", "Come ", "along", Texts(130, "#"));
    // One frame lets the first group go out and be accepted. The second is then declined, and the
    // last 30 friends are never asked.
    RunFrames(1);
    network.outcome = SimulatedSocialNetwork::Outcome::Declined;
    EXPECT_EQ(Heard(), "no-invitation ");
    EXPECT_EQ(sizes(), "50 50 ");
    network.outcome = SimulatedSocialNetwork::Outcome::Accepted;
    // Goes through only if the cancelled invitation no longer counts as running.
    PluginManager::FacebookShare("now", "it", "", "goes");
    EXPECT_EQ(Heard(), "posted ");
}

TEST_F(SignInTest, AFailingHandlerKeepsNoOtherRequestWaiting) {
    network.graph = {{"a", R"({"id": "1"})"}, {"b", R"({"error": {}})"}, {"c", "no JSON"}};
    Expect("the first one fails");
    std::string answers;
    // Throws while three more requests wait behind it. They must still be answered, and in the
    // order in which they were made.
    PluginManager::FacebookGraphRequest(
        "a", [](const std::string&, const Value&) { throw std::runtime_error("the first one fails"); });
    for (const char* path : {"b", "c", "a"})
        PluginManager::FacebookGraphRequest(path, [&](const std::string& error, const Value& result) {
            // A failure gives the whole reply as the error and no result, which adds the text and
            // "|". A success has an empty error and adds just the id, here 1.
            answers += error + (result.IsNone() ? "|" : result.Get<ValueMap>().At("id").ToText());
        });
    Heard();
    EXPECT_EQ(answers, R"({"error": {}}|no JSON|1)");
}

} // namespace
} // namespace PM
