/*
 * Plays one time trial three times in a day and checks what opens it, what it pays and how many
 * ghosts there are. The career and its medals are written inside Begin(), before the drive starts,
 * because they decide which triggers are enabled. Each run then goes from the panel over the green
 * light and the win to the result. The clock is set by hand, and moving it a day on brings the
 * attempts back.
 */
#include "game/rewind/ghosts/Ghost.h"
#include "tests/app/offer/OfferTest.h"

namespace Lotmark {
namespace {

using namespace engine;

using TimeTrialTest = OfferTest;

TEST_F(TimeTrialTest, OpensWithGoldAndPaysThreeTimesADayAgainstTheOwnGhost) {
    struct Trial {
        const char *id, *mission;
        int medal; // that he has in the mission
    };
    const Trial trials[] = {{"trial-letters", "letters", 3}, {"trial-ring", "ring-race", 3},
                            {"trial-cones", "cones", 2},     {"trial-hill", "hill-climb", 3},
                            {"trial-fare", "night-fare", 3}, {"trial-tour", "grand-tour", 3}};
    Clock::SetUtcNow(DateTime(2030, 6, 1, 12).ToUtc());
    Begin([&] {
        OpenCareerUpTo("trial-letters");
        Core::Store()->UnlockStoreItem("police");
        for (const Trial& trial : trials) {
            Mission(trial.mission).GetData().status = Nembrio::Missions::MissionStatus::Completed;
            Mission(trial.mission).GetData().starCount = trial.medal;
        }
    });
    PressDrive();
    WaitForLevel();
    // A trial needs three stars in its mission, so "trial-cones" with two has to stay disabled.
    for (const Trial& trial : trials) EXPECT_EQ(Trigger(trial.id).Enabled(), trial.medal == 3) << trial.id;
    // The stars remain at three, so a failed replay must not keep the trial from being offered.
    Mission("ring-race").GetData().status = Nembrio::Missions::MissionStatus::Failed; // a replay

    for (int run = 1; run <= 3; ++run) {
        SCOPED_TRACE(run);
        const std::int64_t before = Gold();
        OpenPanel("trial-ring");
        player.Picture("trial-offer");
        player.Press("Start");
        WaitForGreen();
        EXPECT_EQ(Car()->VehicleID(), "police");
        // From the second run on there is an own earlier run to race against, hence two.
        EXPECT_EQ(Ghost::ghosts.size(), run > 1 ? 2u : 1u); // that of a medal, then the own one too
        player.Hold("Throttle", 3);
        if (run > 1) player.Picture("trial-ghost");
        WinIn(140);
        EXPECT_EQ(Gold() - before, 1400);
        EXPECT_EQ(player.Sees("missions.ghostBeaten"), run < 3);
        EXPECT_EQ(player.Sees("missions.noAttempts"), run == 3);
        player.Picture("trial-result-" + std::to_string(run));
        Continue();
    }
    OpenPanel("trial-ring");
    EXPECT_TRUE(player.Sees("missions.noAttempts"));
    player.Wait(1.5); // what opens at the wheel hears no press at first
    player.Back();
    player.Wait(1);
    Clock::SetUtcNow(DateTime(2030, 6, 2, 12).ToUtc());
    OpenPanel("trial-ring");
    EXPECT_FALSE(player.Sees("missions.noAttempts"));
}

} // namespace
} // namespace Lotmark
