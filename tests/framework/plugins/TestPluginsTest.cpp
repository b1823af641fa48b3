/*
 * Runs the plug-ins behind Core on live services and compares what their events announce with what
 * their getters then say. A test starts the core with values laid over the delivered ones,
 * subscribes note-taking handlers, lets engine time pass so that answers can arrive, and reads the
 * notes. The plug-in objects belong to one run of the core, so they are fetched after Start, and
 * again after a restart.
 */
#include "framework/core/services/IAdvertsService.h"
#include "framework/plugins/adverts/IMoreGames.h"
#include "framework/plugins/firebase/IFirebaseRemoteConfigService.h"
#include "framework/plugins/interfaces/IAds.h"
#include "framework/plugins/interfaces/IGameServices.h"
#include "framework/plugins/interfaces/ISocial.h"
#include "tests/framework/plugins/PluginsTest.h"

namespace Nembrio::Plugins {
namespace {

using TestPluginsTest = PluginsTest;

TEST_F(TestPluginsTest, AsDeliveredNobodySignsInAndNothingOutsideIsOffered) {
    Start();
    IFacebook& facebook = Core::Plugins()->Social().Facebook();
    IGameServices& games = Core::Plugins()->GameServices();
    subscriptions.push_back(facebook.LoginSuccess.Add([this](const auto&) { notes.push_back("social in"); }));
    Note(facebook.LoginFail, "social failed");
    Note(games.LoginSuccess, "games in");
    Note(games.LoginFail, "games failed");
    // The answers come as events, so 0.6 seconds must pass before the notes are taken.
    auto signIn = [&] {
        facebook.Login();
        games.LogIn();
        RunSeconds(0.6);
        return TakeNotes();
    };

    EXPECT_EQ(signIn(), (Notes{"games failed", "social failed"}));
    EXPECT_FALSE(facebook.IsLoggedIn() || games.IsLoggedIn());
    EXPECT_FALSE(Core::Plugins()->Social().Rating().IsAvailable());
    EXPECT_FALSE(Core::Adverts()->MoreGames().IsAvailable());
    EXPECT_FALSE(Core::Plugins()->Ads().InteractiveIcons().IsAvailable());
    EXPECT_FALSE(Core::Plugins()->Config().IsInReview());

    // The new results are laid over the running core without a restart. The references fetched
    // above must follow them, so the login result may not be remembered from the start.
    LayOverPlugins(R"({"social": {"facebook": {"loginResult": "Success"}},
                       "gameServices": {"loginResult": "Success"}})");
    EXPECT_EQ(signIn(), (Notes{"games in", "social in"}));
    EXPECT_TRUE(facebook.IsLoggedIn() && games.IsLoggedIn());
}

TEST_F(TestPluginsTest, TheAutomaticSignInComesByItself) {
    Start(R"({"gameServices": {"autoLoginOnInitialization": true, "loginResult": "Success"}})");
    RunSeconds(0.1);
    EXPECT_TRUE(Core::Plugins()->GameServices().IsLoggedIn());
    StopCore();
}

TEST_F(TestPluginsTest, RemoteParametersAreTextsByAnyName) {
    // The value is a JSON number, yet it must be read back as the text "5".
    Start(R"({"config": {"parameters": {"A": 5}}})");
    IConfig& config = Core::Plugins()->Config();
    EXPECT_EQ(config.GetParameter("A"), "5");
    // The fallback of 100 loses to the delivered value. The name with a slash below has no value,
    // so its fallback of 7 is returned.
    EXPECT_EQ(config.GetParameter("VESTREL_NAME_SAVE_COST", "100"), "10");
    EXPECT_EQ(config.GetParameter("STORE_ITEM_COST_a/b", "7"), "7");
}

TEST_F(TestPluginsTest, AfterRestartsEachThingIsToldOnce) {
    Start();
    for (int restart = 0; restart < 3; ++restart) {
        // Had one of these handlers outlived its core, its note would turn up in the final
        // comparison.
        Note(Core::Plugins()->System().BackFromBackground, "back in an earlier run");
        Restart();
    }
    auto remote = Core::GetService<Firebase::IFirebaseRemoteConfigService>();
    // The first fetch after the start must be over before anyone listens, or it would be noted as
    // a second "fetched".
    RunUntil([&] { return remote->IsRemoteConfigLoaded(); });
    RunSeconds(1);
    Note(Core::Plugins()->System().BackFromBackground, "back");
    subscriptions.push_back(
        remote->RemoteConfigLoadingSucceeded.Add([this](const auto&) { notes.push_back("fetched"); }));

    engine::application.Pause();
    RunFrames();
    engine::application.Resume();
    RunFrames();
    remote->FetchRemoteConfig();
    RunSeconds(1);
    EXPECT_EQ(notes, (Notes{"back", "fetched"}));
    EXPECT_EQ(remote->RemoteConfig().At("CONTINUE_REWARD_DELAY"), "0");
}

TEST_F(TestPluginsTest, APluginsClassThatDoesNotExistIsNamed) {
    Expect("The reflected type No.Such.Plugins was not found");
    Expect("Missing required services: 'Nembrio.Plugins.IPluginsService'");
    Config::ConfigTools::LoadConfig()->GetProperty("servicesFacade/servicesConfig/pluginsServiceType",
                                                   "No.Such.Plugins");
    // Initialization is meant to fail, so the wait is for its end and not for success, which would
    // never come.
    Core::Initialize();
    RunUntil([] { return !Core::IsInitializing(); });
    EXPECT_FALSE(Core::IsInitialized());
}

} // namespace
} // namespace Nembrio::Plugins
