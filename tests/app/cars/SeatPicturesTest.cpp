/*
 * Saves pictures from the seat and from outside for the catalogue's vehicles in set traffic
 * situations, by day and by night, and also during a look round with the mouse and while towing.
 * ShowAll picks two fitting lanes, then hands Show a small driving routine for each moment; Show
 * runs it and goes through the views. Hour and vehicle are kept as members because they become
 * part of the picture names. Nothing is asserted, so the result has to be looked at.
 */
#include "engine/input/DeviceEvents.h"
#include "engine/render/Quality.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/missions/generation/GeneratedMissionSpawner.h"
#include "game/vehicles/towing/TowController.h"
#include "game/world/weather/DayNightCycle.h"
#include "game/world/weather/RainSystem.h"
#include "game/world/weather/WeatherManager.h"
#include "tests/app/life/LifeTest.h"

namespace Lotmark {

using namespace engine;
using TrafficSystem::Direction;
using TrafficSystem::LightState;

namespace {

// What is seen from each vehicle in each view: look at build/play/pictures/seats after a change.
class LongSeatPictures : public LifeTest {
protected:
    LongSeatPictures() {
        // A static flag, set before the game starts so that no generated missions get into the
        // pictures.
        GeneratedMissionSpawner::disableMissionGenerator = true;
        Screen::SetResolution(640, 360, false);
    }

    void ShowAll(const std::string& newHour, float newTime) {
        hour = newHour;
        time = newTime;
        DriveOffAlone();
        Quality::Set("Medium");
        // The lane has to serve several moments: it needs lights that can turn red, a turn to each
        // side, and enough points for a van and the vehicle in front of it.
        lane = FindLane([](TrafficSystem::TrafficLineGroup& each) {
            return each.points.size() > 12 && !each.crossing->allwaysGreen &&
                   LaneAfter(each, Direction::Left) && LaneAfter(each, Direction::Right);
        });
        // Compares the direct distance with the lane's own length to leave out bends. A lane 200 m
        // long needs ends more than 169.8 m apart.
        straight = FindLane([](TrafficSystem::TrafficLineGroup& each) {
            const Vector3 from = each.points.front()->Position(), to = each.points.back()->Position();
            return Distance(from, to) > 120 && Distance(from, to) > 0.999f * each.lineDistance - 30;
        });
        for (const std::string& id : VehiclesInfo::GetAllIDs()) {
            vehicle = id;
            Take(id);
            Weather::RainSystem::Instance()->customStormSteering = true; // so that it stays dry
            // What moves in the cabin moves only while one sits there.
            for (bool isSeated : {false, true}) {
                // Show expects its first view to be active already, so this has to agree with the
                // first entries of its two lists.
                View(isSeated ? "cabin" : "back");
                Show("0-at-lights", isSeated, [this] { StandAtLights(); });
                Show("1-left", isSeated, [this] { TurnTo(Direction::Left); });
                Show("2-right", isSeated, [this] { TurnTo(Direction::Right); });
                Show("3-backing", isSeated, [this] { BackTowardsAVan(); });
                Show("4-at-40", isSeated, [this] { DriveAt(40); });
                Show("5-at-80", isSeated, [this] { DriveAt(80); });
            }
        }
    }

