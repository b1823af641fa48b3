// What meets a player at the wheel: windows, map, pause, rewind and countdown, each beside the others.

#include "engine/base/Files.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/input/Bindings.h"
#include "engine/input/DeviceEvents.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/core/services/IUIService.h"
#include "framework/networking/Networking.h"
#include "framework/ui/audio/ICoreAudioSource.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/windows/FocusableWindow.h"
#include "game/common/GameplayEvents.h"
#include "game/common/properties/SharedProperties.h"
#include "game/flow/levels/SelectedMissionController.h"
#include "game/missions/finish/DriverHints.h"
#include "game/missions/scoring/ComfortPoints.h"
#include "game/missions/start/MissionStartCounter.h"
#include "game/multiplayer/emoticons/EmoticonService.h"
#include "game/multiplayer/emoticons/EmoticonWindow.h"
#include "game/multiplayer/emoticons/SlideList.h"
#include "game/multiplayer/missions/JoinMultiplayerMissionMessage.h"
#include "game/multiplayer/windows/ConnectionWindows.h"
#include "game/rewind/ghosts/Ghost.h"
#include "game/screens/hud/Instruments.h"
#include "game/ui/messages/MessagesWindow.h"
#include "game/ui/windows/UIPopup.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/LotmarkCamera.h"
#include "game/vehicles/effects/SoundController.h"
#include "game/vehicles/physics/DrivingProperties.h"
#include "game/world/map/worldmap/MapWindow.h"
#include "game/world/map/worldmap/ShowMap.h"
#include "game/world/town/Places.h"
#include "tests/app/rewind/RaceTest.h"

#include <regex>
#include <set>

namespace Lotmark {
namespace {

using Nembrio::UI::FocusableWindow;

// In seconds, so the tests can hold it directly against the time they let pass with player.Wait().
float MissionClock() {
    return SharedProperties::ElapsedTime()->Value();
}

// Adds a repeatable run up to a given speed. StandOnPlateau() has to come before SpeedUpTo(),
// which measures its start from the place remembered in top.
class AtTheWheel : public RaceTest {
protected:
    // The length of the velocity has no sign, so driving backwards counts as positive too. The
    // factor turns m/s into km/h: 10 m/s are 36.
    static float Kmh() { return Vehicle().Body()->Velocity().Length() * 3.6f; }

    void StandOnPlateau() { top = MoveToPlateau(); }
    void SpeedUpTo(float kmh) {
        // Every run starts from the same place with the same rotation, 95 units short of top,
        // whatever the car did before.
        Vehicle().PlaceAt(top - Vector3::Forward() * 95, {});
        player.Step(5);
        player.Set("Throttle", true);
        // Ends in the first frame that reaches the speed, so the car may be slightly faster than
        // asked.
        player.WaitUntil("the speed", [&] { return Kmh() >= kmh; });
        player.Set("Throttle", false);
    }
    void Close(Nembrio::UI::Window& window) {
        window.Hide();
        player.WaitUntil("the wheel", [] { return Moment::IsAtWheel(); });
    }

