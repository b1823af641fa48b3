#include "game/vehicles/physics/TestGround.h"
#include "engine/base/Files.h"
#include "engine/input/DeviceEvents.h"
#include "engine/render/Pictures.h"
#include "engine/render/Quality.h"
#include "game/vehicles/physics/Axles.h"
#include "game/vehicles/physics/wheels/Wheel.h"
#include "tests/support/CoreTest.h"
#include "tests/support/WindowTest.h"

namespace Kordyn {
using namespace engine;
class Look : public Nembrio::WithCore<WindowTest> { public: Look() : WithCore(1280, 720) {} };
TEST_F(Look, Shots) {
    StartCore(R"({"servicesFacade":{}})");
    auto loading = scenes.Load("TestGround", LoadMode::Instead, LoadPriority::High);
    RunUntil([&] { return loading.IsDone(); });
    auto car = scenes.Find<TestGround>()->Car();
    auto cam = AddCamera({0, 3, -8}, {0, 1, 5});
    auto shot = [&](const char* name, Vector3 from, Vector3 to, bool local = false) {
        if (local) { from = car->Transform().ToWorld(from); to = car->Transform().ToWorld(to); }
        cam->SetEnabled(true);
        cam->Transform().SetPosition(from); cam->Transform().LookAt(to);
        cam->near = local ? 0.03f : 0.3f; RunFrames(name[0] == 0x61 ? 25 : 2, 0); (void)WriteBytes(std::string("/tmp/cars_") + name + ".png", WritePng(*Picture()));
        cam->SetEnabled(false);
    };
    cam->SetEnabled(false);
    RunFrames(50);
    shot("a", {0, 2.8f, -7.5f}, {0, 1.2f, 3});
    Quality::Set(3); shot("g", {0, 2.8f, -7.5f}, {0, 1.2f, 3}); shot("h", {24, 3, 20}, {36, 1.2f, 60}); Quality::Set(0);
    shot("b", {0, 60, -50}, {0, 0, 60});
    DeviceEvents::KeyDown(Key::Right);
    RunFrames(10);
    shot("c", {3.6f, 0.7f, 3.6f}, {0, 0.2f, 0.3f}, true);
    shot("d", {-0.37f, 0.68f, -0.22f}, {-0.3f, 0.45f, 1.4f}, true);
    DeviceEvents::KeyUp(Key::Right);
    DeviceEvents::KeyDown(Key::Up);
    RunFrames(200);
    DeviceEvents::KeyUp(Key::Up);
    DeviceEvents::KeyDown(Key::Left);DeviceEvents::GamepadButton("a", true);
    RunFrames(70);
    Vector3 p = car->Transform().Position();
    shot("e", p + Vector3{5, 4, -14}, p);
    shot("f", {100, 3, 600}, {140, 3, 680});
}
}