    // From the seat, before, during and after a look to the side and up.
    void LookRound() {
        DriveOffAlone();
        for (const std::string& id : VehiclesInfo::GetAllIDs()) {
            vehicle = id;
            Take(id);
            View("cabin");
            TakeView("looks/" + id + "-0-before");
            DeviceEvents::MouseMove({320, 100});
            DeviceEvents::MouseDown(MouseButton::Left, {320, 100});
            // Twenty frames of 4 and 3 pixels lead from (320, 100) to (400, 160), the point where
            // the button is released below. Moving in steps gives the camera a drag to follow
            // instead of one jump.
            for (int i = 1; i <= 20; ++i)
                DeviceEvents::MouseMove({320.f + 4 * i, 100.f + 3 * i}), player.Step();
            TakeView("looks/" + id + "-1-held");
            DeviceEvents::MouseUp(MouseButton::Left, {400, 160});
            TakeView("looks/" + id + "-2-after");
        }
    }
    void Tow() {
        DriveOffAlone();
        Take("pickup");
        PutAhead("Cars/Towable", -5.6f);
        player.Wait(0.5);
        for (const char* moment : {"0-alone", "1-towing"}) {
            for (std::string_view view : {"cabin", "Hood", "back", "top", "Tailcam", "front"}) {
                View(view);
                player.Wait(1);
                TakeView(Format("towing/{0}-{1}", view, moment));
            }
            // Hooking at the end of the round makes the first set of views show the pickup alone
            // and the second show it with the car behind.
            Car()->GetBelow<Kordyn::TowController>()->HookApply();
            player.Wait(2);
        }
    }

private:
    void TakeView(const std::string& name) {
        player.Wait(0.3);
        for (int mirror = 0; mirror < 3; ++mirror) player.Picture("seats/" + name);
    }
    // Must be entered with the first view of its list active, and puts that view back at the end,
    // so calls can follow one another. The drive runs before any picture, and all views then show
    // the situation it ended in.
    void Show(const std::string& moment, bool isSeated, const std::function<void()>& drive) {
        // Set again for each moment, so that the light doesn't depend on how long the earlier
        // drives took.
        Weather::WeatherManager::Instance()->dayNightCycle->SetCurrentTime(time);
        Road().DisableAllBehaviours();
        drive();
        const auto views = isSeated ? std::vector<std::string_view>{"cabin", "Hood"}
                                    : std::vector<std::string_view>{"back", "top", "Tailcam", "front"};
        for (std::string_view view : views) {
            if (view != views.front()) {
                View(view);
                player.Step(2);
                // Puts the camera at its goal at once; otherwise the picture could show it on its
                // way from the former view.
                PlayersCar::Camera()->CameraBehaviour()->SetInPlaceImmediately();
            }
            const std::string name = Format("seats/{0}-{1}-{2}-{3}", hour, vehicle, view, moment);
            for (int mirror = 0; mirror < (view == "cabin" ? 3 : 1); ++mirror) player.Picture(name);
        }
        View(views.front());
        player.Step();
    }

    // In the lane, with the nose so many metres before its stop line.
    void StandBeforeLine(float metres) {
        const Box& car = Car()->totalBounds;
        constexpr float lineBeforeEnd = 5;
        // The offset counts from the lane's last point. For 1 m and a nose 2 m ahead of the origin
        // it is -5 - 1 - 2 = -8, so the nose ends at -6, 1 m before the line. The height of 0.05
        // keeps the wheels from starting inside the road.
        StandAt(*lane->points.back(), {0, 0.05f, -lineBeforeEnd - metres - car.Max().z});
        player.Wait(1);
    }
    void StandAtLights() {
        HoldLight(lane, LightState::Red);
        StandBeforeLine(1);
        player.Wait(1);
    }
    void TurnTo(Direction direction) {
        HoldLight(lane, LightState::Green);
        StandBeforeLine(8);
        const float before = GroundPose::Of(Car()->Object()).yaw;
        const auto& point = *LaneAfter(*lane, direction)->points[1];
        driver.speed = 35;
        // Ends the drive once the vehicle has turned more than 45 degrees, so the pictures show it
        // in the middle of the bend rather than in the next lane.
        driver.leavesWheel = [&] {
            return std::abs(TurnBetween(before, GroundPose::Of(Car()->Object()).yaw)) > ToRadians(45);
        };
        driver.DriveThrough(
            {{point.Position(), YawOf(Quaternion::Euler(point.cachedGlobalRotation) * Vector3::Forward())}});
        // The function holds a reference to a local variable and has to be removed before this
        // method returns.
        driver.leavesWheel = nullptr;
    }
    void BackTowardsAVan() {
        StandBeforeLine(12);
        const Box& car = Car()->totalBounds;
        Put({lane}, 2, Van);
        // Measured from the lane point whose index is also given for the van: with a tail 2 m
        // behind the origin, the origin goes to 8 m and the tail to 6 m. Holding the brake from a
        // standstill then backs the vehicle up.
        StandAt(*lane->points[2], {0, 0.05f, 6 - car.Min().z});
        player.Wait(1);
        player.Hold("Brake", 1.2);
    }
    void DriveAt(float kmh) {
        // Starting one vehicle length past the point keeps the tail of a long vehicle on the lane
        // too.
        StandAt(*straight->points[1], {0, 0.05f, Car()->totalBounds.size.z});
        player.Wait(0.5);
        Roll(kmh, 1.2);
    }

    std::string hour, vehicle;
    float time = 0;
    Lane lane, straight;
};

TEST_F(LongSeatPictures, ByDay) {
    ShowAll("day", 0.2f);
}

TEST_F(LongSeatPictures, ByNight) {
    ShowAll("night", 0.6f);
}

TEST_F(LongSeatPictures, AfterALookRound) {
    LookRound();
}

TEST_F(LongSeatPictures, WithACarOnTheHook) {
    Tow();
}

} // namespace

} // namespace Lotmark
