/*
 * Checks what the plugin manager does when the player leaves the game and comes back: whether an
 * advert greets him, when his first session ends and which reminders wait for him. The fixture
 * begins the manager in its constructor, so the tests set their parameters with Configure() and
 * then move time on with Minimise() and RunSeconds().
 */
#include "engine/device/Device.h"
#include "engine/device/Reminders.h"
#include "pluginmanager/common/AndroidUtilitiesManager.h"
#include "tests/pluginmanager/support/AdvertsTest.h"

namespace PM {
namespace {

using namespace engine;

class SessionsTest : public AdvertsTest {
protected:
    SessionsTest() { Begin(); }
};

TEST_F(SessionsTest, AnAdvertGreetsWhoComesBackToTheMenu) {
    Handle<TestProvider> partner = AddPartner("ONE");
    Configure({{"PM_BACKGROUND_AD_DELAY", "5"}, {"AD_SEQUENCE", "ONE"}});
    // The advert comes about one second after the return: nothing at 0.9 seconds, something by
    // 1.1. Against a delay of 5, 8 seconds away are enough and 4 are not.
    auto shownAfter = [&](double seconds) {
        Minimise(seconds);
        RunSeconds(0.9);
        EXPECT_EQ(Told(), "");
        RunSeconds(0.2);
        partner->End();
        return Told();
    };
    EXPECT_EQ(shownAfter(8), "will end");
    EXPECT_EQ(shownAfter(4), "") << "too short";
    PluginManager::SetGameState(PM::GameState::Gameplay);
    EXPECT_EQ(shownAfter(8), "") << "he drives";
    PluginManager::SetGameState(PM::GameState::MainMenu);
    // The event excuses one return; the next 8 seconds away bring an advert again.
    AndroidUtilitiesManager::Instance()->FalseBackFromBackgroundEvent.Raise();
    EXPECT_EQ(shownAfter(8), "") << "the game itself has sent him away";
    EXPECT_EQ(shownAfter(8), "will end");

    Minimise(8);
    PluginManager::ShowAdIfPossible();
    RunSeconds(2);
    EXPECT_EQ(Told(), "will") << "another one is there, and its request is not ended";
}

TEST_F(SessionsTest, TheFirstSessionEndsAfterFifteenSecondsOfPlay) {
    Configure({{"PM_NO_ADS_IN_FIRST_RUN", "TRUE"}});
    RunSeconds(8);
    // The 20 seconds away do not count as play: 8 are too few, 8 + 8 = 16 are enough.
    Minimise(20);
    EXPECT_TRUE(PluginManager::IsFirstSession());
    RunSeconds(8);
    Minimise(1);
    EXPECT_FALSE(PluginManager::IsFirstSession());
}

TEST_F(SessionsTest, EachReminderWaitsOnceHoweverOftenTheGameIsLeft) {
    Reminders& reminders = Device::Get<Reminders>();
    Reminder ofTheGame;
    ofTheGame.channel = "channel_news";
    ofTheGame.time = Clock::LocalNow() + TimeSpan::FromHours(1);
    reminders.Schedule(ofTheGame);
    Configure({{"PM_LOCAL_NOTIFICATIONS_COUNT", "1000000"},
               {"PM_LOCAL_NOTIFICATION_BODY_1", "Come back"},
               {"PM_LOCAL_NOTIFICATION_FIREDATE_1", "2"}});
    for (int i = 0; i < 5; ++i) Minimise(1);
    EXPECT_EQ(reminders.Waiting().size(), 1u) << "here he is";
    PluginManager::ScheduleNotificationForDailyBonus("Bonus", Clock::LocalNow() + TimeSpan::FromHours(3),
                                                     PMCalendarUnit::Day);
    application.Pause();
    RunSeconds(1);
    std::vector<Reminder> waiting = reminders.Waiting();
    // 1 of the game, 1 with a body despite the count of a million, and 10 for the daily bonus, a
    // day apart, make 12, soonest first.
    ASSERT_EQ(waiting.size(), 12u);
    EXPECT_EQ(waiting[1].text, "Come back");
    EXPECT_NEAR((waiting[1].time - Clock::LocalNow()).TotalHours(), 2, 0.01);
    EXPECT_NEAR((waiting[11].time - waiting[2].time).TotalDays(), 9, 0.01);
}

} // namespace
} // namespace PM
