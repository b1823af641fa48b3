#include "game/rewind/ghosts/Ghost.h"
#include "tests/app/offer/OfferTest.h"

namespace Lotmark {
namespace {

using namespace engine;

using TimeTrialTest = OfferTest;

// As if the player had won it with gold.
void WinWithGold(LotmarkMission& mission) {
    mission.GetData().completionCount = 1;
    mission.GetData().starCount = 3;
    mission.GetData().status = Nembrio::Missions::MissionStatus::Completed;
}

TEST_F(TimeTrialTest, OpensWithGoldAndPaysThreeTimesADayAgainstTheOwnGhost) {
    const std::pair<const char*, const char*> trials[] = {
        {"trial-letters", "letters"}, {"trial-ring", "ring-race"},  {"trial-cones", "cones"},
        {"trial-hill", "hill-climb"}, {"trial-fare", "night-fare"}, {"trial-tour", "grand-tour"}};
    Clock::SetUtcNow(DateTime(2030, 6, 1, 12).ToUtc());
    Begin([&] {
        OpenCareerUpTo("trial-letters");
        Core::Store()->UnlockStoreItem("police");
    });
    PressDrive();
    WaitForLevel();
    for (auto [trial, mission] : trials) EXPECT_FALSE(Trigger(trial).Enabled()) << trial;
    StopCore();
    Begin([&] {
        for (auto [trial, mission] : trials) WinWithGold(Mission(mission));
    });
    PressDrive();
    WaitForLevel();
    for (auto [trial, mission] : trials) EXPECT_TRUE(Trigger(trial).Enabled()) << trial;

    for (int run = 1; run <= 3; ++run) {
        SCOPED_TRACE(run);
        const std::int64_t before = Gold();
        OpenPanel("trial-ring");
        if (run == 1) player.Picture("trial-offer");
        player.Press("Start");
        WaitForGreen();
        EXPECT_EQ(Car()->VehicleID(), "police");
        EXPECT_EQ(Ghost::ghosts.size(), run > 1 ? 1u : 0u);
        player.Hold("Throttle", 3);
        WinIn(140);
        EXPECT_EQ(Gold() - before, 1400);
        EXPECT_TRUE(player.Sees("missions.ghostBeaten"));
        if (run == 2) player.Picture("trial-result");
        Continue();
    }
    OpenPanel("trial-ring");
    EXPECT_TRUE(player.Sees("missions.noAttempts"));
    player.Back();
    Clock::SetUtcNow(DateTime(2030, 6, 2, 12).ToUtc());
    OpenPanel("trial-ring");
    EXPECT_FALSE(player.Sees("missions.noAttempts"));
}

} // namespace
} // namespace Lotmark
