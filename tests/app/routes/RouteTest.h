/*
 * Starts missions for the route and parking tests and puts the car where a test wants it, without
 * driving. The constructor listens to the game's events, which feed the count of wins and the flag
 * that WaitForStart reads. StartSmallLevel writes a scene of its own and then goes through
 * StartLevel like the ready-made levels. The lookups at the end dereference what they find, so
 * they need a loaded level that holds such an object.
 */
#pragma once

#include "engine/physics/RigidBody.h"
#include "framework/missions/objectives/ObjectivesComponent.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/common/properties/SharedProperties.h"
#include "game/garage/rental/RentCarTimer.h"
#include "game/missions/finish/ParkingProperties.h"
#include "game/missions/finish/PrecisionParkingElement.h"
#include "game/missions/finish/VehicleVisualPlacement.h"
#include "game/missions/objectives/LotmarkTargetTimeObjective.h"
#include "game/missions/waypoints/Waypoint.h"
#include "game/missions/waypoints/WaypointController.h"
#include "game/world/gps/GPSPlayerCar.h"
#include "game/world/triggers/WaypointVisual.h"
#include "tests/app/flow/FlowTest.h"

namespace Lotmark {

// The player in a mission that has started.
class RouteTest : public FlowTest {
protected:
    RouteTest() {
        subscriptions.push_back(GameplayEvents::GameStarted.Add([this] { hasStarted = true; }));
        subscriptions.push_back(GameplayEvents::GameFinished.Add([this] { ++wins; }));
        // The override is decided anew whenever a vehicle loads: on in a mission, off in the open
        // world. A value set by a test lasts only until the next vehicle.
        subscriptions.push_back(GameplayEvents::VehicleLoaded.Add(
            [] { LotmarkMission::overrideRequirements = !Moment::isOpenWorld; }));
    }

    void StartLevel(const std::string& level, const std::string& car = "") {
        // The calls below dereference the gameplay state, so the game has to be running first. The
        // car type is set before loading, and an empty one replaces the choice of an earlier
        // level.
        if (!GameplayState::Instance()) DriveOff();
        Gameplay::RentCarTimer::Instance().Prolong(3600);
        GameplayState::Instance()->SetMissionCarType(car);
        GameplayState::LoadLevel(level);
        WaitForStart();
    }

    void WaitForStart() {
        // Cleared before waiting, so that the start of an earlier level is not taken for this one.
        // If the game reports its start during the wait, OnGameStarted is not called a second
        // time.
        hasStarted = false;
        WaitForLevel();
        if (!hasStarted) GameplayState::Instance()->OnGameStarted(); // skips the countdown
        player.Wait(0.6);
    }

    // A level of these objects, which stand in the axes of the school yard. The car starts 20 m before them.
    void StartSmallLevel(const std::string& objects, const std::string& car = "hatch") {
        if (!GameplayState::Instance()) DriveOff();
        // The mission is registered once and shared by later small levels, with its limit of 600 s
        // and its record. Only the scene file is written anew on each call.
        if (!LevelsConfigHelper::GetMission("first")) {
            auto goals = engine::Make<Nembrio::Missions::ObjectivesComponent>();
            auto limit = engine::Make<LotmarkTargetTimeObjective>();
            limit->timeLimit = 600;
            goals->AddObjective(limit);
            AddLevel("first", "SchoolYard.yard")->AddComponent(goals);
        }
        engine::Vector3 at = PlaceOf("SchoolYard.yard");
        // The yard's object is the parent of the given ones, so their positions count from the
        // yard's origin. With the yard at z = 100 the car starts at z = 80.
        AddContent("Levels/first.scene.xml", engine::Format(R"(<scene><use template="Missions/Settings"/>
            <object name="Start" position="{0} 0.01 {2}"><CarPlacement/></object>
            <object name="Yard" position="{0} 0 {1}">{3}</object></scene>)",
                                                            at.x, at.z, at.z - 20, objects));
        StartLevel("first", car);
    }

    static void PutCar(const engine::Vector3& place, const engine::Quaternion& heading) {
        // The centimetre keeps the wheels from starting inside the ground.
        Car()->PlaceAt(place + engine::Vector3::Up() * 0.01f, heading);
    }

    // Seen from where the cab belongs.
    static void PutCarInto(const VehicleVisualPlacement& bay, const engine::Vector3& off = {},
                           float turn = 0) {
        // The offset runs along the outline's own axes, so {0, 0, -1} is one metre short of the
        // place whichever way the bay faces. The turn is in degrees about the vertical.
        const engine::Transform& outline = bay.CabOutline()->Transform();
        PutCar(outline.ToWorld(off), outline.Rotation() * engine::Quaternion::Euler(0, turn, 0));
    }

    // The car jumps there, so it touches nothing on the way. Nothing here checks that the waypoint
    // was visited: a stop that takes longer than the given seconds stays open.
    void Visit(int index, double seconds = 0.2) {
        engine::Handle<Waypoint> point = Point(index);
        if (auto shape = point->Get<VehicleVisualPlacement>())
            PutCarInto(*shape);
        else
            PutCar(point->Center(), point->Transform().Rotation());
        player.Wait(seconds);
    }

    static WaypointController& Route() { return *engine::scenes.Find<WaypointController>(); }
    static engine::Handle<Waypoint> Point(int index) { return Route().GetElement<Waypoint>(index); }
    static VehicleVisualPlacement& Bay() {
        return *engine::scenes.Find<PrecisionParkingElement>()->Get<VehicleVisualPlacement>();
    }
    static LotmarkMission& Mission() { return *LevelsConfigHelper::LoadedMission(); }
    static float Precision() { return ParkingProperties::Precision()->Value(); }
    static bool Shows(std::string_view window) { return !Core::UI()->GetWindow(window)->IsHidden(); }

    // Missions won since the test began. Starting another level does not reset it.
    int wins = 0;

private:
    bool hasStarted = false;
};

} // namespace Lotmark
