/*
 * Gives tests of the controls a running game without a level, and shorthand for fingers and
 * speeds. Enter has to come first: it starts the game, lays the ground and gives the first car, on
 * which the handles used by the rest depend. Input goes in as device events, passes through the
 * game's own steering, and is read back from the controller or from the car's movement. Give may
 * be called again at any time for a fresh car, which replaces those handles.
 */
#pragma once

#include "engine/input/DeviceEvents.h"
#include "engine/physics/BoxCollider.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/IUIService.h"
#include "game/common/GameplayEvents.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/controls/SteeringModule.h"
#include "game/controls/TouchScreenCarController.h"
#include "game/controls/hud/SteeringHud.h"
#include "game/flow/states/GameplayState.h"
#include "game/garage/rental/RentCarTimer.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "tests/support/player/PlayerTest.h"
#include "tests/support/player/Sight.h"

namespace Lotmark {

using namespace engine;

// The gameplay state without a level: the player's car on a wide plane, and the delivered controls.
class ControlsTest : public PlayerTest {
protected:
    void Enter() {
        StartCoreWith(R"({"states": {"initialState": "gameplay", "states": [{"identifier": "gameplay",
            "type": "Lotmark.GameplayState", "scenes": ["Scenes/Gameplay"], "showLoadingWindow": false}]}})");
        player.WaitUntil("the game", [] { return !Core::States()->IsSwitchingState(); });
        steering = Steering::SteeringModule::Instance();
        Handle<SceneObject> ground = Create("Ground");
        ground->SetLayer(Layers::Find("Chanks"));
        ground->Add<BoxCollider>()->SetSize({4000, 2, 4000});
        // The slab is 2 m thick around -1, so its top lies at height 0.
        ground->Get<BoxCollider>()->SetCentre({0, -1, 0});
        Give("hatch");
    }
    void Give(const std::string& id) {
        // The vehicle sits below the root of its template, so the parent is destroyed, or the rest
        // of the old car would stay.
        if (vehicle) vehicle->Object().Parent()->DestroyNow();
        vehicle = resources.Load<Template>("Cars/Templates/" + id + "/Normal/Car")
                      ->Create()
                      ->GetBelow<CompoundVehicle>();
        controller = vehicle->Get<Steering::TouchScreenCarController>();
        Gameplay::RentCarTimer::Instance().Prolong(3600); // or the rental is over at once
        GameplayState::Instance()->SetVehicleInfo(VehiclesInfo::GetItem(id));
        // The game learns the vehicle's info first, then the vehicle, and only then that the game
        // has started.
        GameplayState::Instance()->OnVehicleLoaded(vehicle);
        GameplayEvents::GameStarted.Raise();
        player.Wait(2);
    }
    void Show(const std::string& type) {
        steering->ChooseSteeringType(type);
        steering->UsesScreenControls->SetValue(true);
        player.Step(2);
    }

    static Handle<SceneObject> Control(std::string_view name) {
        return Core::UI()->GetWindow<Steering::UI::SteeringHud>()->Object().FindBelow(name);
    }
    static Rect AreaOf(std::string_view control) {
        return Sight::AreaOf(*Control(control)->Get<RectTransform>());
    }
    static Vector2 PlaceOf(std::string_view control) { return AreaOf(control).Centre(); }
    // Each finger event is followed by a frame, so the controls see a press, a move and a release
    // one after another, not all at once.
    void Down(Vector2 place, int finger = 0) { DeviceEvents::FingerDown(finger, place), player.Step(); }
    void Move(Vector2 place, int finger = 0) { DeviceEvents::FingerMove(finger, place), player.Step(); }
    void Up(Vector2 place, int finger = 0) { DeviceEvents::FingerUp(finger, place), player.Step(); }
    void Tap(Vector2 place) { Down(place), Up(place); }
    void Drag(Vector2 from, Vector2 to) { Down(from), Move(Lerp(from, to, 0.5f)), Move(to), Up(to); }

    // Only the speed along the car's nose counts: 10 m/s forward give 36, and reversing gives a
    // negative value.
    float Kmh() const { return Dot(vehicle->Body()->Velocity(), vehicle->Transform().Forward()) * 3.6f; }
    // Gives up after 1000 frames without failing, so a caller that needs the speed has to check
    // the time or the speed itself.
    float SecondsTo(float kmh) {
        int frames = 0;
        for (; Kmh() < kmh && frames < 1000; ++frames) player.Step();
        return float(frames * Player::frameTime);
    }

    Handle<Steering::SteeringModule> steering;
    Handle<CompoundVehicle> vehicle;
    Handle<Steering::TouchScreenCarController> controller;
};

} // namespace Lotmark
