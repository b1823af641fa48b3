/*
 * Plays the whole career to its end, once in empty streets and once among other cars, then loads
 * stored saves and checks that the progress in them still counts. The first run hands KeepTheSave
 * the same path that the load test reads for one of its two parameters, so gold, upgrades and
 * milestones expected there belong to the result of that run.
 */
#include "tests/app/endurance/WholeCareer.h"
#include "game/common/Moment.h"
#include "game/garage/cars/ChangeCarOnGameplay.h"
#include "game/garage/customizing/CarCustomizer.h"
#include "game/progression/milestones/MilestonesHandler.h"

namespace Lotmark {

namespace {

using namespace engine;
using Garage::CarStateManager;

constexpr const char* saveOfTheCareer = "tests/app/endurance/finished-career.save";

using LongCareer = WholeCareerTest;
using LongWaitCareer = WholeCareerTest;

TEST_F(LongCareer, IsPlayedToItsEndInEmptyStreets) {
    PlayItAll();
    ExpectEachSky();
    KeepTheSave(saveOfTheCareer);
}

TEST_F(LongWaitCareer, IsPlayedToItsEndCarefullyAmongTheOthers) {
    hasCompany = true;
    PlayItAll();
    ExpectEachSky();
}

struct SavedCareer {
    const char* file;
    int gold;
    int upgrades;   // of the first car
    int milestones; // claimed
};

class SavedCareerTest : public WholeCareerTest, public testing::WithParamInterface<SavedCareer> {};
INSTANTIATE_TEST_SUITE_P(, SavedCareerTest,
                         testing::Values(SavedCareer{saveOfTheCareer, 19'625, 0, 1},
                                         SavedCareer{"tests/app/endurance/finished-week.save", 121'412, 14,
                                                     12}));

TEST_P(SavedCareerTest, StillLoadsWithAllThatHeHad) {
    // The stored save takes the place of the preferences before DriveOff, so that the game starts
    // from it. Both steps assert, because nothing below means anything without an intact save.
    ASSERT_TRUE(WriteText(folders.data / "preferences", ReadText(GetParam().file).value()));
    ASSERT_EQ(preferences.Open(folders.data / "preferences"), Preferences::Finding::Intact);
    DriveOff();
    player.Wait(2);
    EXPECT_TRUE(Moment::isOpenWorld);
    EXPECT_FALSE(Moment::IsLesson());
    int won = 0;
    for (const auto& [id, car] : Career()) {
        if (!Mission(id).WasCompleted()) continue; // newer than the save
        ++won;
        EXPECT_EQ(Mission(id).GetData().starCount, 3) << id;
        EXPECT_TRUE(car == "trainer" || car == "truck" || CarStateManager::IsVehicleBought(car)) << car;
    }
    // Missions that are not completed are skipped above, so this count keeps the loop from passing
    // with nothing checked. The career may grow without a change here.
    EXPECT_EQ(won, 24);
    EXPECT_EQ(Gold(), GetParam().gold);
    EXPECT_EQ(Milestones::MilestonesHandler::CurrentMilestoneID(), GetParam().milestones);
    EXPECT_EQ(CarStateManager::GetVehicleUpgradeNumber("hatch"), GetParam().upgrades);

    // The colour is read from the car being driven, so that must be the hatch first.
    if (Car()->VehicleID() != "hatch") ChangeCarOnGameplay::SwapFor("hatch");
    player.Wait(1);
    WaitForLevel();
    const auto& look = *Car()->GetBelow<Customization::CarCustomizer>()->customCarSettings;
    EXPECT_EQ(look.BodyColor, look.BodyColors[1]) << "the colour that he chose in his lessons";
}

} // namespace

} // namespace Lotmark
