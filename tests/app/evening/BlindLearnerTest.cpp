/*
 * Starts each mission three times with the throttle held down and the wheel in another setting
 * each time, and asks every few seconds whether the player is shown where to go. An arrow or gate
 * in the picture, a message or screen, or a moving car in one of the free missions is enough. The
 * places where none of these came in time are gathered and reported together at the end, so one of
 * them does not cut short the other runs.
 */
#include "engine/render/Camera.h"
#include "game/rewind/ui/UITimeRewindHud.h"
#include "game/ui/messages/MessagesWindow.h"
#include "game/world/triggers/WaypointVisual.h"
#include "tests/app/career/CareerTest.h"

namespace Lotmark {
namespace {

using namespace engine;

// Somebody in his first minutes: the pedal is down, and the wheel stays where it is.
class LongBlindLearner : public CareerTest, public testing::WithParamInterface<std::size_t> {
protected:
    static bool IsInPicture(const Vector3& place) {
        const Vector3 seen = Camera::Main()->WorldToViewport(place);
        // Viewport coordinates run from 0 to 1, so 0.48 around the middle leaves out a strip of
        // 0.02 at each edge. A place behind the camera has a negative z.
        return seen.z > 0 && seen.z < 150 && std::abs(seen.x - 0.5f) < 0.48f &&
               std::abs(seen.y - 0.5f) < 0.48f;
    }
    static bool SeesGate() {
        return std::ranges::any_of(scenes.FindAll<WaypointVisual>(), [](const auto& each) {
            // A gate that is still fading in or almost gone is no help, and the point looked for
            // is one metre above its position.
            return each->IsShown() && each->Visibility() > 0.3f &&
                   IsInPicture(each->Position() + Vector3::Up());
        });
    }
    static bool SeesArrow() { return std::ranges::any_of(Driver::Arrows(), &LongBlindLearner::IsInPicture); }
    bool IsTold() {
        constexpr int band = 1;
        auto messages = Core::UI()->GetWindow<MessagesWindow>(MessagesWindow::defaultWindowKey);
        return (messages && messages->GetMessageInGroup(band)) || Shows("UITimeRewindHud") ||
               Shows("UIEndgameScreen") || player.Sees("pause.road") ||
               player.Sees("mission." + LevelName() + ".description");
    }
    static bool Stands() { return std::abs(PlayersCar::Vehicle()->Velocity()) < 0.3f; }
    // Where he looks for his own way, by the small map, his headlights or any road.
    static bool FindsHisWay(std::string_view mission) {
        constexpr std::array free = {"letters", "lost-keys", "barrels",    "long-way",
                                     "courier", "two-fares", "night-watch"};
        // Even in these missions a car that stands still is not finding its way, so somebody stuck
        // at a wall still needs to be shown something.
        return !Stands() && std::ranges::find(free, mission) != free.end();
    }
    // Nobody goes without for longer.
    bool IsLedOn(std::string_view mission) {
        constexpr double patience = 3.5, look = 0.5; // seconds
        // Looks at 0, 0.5 and so on up to 3.5 seconds, eight times in all, and returns at the
        // first sign. A false answer comes after four seconds of waiting.
        for (double waited = 0; waited <= patience; waited += look) {
            // A mission that ends meanwhile has nowhere left to lead him.
            const bool isOver = !Mission(mission).IsStarted();
            if (isOver || SeesArrow() || SeesGate() || IsTold() || FindsHisWay(mission)) return true;
            player.Wait(look);
        }
        return false;
    }
};

TEST_P(LongBlindLearner, IsLedOn) {
    const CareerMission& mission = AllMissions()[GetParam()];
    ArriveAt(mission);
    EmptyTheStreets(mission.id);
    std::vector<std::string> lost;
    for (const char* wheel : {"", "MoveLeft", "MoveRight"}) {
        StartMission(mission.id);
        player.Set("Throttle", true);
        if (*wheel) player.Set(wheel, true);
        // The number counts only the waits of five seconds. What IsLedOn waits comes on top, so
        // the picture's name gives the round and not the exact time.
        for (int seconds = 5; seconds <= 30 && Mission(mission.id).IsStarted(); seconds += 5) {
            player.Wait(5);
            if (!Mission(mission.id).IsStarted() || IsLedOn(mission.id)) continue;
            const std::string name = Format("learner/{0}{1}-{2}", mission.id, wheel, seconds);
            const Vector3 place = Car()->Transform().Position();
            lost.push_back(Format("{0} at {1:F0} {2:F0}", name, place.x, place.z));
            player.Picture(name);
        }
        // The keys are let go before the level changes, or they would still be down when the next
        // run starts.
        player.Set("Throttle", false);
        if (*wheel) player.Set(wheel, false);
        GameplayCommands::LeaveMissionAndLoadLevel0();
        WaitForLevel();
        player.Wait(1);
    }
    EXPECT_TRUE(lost.empty()) << Join(lost, "\n");
}

// AllMissions is asked while the tests are being registered, before any fixture exists, so it must
// work without a running game.
INSTANTIATE_TEST_SUITE_P(, LongBlindLearner, testing::Range<std::size_t>(0, AllMissions().size()),
                         [](const testing::TestParamInfo<std::size_t>& info) {
                             std::string name = AllMissions()[info.param].id;
                             // Names of parameterised tests may hold only letters, digits and
                             // underscores, so bakery-run becomes bakery_run.
                             std::ranges::replace(name, '-', '_');
                             return name;
                         });

} // namespace
} // namespace Lotmark
