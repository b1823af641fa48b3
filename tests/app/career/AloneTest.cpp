/*
 * Has the automatic driver win career missions through the on-screen controls alone, by two
 * fingers or by the mouse. The driver hands over a wished turn, push and direction, and the
 * fixture turns them into a control to hold or a place to drag to. Pointer makes input events of
 * that, at the pace of a hand. It is called over and over, and one change of control takes several
 * calls.
 */
#include "engine/input/DeviceEvents.h"
#include "framework/core/services/IUIService.h"
#include "game/controls/SteeringInputs.h"
#include "game/controls/SteeringModule.h"
#include "game/controls/TouchScreenCarController.h"
#include "game/controls/hud/SteeringHud.h"
#include "tests/app/career/CareerTest.h"
#include "tests/support/player/Sight.h"

namespace Lotmark {
namespace {

using namespace engine;

// One finger, or the mouse: it lies on one control of the screen at a time, and takes its time to change.
class Pointer {
public:
    Pointer(bool isMouse, int finger) : isMouse(isMouse), finger(finger) {}

    // Empty: it lifts.
    void Press(const std::string& control) {
        constexpr float perFrame = 60;           // pixels, on the way to the next control
        const bool isDone = held == "GearStick"; // it shifts as the finger lifts
        // Nothing happens while the right control is held or within 0.1 seconds of the last
        // change. A change therefore lifts in one call and presses in a later one. The gear stick
        // is the exception: asked for again it is let go, which does the shift.
        if ((control == held && !isDone) || GameTime() - since < 0.1) return;
        if (!held.empty()) return Lift();
        if (control.empty()) return;
        const Vector2 goal = PlaceOf(control);
        // A finger lands at once, while the mouse travels at most 60 pixels a call. For a control
        // 300 pixels away it needs five calls and presses in the fifth.
        place += ClampLength(goal - place, isMouse ? perFrame : 1e4f);
        if (isMouse) DeviceEvents::MouseMove(place);
        if (Distance(place, goal) > 1) return;
        isMouse ? DeviceEvents::MouseDown(MouseButton::Left, place) : DeviceEvents::FingerDown(finger, place);
        held = control;
        since = GameTime();
    }
    void Drag(Vector2 to) {
        place = to;
        isMouse ? DeviceEvents::MouseMove(place) : DeviceEvents::FingerMove(finger, place);
    }
    const std::string& Held() const { return held; }

    // The control has to exist in the display, as the result is used without a check.
    static const RectTransform& Element(std::string_view control) {
        const SceneObject& hud = Core::UI()->GetWindow<Steering::UI::SteeringHud>()->Object();
        return *hud.FindBelow(control)->Get<RectTransform>();
    }
    static Vector2 PlaceOf(std::string_view control) { return Sight::CentreOf(Element(control)); }

private:
    void Lift() {
        isMouse ? DeviceEvents::MouseUp(MouseButton::Left, place) : DeviceEvents::FingerUp(finger, place);
        held = "";
        since = GameTime();
    }

    bool isMouse;
    int finger;
    std::string held;
    Vector2 place = {640, 360};
    double since = 0;
};

// A new player who has nothing but the screen, and knows what the lessons say.
class LongAlone : public CareerTest,
                  public testing::WithParamInterface<std::tuple<InputDevice, std::size_t>> {
protected:
    LongAlone() { player.Use(std::get<0>(GetParam())); }

    // To reverse, he switches to R.
    std::string PedalFor(float push, bool isBackwards) const {
        auto steering = Steering::SteeringModule::Instance();
        const bool isInReverse =
            steering->GetInputValue<int>("targetgear") == Steering::KordynSteeringInput::Reverse;
        if (std::abs(push) < 0.15f) return "";
        // The gear must match the direction before the throttle is used. A car rolling forward at
        // 8 that should reverse brakes down to 1, then shifts, and only then gets throttle.
        if (push > 0 && isInReverse != isBackwards) return Car()->Velocity() > 1 ? "Brake" : "GearStick";
        return push > 0 ? "Throttle" : "Brake";
    }
    std::string ArrowFor(float turn) const {
        // The arrows know only on and off, so one is held until the steering is within 0.05 of the
        // wish. For 0.5 wanted and 0.2 reached, that is Right.
        const float lacking = turn - Car()->Get<Steering::TouchScreenCarController>()->steering;
        return std::abs(lacking) < 0.05f ? "" : lacking > 0 ? "Right" : "Left";
    }

    void DriveByFingers(float turn, float push, bool isBackwards) {
        left.Press(ArrowFor(turn));
        right.Press(PedalFor(push, isBackwards));
    }
    void DriveByMouse(float turn, float push, bool isBackwards) {
        const float pedal = isBackwards ? -push : push;
        // Any push starts a tenth of the way out: 0.5 becomes 0.55, while 0 stays 0.
        Vector2 wanted = {turn, pedal == 0 ? 0 : pedal * 0.9f + std::copysign(0.1f, pedal)};
        mouse.Press("Travel");
        // While the mouse is still on its way, a drag would throw it straight onto the stick.
        if (mouse.Held().empty()) return;
        const Rect travel = Sight::AreaOf(Pointer::Element("Travel"));
        // Dividing by the root of the length keeps the direction and enlarges small movements: a
        // length of 0.25 is dragged to 0.5 of the half width. The lower limit avoids a division by
        // zero when nothing is wanted.
        mouse.Drag(travel.Centre() +
                   wanted / std::sqrt(std::clamp(wanted.Length(), 1e-4f, 1.f)) * travel.width / 2);
    }

    Pointer left{false, 1}, right{false, 2}, mouse{true, 0};
};

TEST_P(LongAlone, WinsSilver) {
    const auto [device, number] = GetParam();
    const CareerMission& mission = Career()[number];
    ArriveAt(mission);
    EmptyTheStreets(mission.id);
    // Set before the mission starts, so that the driver has these hands from the first moment.
    driver.hands = [&](float turn, float push, bool isBackwards) {
        device == InputDevice::Finger ? DriveByFingers(turn, push, isBackwards)
                                      : DriveByMouse(turn, push, isBackwards);
    };
    StartMission(mission.id);
    Win(player, driver);
    const LotmarkMissionData& record = Mission(mission.id).GetData();
    std::cout << Format("{0}: {1:F1} s, {2} stars\n", mission.id, record.TimeLast(), record.starCount);
    EXPECT_GE(record.starCount, 2);
}

// Eight missions with two devices make 16 tests, so the career needs at least eight entries. The
// empty first argument leaves out the prefix.
INSTANTIATE_TEST_SUITE_P(, LongAlone,
                         testing::Combine(testing::Values(InputDevice::Finger, InputDevice::Mouse),
                                          testing::Range<std::size_t>(0, 8)),
                         [](const auto& info) {
                             std::string name = Career()[std::get<1>(info.param)].id;
                             // GoogleTest allows only letters, digits and underscores in these
                             // names, so bakery-run would become bakery_run_Fingers.
                             std::ranges::replace(name, '-', '_');
                             return name +
                                    (std::get<0>(info.param) == InputDevice::Finger ? "_Fingers" : "_Mouse");
                         });

} // namespace
} // namespace Lotmark
