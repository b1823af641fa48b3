/*
 * Gives tests a loaded open world with a raised limit of people and birds, and short ways to move
 * the player's car about in it. DriveOffInto raises the limits before it plays level00 and then
 * goes to the spot; GoTo, Roll, PutAhead and View work on the car that is there afterwards.
 */
#pragma once

#include "engine/render/Quality.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/LotmarkCamera.h"
#include "tests/app/traffic/TrafficTest.h"

namespace Lotmark {

// The open world on a machine that can afford all its people and birds.
class LifeTest : public TrafficSystem::TrafficTest {
protected:
    void DriveOffInto(std::string_view spot) {
        DriveOff();
        AllowLife(30);
        Play("level00");
        GoTo(spot);
    }
    static void AllowLife(int people) {
        // A copy is changed and written back whole, so the tier's other settings stay as they
        // were.
        auto tier = Performance::PerformanceConfigNode::CurrentTier();
        tier.maxPedestrians = people;
        tier.maxBirds = 20;
        Performance::PerformanceModule::Current().currentTier = tier;
    }
    // Metres and degrees in the spot's axes.
    void GoTo(std::string_view spot, const engine::Vector3& offset = {}, float turn = 0) {
        const engine::Transform& place = Places::Find(spot)->Transform();
        Car()->PlaceAt(place.ToWorld(offset), place.Rotation() * engine::Quaternion::Euler(0, turn, 0));
        player.Wait(0.5);
        player.WaitUntil("the chunks", [] { return ChunksLoader::chunksLoaded; });
    }
    // The car keeps this speed, whatever would slow it.
    void Roll(float kmh, double seconds) {
        // The speed is pushed anew before each step. With kmh at 0 this holds the car still.
        for (double end = engine::GameTime() + seconds; engine::GameTime() < end; player.Step()) Push(kmh);
    }
    static engine::Handle<engine::SceneObject> PutAhead(std::string_view path, float metres) {
        const engine::Transform& car = Car()->Transform();
        // Counted from the car's origin, not from its nose.
        return engine::resources.Load<engine::Template>(path)->Create(car.ToWorld({0, 0.02f, metres}),
                                                                      car.Rotation());
    }
    static void View(std::string_view id) {
        PlayersCar::Camera()->CameraController().SetRelativePosition(id);
    }
};

} // namespace Lotmark
