/*
 * Wins the cone mission once by keys and once by the steering wheel drawn on the screen. Each test
 * sets driver.hands, the function that turns the wished turn and pedal into device events, and
 * then calls ExpectVictory. The hands have to be set first, because Win copies them into a driver
 * of its own. They keep state from call to call, such as the key that is held or the angle of the
 * finger.
 */
#include "engine/base/Text.h"
#include "engine/input/Bindings.h"
#include "engine/input/DeviceEvents.h"
#include "framework/core/services/IUIService.h"
#include "game/controls/SteeringInputs.h"
#include "game/controls/SteeringModule.h"
#include "game/controls/hud/SteeringHud.h"
#include "game/controls/hud/SteeringWheel.h"
#include "game/vehicles/physics/controllers/CarController.h"
#include "tests/app/career/CareerTest.h"
#include "tests/support/player/Sight.h"

namespace Lotmark {
namespace {

using namespace engine;

// The way between the cones asks for more than any other. The gamepad's turn is in EveryMission.
class SlalomTest : public CareerTest {
protected:
    void ExpectVictory() {
        ArriveAt({"cones", "hatch"});
        EmptyTheStreets("cones");
        StartMission("cones");
        // Set before Win, since the hands that press keys read the actual steering through it.
        controller = Car()->Get<Kordyn::CarController>();
        Win(player, driver);
        const LotmarkMissionData& record = Mission("cones").GetData();
        std::cout << Format("{0:F1} s\n", record.TimeLast());
        // Gold, but for the cone that one touches in one run of ten.
        EXPECT_GE(record.starCount, 2) << Join(driver.Touched(), ", ");
    }

    Handle<Kordyn::CarController> controller;
};

// A finger changes its mind a few times in a second, and knows nothing between up and down.
TEST_F(SlalomTest, IsWonByKeys) {
    constexpr double shortestPress = 0.08; // seconds
    struct Finger {
        const char *up, *down; // keys
        int holds = 0;
        double since = 0;

        // Side is 1 for the up key, -1 for the down key and 0 for neither. A change that comes
        // less than shortestPress after the last one is dropped, and the next call tries again.
        void Press(int side) {
            if (side == holds || GameTime() - since < shortestPress) return;
            since = GameTime();
            // The old side comes first in the list and the new one second, so the held key is
            // released before the other goes down. From 1 to -1 this lifts up and presses down;
            // from 1 to 0 it just lifts up.
            for (int each : {std::exchange(holds, side), side}) {
                if (each == 0) continue;
                const int place = Bindings::PlaceOf(each > 0 ? up : down);
                (each == side ? DeviceEvents::KeyDown : DeviceEvents::KeyUp)(Bindings::KeyAt(place), {},
                                                                             place);
            }
        }
    };
    driver.hands = [&, left = Finger{"D", "A"}, right = Finger{"Up", "Down"}](float turn, float pedal,
                                                                              bool) mutable {
        // Keys know no half turns, so the finger presses towards the wished steering until the
        // car's own steering is within 0.05 of it, and then lets go.
        const float lacking = turn - controller->steering;
        left.Press(std::abs(lacking) < 0.05f ? 0 : lacking > 0 ? 1 : -1);
        right.Press(std::abs(pedal) < 0.15f ? 0 : pedal > 0 ? 1 : -1);
    };
    ExpectVictory();
}

TEST_F(SlalomTest, IsWonByTheWheelOnTheScreen) {
    constexpr float fastest = 900 * float(Player::frameTime); // degrees that a finger turns it in a frame
    auto placeOf = [](std::string_view name) {
        const SceneObject& hud = Core::UI()->GetWindow<Steering::UI::SteeringHud>()->Object();
        return Sight::AreaOf(*hud.FindBelow(name)->Get<RectTransform>()).Centre();
    };
    float angle = 0, maximumAngle = 0; // degrees
    std::string pedal;
    // An angle of 0 is 100 units from the centre along y, and 90 degrees is 100 units along x, so
    // growing angles turn the wheel to the right.
    auto rim = [&] { return placeOf("Wheel") + Vector2{Sin(ToRadians(angle)), Cos(ToRadians(angle))} * 100; };
    driver.hands = [&](float turn, float push, bool) {
        auto steering = Steering::SteeringModule::Instance();
        // Runs on the first call, or when the settings have been changed since. The steps let the
        // wheel appear before its maximum angle is read and finger 0 is put on it; from then on
        // that finger is just moved.
        if (!steering->UsesScreenControls->Value() || steering->SteeringType->Value() != "Wheel") {
            steering->ChooseSteeringType("Wheel");
            steering->UsesScreenControls->SetValue(true);
            player.Step(2);
            maximumAngle = scenes.Find<Steering::UI::SteeringWheel>()->maximumAngle;
            DeviceEvents::FingerDown(0, rim());
            player.Step();
        }
        // Undoes a bend by the power of steerBend: with a bend of 2, a wished turn of 0.25 needs
        // half of the wheel's range. The sign is put back afterwards, as the power is taken of the
        // absolute value.
        const float share = std::copysign(Pow(std::abs(turn), 1 / Steering::steerBend), turn);
        angle += ClampLength(std::clamp(share, -1.f, 1.f) * maximumAngle - angle, fastest);
        DeviceEvents::FingerMove(0, rim());
        const std::string wanted = push > 0.15f ? "Throttle" : push < -0.15f ? "Brake" : "";
        if (wanted == pedal) return;
        // One finger serves both pedals, so it has to leave the old one before it goes down on the
        // new one.
        if (!pedal.empty()) DeviceEvents::FingerUp(1, placeOf(pedal));
        if (!wanted.empty()) DeviceEvents::FingerDown(1, placeOf(wanted));
        pedal = wanted;
    };
    ExpectVictory();
}

} // namespace
} // namespace Lotmark
