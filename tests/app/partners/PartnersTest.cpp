/*
 * Starts the game four times in one process and checks that the plug-in manager comes up only for
 * the first. The ready event is subscribed before that start, and the questions about the first
 * session are asked before the core is restarted.
 */
#include "engine/scene/Scene.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Surroundings.h"
#include "tests/support/CoreTest.h"

namespace PM {
namespace {

using namespace engine;

using PartnersTest = Nembrio::CoreTest;

TEST_F(PartnersTest, TheGameStartsThemOnceForAllProfiles) {
    Surroundings::Permit();
    int ready = 0;
    Subscription counting = PluginManager::PluginManagerIsReadyEvent.Add([&] { ++ready; });
    StartGame();
    RunSeconds(1);
    EXPECT_TRUE(PluginManager::IsPluginManagerReady());
    EXPECT_TRUE(PluginManager::IsFirstSession());
    EXPECT_FALSE(PluginManager::IsInReview());
    EXPECT_EQ(PluginManager::GetParameter("VESTREL_NAME_SAVE_COST"), "10");
    for (int i = 0; i < 3; ++i) { // as each change of profile does
        StopCore();
        StartGame();
        RunSeconds(1);
    }
    // Four starts leave one manager, one counted start and one ready event, so the manager has to
    // outlive the core.
    EXPECT_EQ(scenes.FindAll<PluginManager>(true).size(), 1u);
    EXPECT_EQ(preferences.GetInt("PM_NUMBER_OF_STARTS"), 1);
    EXPECT_EQ(ready, 1);
}

} // namespace
} // namespace PM
