/*
 * Drives a vehicle as a player would, by gamepad values or through a function that takes the
 * controls. An errand runs inside Try, which measures the car, makes the attempt and, when that
 * gets stuck, backs out and repeats it. Longer ways follow lanes from the street map, and the last
 * metres follow planned legs. Drive takes a leg frame by frame: it chooses a speed, sets wheels
 * and pedals, and lets Step run the game for one frame. Stepping, steering and the pedals rely on
 * the measures, so they belong inside an errand.
 */
#include "tests/support/player/Driver.h"

#include "engine/base/Format.h"
#include "engine/input/Bindings.h"
#include "engine/input/DeviceEvents.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "engine/physics/RigidBody.h"
#include "game/controls/SteeringInputs.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/entities/Trailer.h"
#include "game/vehicles/physics/DrivingProperties.h"
#include "game/vehicles/physics/controllers/AxisCarController.h"
#include "game/world/gps/GPSArrowsPool.h"
#include "game/world/gps/TrafficGPS.h"
#include "game/world/town/Places.h"
#include "tests/support/player/Movers.h"
#include "tests/support/player/Progress.h"
#include "tests/support/player/StreetMap.h"

namespace Lotmark {

using namespace engine;

namespace {

constexpr float dt = float(Player::frameTime);
constexpr float backingSpeed = 1.5f; // m/s
constexpr float yardSpeed = 2.5f;    // m/s
constexpr float walkingPace = 3;     // m/s
constexpr float leastPedal = 0.22f;  // below it a slow car holds itself with the handbrake
constexpr float nearby = 20;         // metres within which he looks for no lane
constexpr float roomToTurn = 12;     // metres between a lane and a place beside it
constexpr int attempts = 3;

// Notes what the body of a car meets.
class TouchLog final : public Component {
    DESCRIBED(TouchLog)

public:
    std::vector<std::string> touched;

