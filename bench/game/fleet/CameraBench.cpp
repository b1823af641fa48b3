#include "bench/game/Driving.h"
#include "bench/support/Allocations.h"
#include "bench/support/RunningCore.h"
#include "engine/input/DeviceEvents.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Quality.h"
#include "engine/render/Screen.h"
#include "game/common/catalogues/VehicleInfo.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/CameraObstaclesDetector.h"
#include "game/vehicles/cameras/LotmarkCamera.h"
#include "game/vehicles/entities/CompoundVehicle.h"

#include <ctime>

namespace OrbitingFollowCamera {

namespace {

using namespace engine;
using Lotmark::PlayersCar;

void RunFrames(int count) {
    for (int i = 0; i < count; ++i) Frame::Run(1 / 60.0);
}

// The game on the test ground, with the car at rest at the start.
CameraController& StartDrive() {
    Lotmark::DriveOff(true);
    for (Key key : {Key::Up, Key::Left}) DeviceEvents::KeyUp(key); // another benchmark may have driven
    Handle<RigidBody> body = PlayersCar::Vehicle()->Get<RigidBody>();
    body->Transform().SetPose({0, 0.42f, 0}, {});
    body->SetVelocity({});
    body->SetAngularVelocity({});
    return PlayersCar::Camera()->CameraController();
}

// What rig and obstacle test do in a frame: at most 100 µs, and no allocation. They follow a point that
// circles the crates, so that the rays often hit.
void FollowAmongObstacles(benchmark::State& state) {
    CameraController& controller = StartDrive();
    CameraBehaviour& rig = *controller.Behaviour();
    Transform& target = scenes.Active()->Create("Target")->Transform();
    Handle<Transform> car = rig.target;
    controller.SetTarget(&target, "default", "back");
    rig.cameraObstacleDetector->SetTransparencyEnabled(false); // that change of materials allocates
    Vector3 crates = scenes.FindObject("Crates")->Transform().Position();
    float degrees = 0;
    double blocked = 0;
    {
        Allocations allocations(state);
        for (auto _ : state) {
            degrees = std::fmod(degrees + 1, 360.0f);
            Quaternion heading = Quaternion::Euler(0, degrees, 0);
            target.SetPose(crates + heading * Vector3{0, 0.6f, 3} + Vector3{2, 0, 0}, heading);
            rig.cameraObstacleDetector->OnFrame();
            rig.OnLateFrame();
            blocked += rig.distanceMax < controller.CurrentRelativePosition()->distanceMax;
        }
    }
    state.counters["share blocked"] = blocked / double(state.iterations());
    rig.cameraObstacleDetector->SetTransparencyEnabled(true);
    controller.SetTarget(car);
}
BENCHMARK(FollowAmongObstacles)->Unit(benchmark::kMicrosecond);

// Milliseconds of the processor so far: x of the main thread, y of all. Without a graphics card the others
// fill the pixels.
Vector2 Spent() {
    auto of = [](clockid_t clock) {
        timespec now;
        clock_gettime(clock, &now);
        return float(now.tv_sec) * 1e3f + float(now.tv_nsec) * 1e-6f;
    };
    return {of(CLOCK_THREAD_CPUTIME_ID), of(CLOCK_PROCESS_CPUTIME_ID)};
}

Vector2 CabinFrame(CameraController& controller, bool hasMirrors) {
    constexpr int frames = 6;
    PlayersCar::Info()->useMirrors = hasMirrors;
    controller.SetRelativePosition("cabin");
    RunFrames(2);
    Vector2 start = Spent();
    RunFrames(frames);
    return (Spent() - start) / frames;
}

// The cabin view in a window, at a level of quality: mirrors may make a frame dearer by a third.
void CabinMirrors(benchmark::State& state) {
    CameraController& controller = StartDrive();
    application.isHeadless = false;
    if (!Screen::Open("Benchmark")) return state.SkipWithError("there is no window");
    Screen::SetVerticalSync(false);
    Quality::Set(int(state.range(0)));
    CabinFrame(controller, true); // shaders are made
    Vector2 without, with;
    for (auto _ : state) {
        without += CabinFrame(controller, false);
        with += CabinFrame(controller, true);
    }
    state.counters["ms without"] = without.y / double(state.iterations());
    state.counters["% dearer"] = 100 * (with.y / without.y - 1);
    state.counters["% on the main thread"] = 100 * (with.x / without.x - 1);
}
BENCHMARK(CabinMirrors)->DenseRange(0, 3)->Iterations(3)->Unit(benchmark::kSecond);

} // namespace

} // namespace OrbitingFollowCamera