    Vector3 top;
};

TEST_F(AtTheWheel, EveryWindowHoldsTheCarWhichDrivesOnAsItDid) {
    DriveOff();
    StandOnPlateau();
    SelectedMissionController::SetMission(LevelsConfigHelper::GetMission("bakery-run"));
    // Counts the windows that really opened and were closed again. Without the check at the end,
    // the test would also pass if every window stayed hidden.
    int tried = 0;
    for (const Handle<FocusableWindow>& window : Core::UI()->GetWindows<FocusableWindow>()) {
        const std::string key = window->Key();
        if (key == "LoadingWindow" || key == "Dialog" || key == "ActivityWindow") continue;
        SCOPED_TRACE(key);
        SpeedUpTo(50);
        // The brake goes down one frame before the speed is read and stays down under the window.
        // A window that did not hold the car would let it brake, and the speed after closing would
        // be too low.
        player.Set("Brake", true);
        player.Step();
        const float before = Kmh();
        // The popup needs a text, so it is opened by its own call. The cast to void gives both
        // branches the same type.
        key == "UIPopupWindow" ? UIPopup::Show("NotEnoughCash") : void(window->Show());
        player.WaitUntil("the window", [&] { return !Moment::IsAtWheel(); });
        player.Step(2);
        const Vector3 place = Position();
        player.Wait(1);
        // Released while the window is still open, so that the car does not brake as soon as it is
        // free again.
        player.Set("Brake", false);
        if (window->IsHidden()) continue; // it had nothing to show
        EXPECT_LT(Distance(Position(), place), 0.01f);
        Close(*window);
        EXPECT_NEAR(Kmh(), before, 4);
        ++tried;
    }
    EXPECT_GT(tried, 12);
}

TEST_F(AtTheWheel, UnderAWindowNobodyIsToldHowToDrive) {
    // A place where the driver earns a correction: the mission, the car and the offset from the
    // first gate, in the gate's own axes.
    struct Fault {
        const char *mission, *car;
        Vector3 fromGate;
    };
    DriveOff();
    for (const Fault& fault :
         {Fault{"first-fare", "taxi", {-4, 0, -2}}, {"kerbside", "hatch", {-5, 0, -5}}}) {
        // Set before Enter(), so that the mission already starts without its local traffic.
        LevelsConfigHelper::GetMission(fault.mission)->localTrafficEnabled = false;
        Enter(fault.mission, fault.car);
        const Transform& gate = Gates().front()->Transform();
        for (const char* cover : {"Pause", "Map"}) {
            SCOPED_TRACE(Format("{0}, {1}", fault.mission, cover));
            // Both covers start from the same faulty place, because the drive at the end of each
            // pass moves the car away.
            Vehicle().PlaceAt(gate.ToWorld(fault.fromGate + Vector3::Up() * 0.05f), gate.Rotation());
            player.Wait(0.5);
            player.Tap(cover);
            player.WaitUntil("the cover", [] { return !Moment::IsAtWheel(); });
            std::vector<std::string> told;
            // Listening begins once the cover is up, so a hint given in the half second before it
            // does not count.
            Subscription hearing = DriverHints::Corrected.Add(
                [&](const std::string& text, const auto&) { told.push_back(text); });
            player.Wait(8);
            // The message is evaluated on failure alone, so front() is not called on an empty
            // list.
            EXPECT_TRUE(told.empty()) << told.front();
            player.Tap(cover);
            player.WaitUntil("the wheel", [] { return Moment::IsAtWheel(); });
            // The counter-check: from the same place, driving on must bring a hint. Otherwise the
            // silence under the cover would prove nothing.
            player.Hold("Throttle", 4);
            EXPECT_FALSE(told.empty());
        }
    }
}

TEST_F(AtTheWheel, NewsOfTheRoomWaitUntilHeSeesTheRoad) {
    DriveOff();
    for (const char* cover : {"Pause", "Map"}) {
        SCOPED_TRACE(cover);
        player.Tap(cover);
        player.WaitUntil("the cover", [] { return !Moment::IsAtWheel(); });
        // Started while the road is covered. The news must outlast ten seconds there, show within
        // a second of the return and be gone 15 seconds later; news whose time ran under the cover
        // would fail the first check.
        Core::TarselHost()->StartRoutine(Multiplayer::ConnectionWindows::TellOnTheRoad("room.unreachable"));
        player.Wait(10);
        player.Tap(cover);
        player.WaitUntil("the wheel", [] { return Moment::IsAtWheel(); });
        player.Wait(1);
        EXPECT_TRUE(player.Sees("room.unreachable"));
        player.Wait(15);
        EXPECT_FALSE(player.Sees("room.unreachable"));
    }
}

// For a moment it goes back by itself, before its screen is there.
TEST_F(AtTheWheel, NoKeyLaysAWindowOverARewind) {
    DriveOff();
    StandOnPlateau();
    for (const char* key : {"Map", "Pause", "SidePanel", "Camera", "Reset"}) {
        SCOPED_TRACE(key);
        SpeedUpTo(40);
        player.Tap("Rewind");
        // Stops the test here, since without a running rewind the key below would rightly open its
        // window.
        ASSERT_TRUE(Moment::isRewinding);
        // Pressed with no frame waited for in between, to meet the moment before the rewind has
        // its screen.
        player.Tap(key);
        player.Wait(1);
        EXPECT_TRUE(Core::UI()->GetWindow("UITimeRewindHud")->IsEnabled());
        // The map has a flag of its own, so it is asked for beside the focused window.
        EXPECT_FALSE(Moment::isMapOpen || Core::UI()->GetCurrentFocusedWindow());
        // Ends the rewind, so that the next key starts from the wheel again.
        player.Tap("Submit");
        player.WaitUntil("the wheel", [] { return Moment::IsAtWheel(); });
    }
}

TEST_F(AtTheWheel, AfterWeeksTheClockStillCountsSeconds) {
    DriveOff();
    // A float grows coarse with size. At 3.5 days, 302400 s, neighbouring values lie 0.03125 s
    // apart; at 30 days, 2592000 s, 0.25 s apart. Adding less than 0.125 s to such a value changes
    // nothing, so a clock that summed short frames in a float would stand still.
    for (float days : {3.5f, 30.f}) {
        const float start = days * 24 * 3600;
        SharedProperties::ElapsedTime()->SetValue(start);
        player.Wait(10);
        // The clock is read as a float, so after 30 days the difference comes in steps of 0.25 s,
        // which the tolerance of 0.3 allows for.
        EXPECT_NEAR(MissionClock() - start, 10, 0.3) << days;
    }
}

TEST_F(AtTheWheel, WhoPausesOnADoubleLineLosesNoPoints) {
    DriveOff();
    Handle<Collider> line;
    scenes.ForEach<Collider>([&](Collider& each) {
        // Each match replaces the one before, so the last double line visited is used.
        if (each.Object().Layer() == Layers::Find("DoubleLine")) line = &each;
    });
    const Transform& place = line->Transform();
    Vehicle().PlaceAt(line->Bounds().centre - place.Right() * 0.5f + Vector3::Up() * 0.1f, place.Rotation());
    auto points = [] { return ComfortPoints::Instance()->NegativePoints(); };
    // Shows that this place does cost points; only then does an unchanged count under the pause
    // mean anything.
    player.WaitUntil("the fault", [&] { return points() > 0; });
    player.Tap("Pause");
    player.WaitFor("UIGameplayMenu");
    // Read when the menu is up, so points lost between the key press and the pause do not count.
    const int before = points();
    player.Wait(10);
    EXPECT_EQ(points(), before);
}

TEST_F(AtTheWheel, TheSpeedTurnsRedWithTheNumberThatIsTooHigh) {
    DriveOff();
    const Transform& yard = Places::Find("SchoolYard.yard")->Transform();
    Vehicle().PlaceAt(yard.ToWorld({30, 0.1f, -14}), yard.Rotation());
    player.Wait(0.5);
    const Speedometer& speed = *scenes.Find<Speedometer>();
    player.Set("Throttle", true);
    player.WaitUntil(
        "the warning", [&] { return speed.valueLabel->Color() == speed.tooFast; }, 6);
    // No frame passes between the wait and this line, so colour and number belong together. The
    // displayed number must itself exceed the limit: at a limit of 50, a red 50 fails, even if the
    // exact speed were 50.3.
    EXPECT_GT(ParseInt(speed.valueLabel->UnfittedText()), SpeedLimitSign::Limit());
}

TEST_F(AtTheWheel, TheMapCostsNoTimeInAMissionThatOnePlaysAlone) {
    for (const char* mission : {"bakery-run", "ring-race"}) {
        SCOPED_TRACE(mission);
        OpenLevel(mission, "hatch");
        // Both are needed: the countdown must run and nothing may cover the road, or the first key
        // would meet another screen.
        player.WaitUntil("the countdown", [] { return Moment::isCountingDown && Moment::IsAtWheel(); });
        for (const char* key : {"Map", "Pause"}) {
            player.Tap(key);
            // Half a minute under the cover must neither end the countdown nor start the clock.
            player.Wait(30);
            EXPECT_TRUE(Moment::isCountingDown) << key;
            EXPECT_EQ(MissionClock(), 0) << key;
            player.Tap(key);
            player.WaitUntil("the wheel", [] { return Moment::IsAtWheel(); });
            player.Wait(0.5);
        }
        WaitForStart();
        player.Hold("Throttle", 1.5); // so that he meets nobody when he rolls on
        for (const char* key : {"Map", "Pause"}) {
            player.Tap(key);
            // Lets the cover come up fully before clock and rivals are noted, so that what still
            // moves while it opens does not count.
            player.Wait(1);
            const float clock = MissionClock();
            std::vector<Vector3> ghosts;
            for (const Handle<Ghost>& ghost : Ghost::ghosts) ghosts.push_back(ghost->body->Position());
            player.Wait(30);
            EXPECT_EQ(MissionClock(), clock) << key;
            // Compares by index, so it relies on Ghost::ghosts keeping its order and its length
            // under the cover. Without rivals there is nothing to compare.
            for (std::size_t i = 0; i < ghosts.size(); ++i)
                EXPECT_LT(Distance(Ghost::ghosts[i]->body->Position(), ghosts[i]), 0.01f) << key;
            player.Tap(key);
            player.WaitUntil("the wheel", [] { return Moment::IsAtWheel(); });
            player.Wait(1);
            // One second at the wheel must add about one second. Had the covered time been made up
            // afterwards, the clock would be some 30 seconds ahead.
            EXPECT_NEAR(MissionClock(), clock + 1, 0.5) << key;
        }
    }
}

TEST_F(AtTheWheel, CruiseControlOutlastsPauseMapAndRewind) {
    DriveOff();
    StandOnPlateau();
    // The first entry interrupts nothing and so shows that the control holds its speed
    // undisturbed. The commas run the steps from left to right: open, wait two seconds, close.
    const std::pair<const char*, std::function<void()>> interruptions[] = {
        {"nothing", [] {}},
        {"the pause", [&] { player.Tap("Pause"), player.Wait(2), player.Back(); }},
        {"the map", [&] { player.Tap("Map"), player.Wait(2), player.Tap("Map"); }},
        {"a rewind", [&] { player.Tap("Rewind"), player.Wait(2), player.Tap("Submit"); }},
    };
    for (float kmh : {30, 8}) {
        for (const auto& [what, interrupt] : interruptions) {
            SCOPED_TRACE(Format("{0} at {1} km/h", what, kmh));
            SpeedUpTo(kmh);
            player.Tap("Cruise");
            // Time for the control to settle, so that a later deviation is due to the
            // interruption.
            player.Wait(3);
            EXPECT_NEAR(Kmh(), kmh, 2);
            interrupt();
            player.WaitUntil("the wheel", [] { return Moment::IsAtWheel(); });
            // The first two frames after the return are left out of the jolt.
            player.Step(2);
            float jolt = 0, last = Kmh();
            for (int i = 0; i < 150; ++i) {
                player.Step();
                const float now = Kmh();
                // Turns the change between two frames into an acceleration in m/s². At 60 frames a
                // second, 0.12 km/h from one frame to the next would be 0.033 m/s, and that is
                // already the limit of 2.
                jolt = std::max(jolt, std::abs(now - last) / 3.6f / float(Player::frameTime));
                last = now;
                EXPECT_NEAR(now, kmh, 2) << "frame " << i;
                // One failure is enough, otherwise a lost speed would be reported for up to 150
                // frames. HasFailure() covers the whole test, so after a failure the later rounds
                // stop after their first frame too.
                if (HasFailure()) break;
            }
            EXPECT_LT(jolt, 2) << "m/s²";
        }
        player.Set("Handbrake", true);
        player.WaitUntil(
            "the stop", [] { return Kmh() < 0.5f; }, 6);
        player.Set("Handbrake", false);
        // With the handbrake released, a cruise control that was still on would pull the car away
        // again.
        player.Wait(2);
        EXPECT_LT(Kmh(), 0.5f);
    }
}

// What a press may do, each with its present state. A press that changes two of them does two things.
std::map<std::string, std::string> Doings() {
    using Kordyn::DrivingProperties;
    const Kordyn::SoundController& sounds = *PlayersCar::Vehicle()->soundController;
    Handle<Nembrio::UI::IWindow> focused = Core::UI()->GetCurrentFocusedWindow();
    auto map = Core::UI()->GetWindow<MapWindow>();
    auto emoticons = Core::UI()->GetWindow<Emoticons::EmoticonWindow>();
    // Strings the values together as one text without separators. It is only compared with an
    // earlier text of the same values, so it need not be readable.
    auto text = [](const auto&... values) { return (ToText(float(values)) + ...); };
    // Values that belong to one deed share an entry, so that both blinkers changing at once count
    // as one thing. The mission clock is entered only during a rewind; while driving it runs by
    // itself, and every press would seem to change it.
    return {
        {"blinkers",
         text(DrivingProperties::LeftBlinkers()->Value(), DrivingProperties::RightBlinkers()->Value())},
        {"lights", text(DrivingProperties::HeadLights()->Value())},
        {"horn", text(sounds.CarHornSource->IsPlaying())},
        {"cruise", text(DrivingProperties::Tempomat()->Value())},
        {"view", text(PlayersCar::Camera()->IsCabinView())},
        {"emoticons",
         text(emoticons->list->IsExpanded(), Core::GetService<Emoticons::EmoticonService>()->IsMessageExist(
                                                 Nembrio::Networking::myPlayer()))},
        {"screen",
         (focused ? focused->Key() : "") + text(bool(Moment::isMapOpen), bool(Moment::isRewinding))},
        {"map", text(map->map->AnchoredPosition().x, map->map->AnchoredPosition().y, map->ZoomLevel())},
        {"moment", text(Moment::isRewinding ? MissionClock() : 0)},
    };
}

// Runs its tests once for each input device, with that device in use from the constructor on.
class EachPress : public AtTheWheel, public testing::WithParamInterface<InputDevice> {
protected:
    EachPress() { player.Use(GetParam()); }