    void OnContactEnter(const Contact& contact) override {
        // This is the place of the car at the contact, not that of the thing it met.
        const Vector3 place = Transform().Position();
        if (contact.object)
            touched.push_back(Format("{0} at {1:F1} {2:F1}", contact.object->Path(), place.x, place.z));
    }
};

DESCRIBE(TouchLog) {
    c.Base<Component>();
}

// Moves a stick or trigger so far that the game reads this value, whatever its dead zone is.
void Push(std::string_view binding, float value) {
    std::string part = Bindings::Get().GamepadPart(binding);
    // A trial push to one half shows the dead zone. If the game reads 1/3, rest is (1/2 - 1/3) /
    // (1 - 1/3) = 0.25, and a wanted 0.4 needs 0.25 + 0.75 * 0.4 = 0.55.
    DeviceEvents::GamepadAxis(part, 0.5f);
    float read = input.Axis(binding);
    float rest = (0.5f - read) / (1 - read);
    // Zero is sent as it is, since the formula would leave the stick at the edge of the dead zone.
    DeviceEvents::GamepadAxis(part, value == 0 ? 0 : std::copysign(Lerp(rest, 1, std::abs(value)), value));
}

// For a turn of so many radians ahead, positive to the right. A button that he has pressed is let go first.
void Blink(float turn) {
    using Kordyn::DrivingProperties;
    for (auto [binding, isOn, angle] :
         {std::tuple("BlinkLeft", DrivingProperties::LeftBlinkers()->Value(), -turn),
          {"BlinkRight", DrivingProperties::RightBlinkers()->Value(), turn}}) {
        // The gap between 0.1 and 0.8 radians keeps a blinker from flickering while the angle
        // wavers. A button still held from the last call is released now, so that a later press
        // counts as a new one.
        bool wantsChange = isOn ? angle < 0.1f : angle > 0.8f;
        DeviceEvents::GamepadButton(Bindings::Get().GamepadPart(binding),
                                    wantsChange && !input.IsButtonHeld(binding));
    }
}

// From beside the lane he joins it gently.
void EaseInto(Leg& leg, const Vector3& from) {
    constexpr std::size_t points = 80;
    const GroundPose first = leg.points.front().pose;
    const float aside = Dot(from - first.place, first.Right());
    const std::size_t count = std::min(points, leg.points.size());
    for (std::size_t i = 0; i < count; ++i) {
        GroundPose& pose = leg.points[i].pose;
        // The shift fades from the car's whole distance beside the lane to nothing: 3 m to the
        // right at the first point, 1.5 m halfway. The headings still belong to the old line, so
        // the caller has to set them anew.
        pose.place += pose.Right() * SmoothStep(aside, 0, float(i) / float(count));
    }
}

} // namespace

SceneObject& Driver::Car() const {
    if (taken) return *taken;
    if (!PlayersCar::Vehicle()) player.Fail("there is no car to drive");
    return PlayersCar::Vehicle()->Object();
}

std::vector<std::string> Driver::Touched() const {
    return Car().GetOrAdd<TouchLog>()->touched;
}

GroundPose Driver::SpotOf(std::string_view name) const {
    Handle<SceneObject> spot = Places::Find(name);
    if (!spot) player.Fail("there is no spot " + std::string(name));
    return GroundPose::Of(*spot);
}

void Driver::DriveTo(std::string_view spot) {
    DriveTo(SpotOf(spot));
}

void Driver::DriveTo(const GroundPose& goal) {
    // The goal is converted inside the attempt, because Try sets the measures first.
    Try(Format("drive to {0:F1} {1:F1}", goal.place.x, goal.place.z),
        [&] { return Travel(measures->PoseIn(goal), BayEntry::AnyWay); });
}

void Driver::StopIn(const Collider& trigger) {
    Box bounds = trigger.Bounds();
    GroundPose middle = GroundPose::Of(trigger.Object());
    // A tall trigger may reach far below the road, so the height is at most a metre below its
    // object. For one centred on its object at height 1 and 10 m tall, the bottom is -4 and 0 is
    // taken.
    middle.place = {bounds.centre.x, std::max(middle.place.y - 1, bounds.centre.y - bounds.size.y / 2),
                    bounds.centre.z};
    DriveTo(middle);
}

void Driver::Park(std::string_view spot, BayEntry entry) {
    Park(SpotOf(spot), entry);
}

void Driver::Park(const GroundPose& bay, BayEntry entry) {
    Try(Format("park at {0:F1} {1:F1}", bay.place.x, bay.place.z), [&] {
        const GroundPose goal = measures->PoseIn(bay);
        auto isParked = [&] {
            return FlatDistance(measures->Pose().After(measures->middle).place, bay.place) < 0.2f &&
                   std::abs(TurnBetween(measures->Pose().yaw, goal.yaw)) < ToRadians(2.5f);
        };
        // The way may end a little beside the bay. One more manoeuvre corrects that, and if he is
        // still more than 0.2 m or 2.5 degrees off, the attempt has failed and Try backs him out.
        return Travel(goal, entry) && (isParked() || (Manoeuvre(goal, entry) && isParked()));
    });
}

void Driver::Follow(const std::vector<Vector3>& line) {
    Leg leg{{{{line.front()}}}};
    for (std::size_t i = 1; i < line.size(); ++i) {
        // Steps are at most a metre long: 2.5 m become three of 0.83 m. Two equal points give a
        // count of 0 and add nothing. The line needs at least one point.
        float count = std::ceil(Distance(line[i - 1], line[i]));
        for (float k = 1; k <= count; ++k) leg.points.push_back({{Lerp(line[i - 1], line[i], k / count)}});
    }
    leg.HeadAlongPoints();
    Follow(leg);
}

void Driver::Follow(const Leg& leg) {
    Leg rest = leg;
    Try("follow a line", [&] {
        if (Drive(rest, std::numeric_limits<float>::infinity())) return true;
        auto nearest = std::ranges::min_element(rest.points, {}, [&](const WayPoint& point) {
            return FlatDistance(point.pose.place, measures->Pose().place);
        });
        // The next attempt starts near where he got stuck, not at the beginning of the line. Up to
        // five earlier points stay, so that he finds the line again after backing out: with the
        // nearest at index 12, the first 7 go.
        rest.points.erase(rest.points.begin(),
                          nearest - std::min<std::ptrdiff_t>(nearest - rest.points.begin(), 5));
        return false;
    });
}

Leg Driver::WayThrough(const std::vector<GroundPose>& poses) const {
    const StreetMap map;
    std::optional<int> straightBefore; // where he leaves the lanes for the last pose
    auto pointAt = [&](const GroundPose& pose) {
        std::optional<int> point = map.Under(pose);
        // The address tells the last pose from an equal one earlier in the list. Only the last may
        // lie off the lanes at the end of a straight.
        if (!point && !poses.empty() && &pose == &poses.back())
            point = straightBefore = map.StraightBefore(pose);
        if (!point) point = map.Beside(pose, 0);
        if (!point) player.Fail(Format("there is no lane at {0:F0} {1:F0}", pose.place.x, pose.place.z));
        return *point;
    };
    Leg whole;
    int from = pointAt(GroundPose::Of(Car()));
    for (const GroundPose& pose : poses) {
        int to = pointAt(pose);
        Leg part = map.Shortest(std::exchange(from, to), to);
        if (part.points.empty())
            player.Fail(Format("no way leads to {0:F0} {1:F0}", pose.place.x, pose.place.z));
        // A part begins at the point where the one before it ended, so from the second on its
        // first point is skipped.
        whole.points.insert(whole.points.end(), part.points.begin() + !whole.points.empty(),
                            part.points.end());
    }
    if (straightBefore) {
        const GroundPose mouth = whole.points.back().pose;
        const float metres = FlatDistance(mouth.place, poses.back().place);
        // For 4.5 m the steps are at 1, 2, 3, 4 and, cut to the whole way, 4.5, so the line ends
        // exactly at the pose. At a distance of 0 the loop does not run, and nothing is divided by
        // it.
        for (float along = 1; along < metres + 1; ++along)
            whole.points.push_back(
                {{Lerp(mouth.place, poses.back().place, std::min(along / metres, 1.0f)), mouth.yaw}});
        whole.HeadAlongPoints();
    }
    return whole;
}

void Driver::DriveThrough(const std::vector<GroundPose>& poses, bool halts) {
    constexpr float beyond = 12, runOut = 250; // metres
    auto place = [this] { return Car().Transform().Position(); };
    Leg leg = WayThrough(poses);
    EaseInto(leg, place());
    const GroundPose end = leg.points.back().pose;
    // Drive slows down and stops at the end of a leg. When he shall not halt, the line runs on
    // straight for 250 m, and leavesWheel ends the drive long before that.
    for (float metres = 1; !halts && metres < runOut; ++metres) leg.points.push_back({end.After(metres)});
    leg.HeadAlongPoints();

    std::size_t passed = 0;
    // The poses count in their order, each once he has come within 12 m of it. A way that passes
    // the end early is therefore not taken for finished.
    Subscription watching = stepped.Add([&] {
        if (passed < poses.size() && FlatDistance(place(), poses[passed].place) < beyond) ++passed;
    });
    const std::function<bool()> isOver = leavesWheel;
    leavesWheel = [&] {
        return (isOver && isOver()) ||
               (!halts && passed == poses.size() && Dot(place() - end.place, end.Forward()) > beyond);
    };
    try {
        Follow(leg);
    } catch (...) {
        // The function refers to variables of this call, so it must be gone before they are, also
        // when the drive ends by an exception.
        leavesWheel = isOver;
        throw;
    }
    leavesWheel = isOver;
}

bool Driver::IsShorterTurned(const GroundPose& from, const GroundPose& to) const {
    constexpr float gain = 30; // seconds
    const StreetMap map;
    const auto turning = map.TurningPlace(from);
    const std::optional<int> start = map.Beside(from, 0), end = map.Beside(to, 0);
    if (!turning || !start || !end) return false;
    auto secondsFrom = [&](int point) {
        float seconds = 0;
        // Each point counts as one metre at its speed limit: 100 points at 10 m/s make 10 seconds.
        for (const WayPoint& each : map.Shortest(point, *end).points) seconds += 1 / each.limit;
        return seconds;
    };
    // Turning has to save more than the 30 seconds it is taken to cost: 40 seconds after the turn
    // beat 75 straight on, but not 65.
    return secondsFrom(turning->second) + gain < secondsFrom(*start);
}

void Driver::TurnRound() {
    const StreetMap map;
    const auto turning = map.TurningPlace(GroundPose::Of(Car()));
    if (!turning) player.Fail("there is no room to turn round");
    const WayPoint here{.pose = map.PoseOf(turning->first), .isInJunction = true};
    const WayPoint there{.pose = map.PoseOf(turning->second), .isInJunction = true};
    if (FlatDistance(here.pose.place, Car().Transform().Position()) > 6) DriveTo(here.pose);
    Try("turn round", [&] {
        auto isSomebodyComing = [&] {
            // The others move on while he waits, so they are looked up afresh in each frame. After
            // 30 seconds he turns even if somebody is still coming.
            const Movers movers(*measures, true);
            return movers.Cross(here, 2) || movers.Cross(there, 2) || movers.Cross(there, 6);
        };
        for (float seconds = 0; seconds < 30 && isSomebodyComing(); seconds += dt) Step();
        return Manoeuvre(there.pose, BayEntry::AnyWay);
    });
}

void Driver::Shunt(const GroundPose& bay, BayEntry entry) {
    // Goes straight to the manoeuvre, without using lanes and without Park's check of where he
    // ends up.
    Try(Format("shunt to {0:F1} {1:F1}", bay.place.x, bay.place.z),
        [&] { return Manoeuvre(measures->PoseIn(bay), entry); });
}

// The angle at the coupling steers the trailer as front wheels would, and the cab's wheels set that angle.
void Driver::BackTrailerTo(const GroundPose& bay) {
    constexpr float trailerBase = 7, settling = 5; // metres
    constexpr float widestFold = 0.35f;            // radians
    const SceneObject& trailer = Car().Get<CompoundVehicle>()->Trailers().front()->Object();
    Try("back the trailer", [&] {
        // Try reads this to choose the way out, which after backing is forwards.
        wasBackwards = true;
        for (float stuck = 0; stuck < 4; Step()) {
            const float left = Dot(Car().Transform().Position() - bay.place, bay.Forward());
            if (left < 0.2f) return Halt(), true;
            const GroundPose axle = GroundPose::Of(trailer).After(-trailerBase);
            // Two metres to the right of the bay's line, the trailer shall point Atan(2 / 10),
            // about 0.2 radians, further right; backing then brings it left onto the line.
            const float heading = bay.yaw + Atan(Dot(axle.place - bay.place, bay.Right()) / (2 * settling));
            const float wantedFold =
                ClampLength(Atan(-2 * TurnBetween(axle.yaw, heading) * trailerBase / settling), widestFold);
            const float fold = TurnBetween(axle.yaw, measures->Pose().yaw);
            // The first term turns the cab as fast as the trailer, which keeps the fold as it is.
            // The second moves it towards the wanted fold, with a minus because the car is
            // backing.
            const float curvature = Sin(fold) / trailerBase - 0.7f * (wantedFold - fold);
            Turn(ClampLength(Atan(curvature * measures->wheelbase) / measures->lock, 1.f));
            Pedal(std::clamp(left * 0.5f, Progress::creeping, backingSpeed * haste), true);
            stuck = Velocity() > -0.05f ? stuck + dt : 0;
        }
        return Halt(), false;
    });
}

std::vector<Vector3> Driver::Arrows() {
    std::vector<Vector3> places;
    for (const auto& arrow : TrafficSystem::GPS::TrafficGPS::Instance()->PathDrawer().ArrowsPool()->arrows) {
        if (arrow->Enabled()) places.push_back(As<Component>(arrow)->Transform().Position());
    }
    return places;
}

void Driver::FollowArrows() {
    Try("follow the arrows", [&] {
        for (float stuck = 0; stuck < 4; Step()) {
            const GroundPose pose = measures->Pose();
            const std::vector<Vector3> arrows = Arrows();
            auto distanceTo = [&](const Vector3& arrow) { return FlatDistance(arrow, pose.place); };
            // The order in the pool is taken for the order along the way. From the nearest arrow
            // he goes on to the first that is far enough ahead, 9 m at 10 m/s. No arrow left means
            // that he has arrived.
            auto next = std::ranges::min_element(arrows, {}, distanceTo);
            while (next != arrows.end() && distanceTo(*next) < 5 + Velocity() * 0.4f) ++next;
            if (next == arrows.end()) return Halt(), true;
            auto turnTo = [&](const Vector3& arrow) {
                return TurnBetween(pose.yaw, YawOf(arrow - pose.place));
            };
            // The bend of a circle through his place and the arrow: 10 m away and 0.1 radians
            // aside give about 0.02, a radius of 50 m.
            float curvature = 2 * Sin(turnTo(*next)) / std::min(distanceTo(*next), 15.f);
            Turn(Atan(curvature * measures->wheelbase) / measures->lock);
            bool isOpen = arrows.end() - next > 6 && std::abs(Sin(turnTo(next[6]))) < 0.15f;
            Pedal(std::min(speed / 3.6f, isOpen ? 30.f : 5.5f), false);
            stuck = Velocity() < 0.3f ? stuck + dt : 0;
        }
        return Halt(), false;
    });
}

void Driver::Chase(Handle<SceneObject> quarry, float gap, const std::function<bool()>& isOver) {
    Try("chase " + quarry->Name(), [&] {
        std::deque<Vector3> tracks = {quarry->Transform().Position()};
        for (float stuck = 0; quarry && !isOver(); Step()) {
            const GroundPose pose = measures->Pose();
            const Vector3 there = quarry->Transform().Position();
            // He drives along the quarry's own track, noted about every metre, and so does not cut
            // its corners. The newest point always stays, which keeps front() valid.
            if (FlatDistance(there, tracks.back()) > 1) tracks.push_back(there);
            while (tracks.size() > 1 && FlatDistance(tracks.front(), pose.place) < 5 + Velocity() * 0.4f)
                tracks.pop_front();
            const Vector3 aim = tracks.front() - pose.place;
            float curvature =
                2 * Sin(TurnBetween(pose.yaw, YawOf(aim))) / std::clamp(aim.Length(), 3.f, 15.f);
            Turn(Atan(curvature * measures->wheelbase) / measures->lock);
            float behind = FlatDistance(there, pose.After(measures->middle).place) - gap;
            // The speed falls with the distance beyond the gap, 2 m/s for each metre, and in bends
            // to what the sideways limit allows. Inside the gap it is negative and becomes 0.
            float wanted = std::min({speed / 3.6f, behind * 2,
                                     std::sqrt(Progress::sideways / std::max(std::abs(curvature), 1e-4f))});
            Pedal(std::max(wanted, 0.0f), false);
            // Waiting behind a standing quarry does not count as being stuck, because then he does
            // not want to move.
            stuck = wanted > 1 && Velocity() < 0.1f ? stuck + dt : 0;
            if (stuck > 4) return false;
        }
        Halt();
        return true;
    });
}

void Driver::Try(const std::string& errand, const std::function<bool()>& attempt) {
    Car().GetOrAdd<TouchLog>();
    measures.emplace(Car());
    Vector3 lastStuck = measures->Pose().place;
    for (int i = 1; !attempt(); ++i) {
        const GroundPose pose = measures->Pose();
        // On a long way, getting stuck more than 100 m from the last time is a new trouble and
        // starts the count again.
        if (FlatDistance(std::exchange(lastStuck, pose.place), pose.place) > 100 && keepsRules) i = 1;
        if (i == attempts) {
            Halt();
            player.Fail(Format("could not {0}: stuck at {1:F1} {2:F1}{3}", errand, pose.place.x, pose.place.z,
                               Touched().empty() ? "" : ", after touching " + Touched().back()));
        }
        // Where others drive, whoever waits for him gets room and time to go first.
        const std::size_t longest = keepsRules ? 20 : 8, pressed = 6; // half metres; who leans on him lets go
        Leg out{{}, !wasBackwards};
        bool isFree = false;
        for (GroundPose next = pose; out.points.size() < longest;
             next = next.After(out.isBackwards ? -0.5f : 0.5f)) {
            const bool fits = measures->Fits(next, 0, 0.25f);
            // He may stand against something at first, so points that do not fit are allowed at
            // the start. Once one has fitted, the way out ends before the next that does not.
            if (!fits && (isFree || out.points.size() > pressed)) break;
            isFree = isFree || fits;
            out.points.push_back({next});
        }
        Drive(out, backingSpeed);
        for (float seconds = 0; keepsRules && seconds < 4; seconds += dt) Step();
    }
}

bool Driver::Travel(const GroundPose& goal, BayEntry entry) {
    const GroundPose start = measures->Pose();
    if (FlatDistance(start.place, goal.place) < nearby && Manoeuvre(goal, entry)) return true;
    const StreetMap map(measures->halfSize.z * 2);
    // This call only puts the pose onto the ground for the lookup of the lane; whether the car
    // fits does not matter here.
    GroundPose onGround = start;
    (void)measures->Fits(onGround, 0, 0);
    const std::optional<int> under = map.Under(onGround);
    std::optional<int> end = map.Under(goal);
    if (!end) end = map.Crossing(goal.After(measures->middle).place);
    const std::optional<int> first = under ? under : map.Beside(onGround, -roomToTurn);
    const std::optional<int> last = end ? end : map.Beside(goal, roomToTurn);
    // Without a lane at either end, the whole way has to be one manoeuvre.
    if (!first || !last) return Manoeuvre(goal, entry);
    const Leg street = map.Shortest(*first, *last);
    if (street.points.empty() || (!under && !Manoeuvre(map.PoseOf(*first), BayEntry::AnyWay))) return false;
    // When the goal lies on a lane or across one, the street itself ends there and no manoeuvre
    // follows.
    return Drive(street, speed / 3.6f) && (end || Manoeuvre(goal, entry));
}

bool Driver::Manoeuvre(const GroundPose& goal, BayEntry entry) {
    std::vector<Leg> legs = PlanManoeuvre(*measures, measures->Pose(), goal, entry);
    // No legs means that no way was found. A leg that fails ends the manoeuvre, since the next
    // would start from the wrong place.
    return !legs.empty() && std::ranges::all_of(legs, [&](const Leg& leg) {
        return Drive(leg, std::min(speed / 3.6f, haste * (leg.isBackwards ? backingSpeed : yardSpeed)));
    });
}

bool Driver::Drive(const Leg& leg, float topSpeed) {
    constexpr float stuckSeconds = 4, longestWait = 120;
    wasBackwards = leg.isBackwards;
    // What the last leg had built up would pull on this one from its first frame.
    steeringTrim = pedalTrim = 0;
    Progress progress(leg);
    progress.MoveTo(measures->Pose().place);
    float reached = std::min(progress.Way(), 0.0f), stuck = 0; // he may have backed up to before the leg
    for (float seconds = 0;; seconds += dt, Step()) {
        progress.MoveTo(measures->Pose().place);
        const float now = std::abs(Velocity());
        // At 1.5 m/s he lets it roll from 0.03 + 0.375, about 0.4 m before the end; faster, from
        // 1.03 m at most.
        if (progress.Left() < 0.03f + std::min(now * now / 6, 1.0f)) break; // he rolls the rest
        if (leavesWheel && leavesWheel()) return LetGo(), true;
        const WayPoint here = progress.Here();
        // The sideways force grows with the square of the speed, so the root of the haste raises
        // it by the haste itself.
        float wanted = std::min({topSpeed, speed / 3.6f, progress.SpeedForBends(now) * std::sqrt(haste)});
        if (keepsRules && !leg.isBackwards)
            wanted = std::min(wanted, progress.SpeedByRules(now, *measures, rushes));
        // The wheels need time to turn, so the bend is read a little ahead: 2.85 m at 10 m/s.
        float soon = progress.Ahead(now * 0.28f + 0.05f).curvature;
        // Where the bend changes sharply within 0.8 m, he goes slowly enough for the wheels to
        // follow.
        if (std::abs(progress.Ahead(0.8f).curvature - here.curvature) > 0.08f)
            wanted = std::min(wanted, haste);
        if (std::abs(here.curvature) > 0.08f) wanted = std::min(wanted, 3.5f * haste);
        if (keepsRules && !leg.isBackwards) Blink(TurnBetween(here.pose.yaw, progress.Ahead(25).pose.yaw));
        Steer(here, soon, leg.isBackwards);
        Pedal(seconds < 0.2f && now < 0.1f ? 0 : wanted, leg.isBackwards); // he sets the wheels first
        // In a junction and across a lane the others may be waiting for him.
        bool isInTheWay =
            progress.Ahead(measures->middle + measures->halfSize.z).isInJunction || std::isinf(here.limit);
        // While he wants to move, the limit is 4 seconds without getting 0.2 m further. While he
        // waits the count runs slower, so that it takes 120 seconds, or 20 where he blocks others.
        stuck += wanted > 0 ? dt : dt * stuckSeconds / (isInTheWay ? longestWait / 6 : longestWait);
        if (progress.Way() > reached + 0.2f) reached = progress.Way(), stuck = 0;
        if (stuck > stuckSeconds || FlatDistance(here.pose.place, measures->Pose().place) > 6)
            return Halt(), false;
    }
    Halt();
    return true;
}

// So far that the car gets this share of its lock. The game bends the way of the stick; a bare car takes it
// as it is.
void Driver::Turn(float share) {
    // The function gets the wheels together with the pedals, so Turn has to come before Pedal in a
    // frame.
    if (hands) return void(turn = share);
    const bool isBent = !Car().Get<Kordyn::AxisCarController>();
    // The inverse power undoes the bend: if that were 2, a share of 0.25 would need the stick at
    // 0.5.
    Push("Horizontal", std::copysign(Pow(std::abs(share), isBent ? 1 / Steering::steerBend : 1), share));
}

// The line's own bend, and as much more as brings the rear axle back onto it within a few lengths.
void Driver::Steer(const WayPoint& point, float curvatureAhead, bool isBackwards) {
    const RigidBody& body = *Car().Get<RigidBody>();
    const GroundPose pose = measures->Pose();
    const float now = std::abs(Velocity());
    const bool isFast = !isBackwards && now > 4;
    const float swing =
        (body.AngularVelocity().y - point.curvature * now) * 0.33f; // unheeded, it makes him weave
    // At speed, what counts is where the rear axle really moves, slip included. A slow car's
    // velocity has no reliable direction, so there the body's heading serves.
    const float course = isFast ? YawOf(body.VelocityAt(pose.place)) + swing : pose.yaw;
    const float aside = Dot(pose.place - point.pose.place, point.pose.Right());
    const float length = std::max(measures->wheelbase * 0.4f, now * 0.6f);
    // One metre to the right of the line with a length of 5, he aims 0.1 radians to the left of
    // it. Backing mirrors this.
    const float headingBack = -Atan(aside / (2 * length)) * (isBackwards ? -1.f : 1.f);
    const float wanted = curvatureAhead + TurnBetween(course, point.pose.yaw + headingBack) *
                                              (isBackwards ? -2.f : 2.f) / length;
    const float lacking = isFast ? wanted - body.AngularVelocity().y / now : 0;
    // At speed a car may turn less than its wheels ask. The trim slowly adds what is lacking, and
    // its bound keeps it from building up when the car cannot follow.
    steeringTrim = isFast ? ClampLength(steeringTrim + lacking * 0.5f * dt, 0.03f) : 0;
    // With a wheelbase of 2.5 m, a bend of 0.1 needs Atan(0.25), about 0.245 radians; with a lock
    // of 0.6 that is a share of 0.41.
    Turn(Atan((wanted + steeringTrim) * measures->wheelbase) / measures->lock);
}

// The brake of a standing car backs it, and the throttle of a backing one pulls it forwards. So at a walking
// pace he slows by lifting his foot, and lets the clutch close at low revs.
void Driver::Pedal(float wanted, bool isBackwards) {
    const float now = Velocity() * (isBackwards ? -1.f : 1.f);
    const float lacking = wanted - now;
    const bool isWalking = now < walkingPace && wanted < walkingPace;
    // The trim learns the pedal that holds the speed. It moves by at most 0.2 a second, but falls
    // faster when he rolls too fast at a walking pace.
    pedalTrim =
        Clamp01(pedalTrim + (isWalking && lacking < 0 ? lacking : ClampLength(lacking, 0.5f) * 0.4f) * dt);
    float push = isWalking ? (lacking > 0 ? leastPedal + pedalTrim * 0.5f : 0) : pedalTrim + lacking * 0.4f;
    if (now < walkingPace && lacking > 0) push = std::max(push, leastPedal);
    // He brakes only when going forwards and more than 0.3 m/s too fast; 2 m/s too fast gives half
    // the brake.
    float brake = !isBackwards && now > 1 && lacking < -0.3f ? -lacking * 0.25f : 0;
    if (isWalking) brake = std::min(brake, leastPedal * 0.8f);
    if (hands) return hands(turn, brake > 0 ? -brake : wanted > 0 ? push : 0, isBackwards);
    // When backing, the two pedals change places. Both are set in each frame, so the one not in
    // use is released.
    Push(isBackwards ? "Brake" : "Throttle", brake > 0 || wanted <= 0 ? 0 : Clamp01(push));
    Push(isBackwards ? "Throttle" : "Brake", Clamp01(brake));
}

void Driver::Halt() {
    // Waits at least 0.2 seconds, and gives up after 10 if the car keeps rolling, on a slope for
    // instance.
    for (float seconds = 0; seconds < 10 && (seconds < 0.2f || std::abs(Velocity()) > 0.02f);
         seconds += dt, Step())
        Pedal(0, false);
    LetGo();
}

// Without this the last values would stay on the sticks and the car would drive on.
void Driver::LetGo() {
    if (hands) return hands(0, 0, wasBackwards);
    for (const char* binding : {"Horizontal", "Throttle", "Brake"}) Push(binding, 0);
}

void Driver::Step() {
    player.Step();
    // The car may vanish during the frame, so this comes before the listeners and the caller use
    // it again.
    if (!measures->car) player.Fail("the car has gone in the middle of a drive");
    stepped.Raise();
    if (!isCalledOff || !isCalledOff()) return;
    // The controls are released before the exception leaves the errand, since nothing after it
    // would do so.
    LetGo();
    throw PlayerFailure("the drive was called off");
}

float Driver::Velocity() const {
    // Negative while backing; sliding sideways does not count.
    return Dot(Car().Get<RigidBody>()->Velocity(), measures->Pose().Forward());
}

} // namespace Lotmark
