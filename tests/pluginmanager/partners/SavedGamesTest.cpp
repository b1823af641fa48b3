/*
 * Checks the simulated cloud for saved games and the sign-in it depends on. A save is opened by
 * name, committed with new bytes, and then read, listed or deleted through the record that the
 * commit returned. What is visible depends on the player the platform currently names. Platform
 * and services are shared objects, so the fixture sets the outcome of a sign-in anew for each
 * test.
 */
#include "engine/base/Files.h"
#include "engine/device/Device.h"
#include "engine/device/Preferences.h"
#include "pluginmanager/partners/SimulatedGameServices.h"
#include "pluginmanager/partners/SimulatedPlatform.h"

#include "tests/support/EngineTest.h"

namespace partners {

using namespace engine;

namespace {

class SavedGames : public EngineTest {
protected:
    SavedGames() {
        preferences.Open(folders.data / "preferences");
        platform.outcome = SimulatedPlatform::Outcome::Accepted;
        services.Activate({});
    }

    SavedGameAnswer Save(const std::string& name, Bytes data) {
        // The record is taken from the answer without a look at the status, so a player has to be
        // signed in before Save is called.
        SavedGame game = *services.Open(name).Value().game;
        return services.Commit(game, {"told", {}}, std::move(data)).Value();
    }

    SimulatedPlatform& platform = SimulatedPlatform::Get();
    SimulatedGameServices& services = SimulatedGameServices::Get();
};

} // namespace

TEST_F(SavedGames, ASavedGameIsThereForItsPlayerOnly) {
    EXPECT_EQ(services.Open("a").Value().status, SavedGameStatus::AuthenticationError);
    Answer<bool> signedIn = Device::Get<SocialPlatform>().SignIn();
    // The sign-in needs frames to be answered, while the answers of the saved games below are read
    // at once.
    RunFrames(2);
    EXPECT_TRUE(signedIn.Value());

    EXPECT_EQ(services.Open("../a").Value().status, SavedGameStatus::Success);
    EXPECT_TRUE(services.List().Value().games.empty()) << "it was opened and never committed";
    // Two commits under one name leave a single entry that holds the later bytes and time. The
    // time has to grow even though no frame passes between them.
    SavedGame first = *Save("../a", {1, 2}).game;
    SavedGame second = *Save("../a", {3}).game;
    EXPECT_GT(second.lastModified, first.lastModified) << "in the same frame";
    std::vector<SavedGame> listed = services.List().Value().games;
    ASSERT_EQ(listed.size(), 1u);
    EXPECT_EQ(listed[0].name, "../a");
    EXPECT_EQ(listed[0].lastModified, second.lastModified);
    EXPECT_EQ(services.Read(listed[0]).Value().data, Bytes{3});
    EXPECT_EQ(List(folders.data), std::vector<std::string>{"cloud"}) << "no name leads out of the cloud";

    platform.playerId = "somebody else";
    EXPECT_TRUE(services.List().Value().games.empty());
    platform.playerId = "";
    // A failure set under the name of a call makes that call answer with it. The commit then
    // returns no record, and the bytes stored before, {3}, stay as they were.
    services.failures["Commit"] = SavedGameStatus::TimeoutError;
    EXPECT_FALSE(Save("../a", {4}).game);
    EXPECT_EQ(services.Read(second).Value().data, Bytes{3});
    services.Delete(second);
    EXPECT_TRUE(services.List().Value().games.empty());
}

TEST_F(SavedGames, WhoHasSignedInOnceIsNotAskedAgainUntilHeSignsOut) {
    // True only if the answer says so and the platform agrees. The outcome must be set before
    // SignIn is called.
    auto signIn = [&](SimulatedPlatform::Outcome outcome) {
        platform.outcome = outcome;
        Answer<bool> signedIn = platform.SignIn();
        RunFrames(2);
        return signedIn.Value() && platform.IsSignedIn();
    };
    using enum SimulatedPlatform::Outcome;
    EXPECT_FALSE(signIn(Declined));
    EXPECT_TRUE(signIn(Accepted));
    EXPECT_TRUE(signIn(Declined)) << "he is signed in already";
    platform.SignOut();
    EXPECT_FALSE(signIn(Declined));
}

} // namespace partners