    // Everything that this device can press, as calls that press it and let go.
    std::vector<std::pair<std::string, std::function<void(bool)>>> Presses() const {
        std::vector<std::pair<std::string, std::function<void(bool)>>> presses;
        const bool isGamepad = GetParam() == InputDevice::Gamepad;
        if (GetParam() == InputDevice::Keyboard || isGamepad) {
            // The names come from the bindings themselves, so a newly bound key is tried without a
            // change here.
            const std::string text = *ReadText("content/input/bindings.xml");
            const std::regex part(isGamepad ? "gamepad name=\"([^\"]+)" : "key name=\"([^\"]+)");
            // A set, because a key bound to several actions appears several times in the file but
            // needs to be pressed once.
            std::set<std::string> names;
            for (std::sregex_iterator i(text.begin(), text.end(), part), end; i != end; ++i)
                names.insert((*i)[1]);
            for (const std::string& name : names) {
                if (!isGamepad) {
                    const int place = Bindings::PlaceOf(name);
                    // Holds the place by value, since the call runs long after this loop. The key
                    // is looked up from the place at each press.
                    presses.emplace_back(name, [place](bool isDown) {
                        (isDown ? DeviceEvents::KeyDown : DeviceEvents::KeyUp)(Bindings::KeyAt(place), {},
                                                                               place);
                    });
                    continue;
                }
                // Every gamepad name is pushed both ways, so it gives two presses; letting go sets
                // it back to 0.
                for (float push : {1.f, -1.f}) {
                    presses.emplace_back(Format("{0} {1}", name, push), [name, push](bool isDown) {
                        DeviceEvents::GamepadAxis(name, isDown ? push : 0);
                    });
                }
            }
            return presses;
        }
        // A grid over a screen of 1280 by 720: x runs from 60 to 1221 in 10 columns, y from 40 to
        // 682 in 7 rows, which makes 70 places to press.
        for (int x = 60; x < 1280; x += 129) {
            for (int y = 40; y < 720; y += 107) {
                presses.emplace_back(Format("{0}, {1}", x, y), [this, place = Vector2(float(x), float(y))](
                                                                   bool isDown) {
                    if (GetParam() == InputDevice::Finger)
                        (isDown ? DeviceEvents::FingerDown : DeviceEvents::FingerUp)(1, place);
                    else
                        (isDown ? DeviceEvents::MouseDown : DeviceEvents::MouseUp)(MouseButton::Left, place);
                });
            }
        }
        return presses;
    }
    std::vector<std::string> DoneBy(const std::function<void(bool)>& press) {
        const auto before = Doings();
        std::set<std::string> done;
        // Down in frame 0, up in frame 5, then ten frames for what follows. The state is compared
        // in every frame, not just at the end, so that a horn which sounds only while the key is
        // down is noticed.
        for (int frame = 0; frame < 15; ++frame) {
            if (frame == 0 || frame == 5) press(frame == 0);
            player.Step();
            for (const auto& [what, state] : Doings()) {
                if (state != before.at(what)) done.insert(what);
            }
        }
        // The map that it opens has a place, and the rewind that it ends had a moment.
        if (done.contains("screen")) done.erase("map"), done.erase("moment");
        return {done.begin(), done.end()};
    }
    // Brings the game back to the wheel from whatever the last press left. Windows go first, one
    // by one, since another may take the focus when one closes; map, countdown and rewind are then
    // each ended by their own call.
    void Uncover() {
        while (Handle<Nembrio::UI::IWindow> window = Core::UI()->GetCurrentFocusedWindow()) {
            window->Hide();
            player.Wait(0.5);
        }
        if (Moment::isMapOpen) Core::UI()->GetWindow<MapWindow>()->Close();
        // Raises the start itself instead of waiting for the countdown to run out.
        if (Moment::isCountingDown) GameplayEvents::GameStarted.Raise();
        if (Moment::isRewinding) Recorder().UndoRewind();
        player.WaitUntil("the wheel", [] { return Moment::IsAtWheel(); });
    }
    // Shows an invitation to a race in the player's own name, so no second player is needed.
    void Invite() {
        auto invitation = Make<JoinMessageBase>("", LevelsConfigHelper::GetMission("ring-race"),
                                                Nembrio::Networking::myPlayer());
        invitation->SetText("MissionStartedBy");
        MessagesWindow::Init()->DisplayMessageForced("JoinMission", invitation);
    }
    void ExpectOneThingAtATime(bool isInvited);
};
INSTANTIATE_TEST_SUITE_P(, EachPress, EveryDevice(), DeviceName);

void EachPress::ExpectOneThingAtATime(bool isInvited) {
    DriveOff();
    StandOnPlateau();
    Nembrio::Networking::offlineMode = false; // so that there are emoticons
    // For each cover its name, the call that opens it and the test that it is there. They are
    // opened by calls and not by keys, so every device meets the same covers.
    const std::tuple<const char*, std::function<void()>, std::function<bool()>> covers[] = {
        {"map", [] { ShowMap::ShowInstance(); }, [] { return bool(Moment::isMapOpen); }},
        {"rewind", [] { GameplayCommands::StartTimeRewind(); }, [] { return bool(Moment::isRewinding); }},
        {"countdown", [] { Core::UI()->GetWindow<MissionStartCounter>()->WaitForStartTime(); },
         [] { return bool(Moment::isCountingDown); }},
        {"popup", [] { UIPopup::Show("NotEnoughCash"); },
         [] { return UIPopup::Displayed() == "NotEnoughCash"; }},
    };
    // Every press is tried under every cover. For mouse or finger that makes 4 times 70, or 280
    // rounds.
    for (const auto& [cover, open, isOpen] : covers) {
        for (const auto& [name, press] : Presses()) {
            Uncover();
            open();
            player.WaitUntil(cover, isOpen);
            if (isInvited) Invite();
            // Lets cover and invitation settle, since what still changes by itself would be taken
            // for a deed of the press.
            player.Wait(0.6);
            const std::string done = Join(DoneBy(press), ", ");
            // The names are joined with commas, so a comma means at least two deeds: "horn"
            // passes, "horn, screen" fails. A press that does nothing passes as well.
            EXPECT_EQ(done.find(','), std::string::npos) << cover << ", " << name << ": " << done;
        }
    }
}

TEST_P(EachPress, DoesOneThingAtATime) {
    ExpectOneThingAtATime(false);
}

TEST_P(EachPress, DoesOneThingBesideAnInvitation) {
    ExpectOneThingAtATime(true);
}

} // namespace
} // namespace Lotmark
