/*
 * Tests how the plugin manager comes to life: not before permission is given, once after it, and
 * from then on across a change of scene. No test starts it explicitly; the first question put to
 * it after Surroundings::Permit() sets it going, and frames have to run before it is ready. The
 * passing on of events between providers is tested as well.
 */
#include "engine/base/PassOn.h"
#include "engine/scene/Scene.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Surroundings.h"
#include "tests/pluginmanager/support/PluginManagerTest.h"
#include "tests/pluginmanager/support/TestProvider.h"

namespace PM {
namespace {

using namespace engine;

using StartTest = PluginManagerTest;

// Permit() is not called, so questions get fixed answers and requests for adverts come to nothing;
// even after five frames there is no instance.
TEST_F(StartTest, WithoutPermissionEverythingAnswersItsDefaultAndNothingIsMade) {
    EXPECT_EQ(PluginManager::GetParameter("appId"), "");
    EXPECT_EQ(PluginManager::GetDeviceTypeString(), "");
    EXPECT_FALSE(PluginManager::GameCenterIsSignedIn());
    EXPECT_TRUE(PluginManager::DisplayGameCenterIcon());
    EXPECT_TRUE(PluginManager::DoIHaveNewestVersion());
    EXPECT_EQ(PluginManager::GetGameState(), PM::GameState::MainMenu);
    PluginManager::ShowAdIfPossible();
    PluginManager::ShowVideoForCoin("crate", "garage");
    RunFrames(5);
    EXPECT_FALSE(scenes.FindObject("PluginManagerStuff"));
    EXPECT_FALSE(PluginManager::Instance());
}

TEST_F(StartTest, ItGetsReadyOnceAndOutlivesEveryScene) {
    Surroundings::Permit();
    int ready = 0;
    // Subscribed before the first question, so the event cannot be missed. RefreshConfig() must
    // not raise it again.
    Subscription counting = PluginManager::PluginManagerIsReadyEvent.Add([&] { ++ready; });
    EXPECT_FALSE(PluginManager::IsPluginManagerReady()) << "but the question has started it";
    RunUntil([] { return PluginManager::IsPluginManagerReady(); });
    RunSeconds(1);
    PluginManager::RefreshConfig();
    RunSeconds(1);
    EXPECT_EQ(ready, 1);
    EXPECT_EQ(preferences.GetInt("PM_NUMBER_OF_STARTS"), 1);
    scenes.Unload(scenes.Active());
    scenes.Create("Next");
    RunFrames(2);
    EXPECT_TRUE(scenes.FindObject("PluginManagerStuff"));
    EXPECT_TRUE(PluginManager::IsPluginManagerReady());
}

TEST_F(StartTest, AnEventIsPassedOnAsLongAsItsOwnersLive) {
    Handle<TestProvider> provider = Create()->Add<TestProvider>();
    Handle<TestProvider> listener = Create()->Add<TestProvider>();
    int told = 0;
    Subscription counting = PluginManager::EndOfAdEvent.Add([&] { ++told; });
    // The forwarding lasts no longer than the listener: once that is destroyed, the provider's
    // next end leaves the count at 1.
    PassOn(provider->EndOfAdEvent, listener.Get(), PluginManager::EndOfAdEvent);
    provider->ShowAd("");
    provider->End();
    EXPECT_EQ(told, 1);
    listener->DestroyNow();
    provider->ShowAd("");
    provider->End();
    EXPECT_EQ(told, 1);
}

} // namespace
} // namespace PM
