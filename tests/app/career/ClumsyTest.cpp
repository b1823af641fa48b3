/*
 * Plays a driver who does things badly or in an odd order, and checks what the game then lets him
 * do and tells him. Most tests bring about a loss or a lost medal by setting the clock or moving
 * the car, then read the text on the result. Pictures of some screens are taken on the way.
 * LoseByTimeAndRead ends each loss with a retry, so a test can go straight on with its next
 * mistake.
 */
#include "game/common/catalogues/VehicleInfo.h"
#include "game/garage/rental/RentCarTimer.h"
#include "game/garage/scene/GarageModule.h"
#include "game/missions/finish/DriverHints.h"
#include "game/missions/scoring/DrivingRules.h"
#include "game/missions/ui/MissionFacts.h"
#include "game/rewind/ghosts/Ghost.h"
#include "game/rewind/recorders/BaseGameRecorder.h"
#include "tests/app/career/CareerTest.h"
#include "tests/support/player/Sight.h"

namespace Lotmark {

namespace {

using namespace engine;

class ClumsyTest : public CareerTest {
protected:
    void Look(std::string_view name) { player.Picture(Format("clumsy/{0}", name)); }
    // Reads the choice that the garage has stored, not the car that stands in the scene.
    static std::string DrivenCar() { return Garage::GarageModule::Config()->LastSelectedVehicle(); }
    void RentTheTruck() {
        player.Press("Car");
        player.WaitFor("UICarChangeWindow");
        player.Press("Rent");
        player.WaitFor("UIPopupWindow");
        // Confirms the rent in the popup. A second rent while time is left goes to the panel
        // without one, so this helper fits the first rent only.
        player.Press("Button1");
        player.WaitFor("UIMissionPanel");
        player.Wait(0.5);
    }
    void LoseByTimeAndRead(std::string_view text) {
        // Leaves half a second, so the run ends by its own clock: a limit of 90 is set to 89.5. A
        // mission with a time limit must be loaded.
        SetClock(MissionFacts::TimeLimit(*LevelsConfigHelper::LoadedMission())->timeLimit - 0.5f);
        WaitForResult();
        EXPECT_TRUE(player.Sees(text)) << text;
        player.Wait(3.5); // until there is more than "Retry"
        player.Press("Retry");
        WaitForGreen();
    }
};

TEST_F(ClumsyTest, WhoRentsTheTruckAtTheMarkMayStart) {
    Begin([] {
        OpenCareerUpTo("dock");
        Core::Store()->AddCurrency("Gold", 5000);
    });
    PressDrive();
    WaitForLevel();
    const std::string own = DrivenCar();
    OpenPanel("dock");
    RentTheTruck();
    Look("truck");
    EXPECT_EQ(DrivenCar(), "truck");
    player.Back();
    player.Wait(1);
    // Leaving the panel without a start gives him his own car back and stops the rented time,
    // which the second visit then uses.
    EXPECT_EQ(DrivenCar(), own);
    EXPECT_TRUE(Gameplay::RentCarTimer::Instance().IsPaused());

    OpenPanel("dock");
    player.Press("Car");
    player.WaitFor("UICarChangeWindow");
    player.Press("Rent");
    player.WaitFor("UIMissionPanel");
    player.Press("Start");
    WaitForGreen();
    EXPECT_EQ(GameplayState::Instance()->VehicleInfo()->id, "truck");
}

TEST_F(ClumsyTest, WhoStillHoldsThePedalFindsRetrySelected) {
    ArriveAt({"tail", "police"});
    StartMission("tail");
    player.Set("MoveUp", true); // the same key
    WaitForResult();
    player.Wait(4); // until there is more to select
    ASSERT_TRUE(Sight::Selected());
    // The held key must not move the selection off Retry when the other buttons appear. The tap to
    // the right afterwards shows that the selection still obeys.
    EXPECT_EQ(Sight::Selected()->Object().Name(), "Retry");
    player.Set("MoveUp", false);
    player.Tap("MoveRight");
    EXPECT_EQ(Sight::Selected()->Object().Name(), "Leave");
}

TEST_F(ClumsyTest, WhoLosesByTimeReadsWhatTookIt) {
    ArriveAt({"kerbside", "hatch"});
    EmptyTheStreets("kerbside");
    StartMission("kerbside");
    player.Set("Throttle", true); // until a tree holds him
    player.Wait(25);
    LoseByTimeAndRead("lostTime.stuck");
    // Released only after the green of the retry, so the next run begins with the pedal down and
    // he stands from here on.
    player.Set("Throttle", false);

    player.Wait(17);
    LoseByTimeAndRead("lostTime.standing");

    const Transform& gate = scenes.Find<WaypointController>()->GetElement(0)->Transform();
    // Five aside and five short of the first gate, in the gate's own axes, so driving straight on
    // misses it.
    Car()->PlaceAt(gate.ToWorld({-5, 0.01f, -5}), gate.Rotation()); // he passes beside it
    player.Hold("Throttle", 4);
    LoseByTimeAndRead("missedGate.rewind");

    player.Hold("Throttle", 1); // what he rewinds has taken no time
    player.Wait(32);
    GameplayCommands::StartTimeRewind();
    player.WaitFor("UITimeRewindHud");
    // Rewinds to the very start, which takes back the 32 seconds of standing. The text must then
    // blame his pace, though 17 seconds were enough for "standing" above.
    BaseGameRecorder::Instance()->SetTime(BaseGameRecorder::Instance()->RecordingStartTime());
    player.Step(5);
    GameplayCommands::StopTimeRewindRegular();
    player.Hold("Throttle", 1);
    LoseByTimeAndRead("lostTime.pace");
}

TEST_F(ClumsyTest, WhoLosesGoldByTimeAndByFaultsReadsBoth) {
    ArriveAt({"long-way", "hatch"});
    EmptyTheStreets("long-way");
    for (bool isLateFirst : {false, true}) {
        StartMission("long-way");
        const float limit = MissionFacts::Challenges(Mission("long-way"))
                                .back()
                                ->objectivesComponent->GetFirstObjective<LotmarkTargetTimeObjective>()
                                ->timeLimit;
        SetClock(20); // a fault counts once in some seconds
        // Gives both orders: false runs the faults first and then the time, true the time first.
        // Neither loss may hide the other on the result.
        for (bool isTime : {isLateFirst, !isLateFirst}) {
            // The cast makes both arms void, which the conditional operator asks for when one of
            // them is.
            isTime ? SetClock(limit + 5) : void(SpeedPoints::Instance().DecreasePoints());
            player.Step(2);
        }
        Car()->PlaceAt(Car()->Transform().Position() + Vector3::Up() * 2500, {}); // the way that is asked
        WaitForResult();
        EXPECT_TRUE(player.Sees("missions.timeForGold"));
        EXPECT_TRUE(player.Sees("missions.faultsForGold"));
        Look(Format("both-{0}", int(isLateFirst)));
        Continue();
    }
}

TEST_F(ClumsyTest, WhoLosesTheAmbulanceReadsThatHeWasTooFarFromIt) {
    ArriveAt({"escort", "police"});
    StartMission("escort");
    // The reminders say that he was too close, shortly before he is put 100 ahead. The result must
    // name the distance that lost him the mission, not the last hint.
    for (int seconds = 0; seconds < 3; ++seconds) {
        DriverHints::Remind("WindowPopupOrange", "follow.tooClose");
        player.Wait(1);
    }
    const Transform& ambulance = *Ghost::FirstBody();
    Car()->PlaceAt(ambulance.ToWorld({0, 0.01f, 100}), ambulance.Rotation());
    WaitForResult();
    EXPECT_TRUE(player.Sees("mission.escort.stay"));
    Look("ambulance");
}

} // namespace

} // namespace Lotmark
