/*
 * Measures the physics step of a town full of houses, triggers, cars and walkers, and then a
 * single short ray. BuildTown sets everything up and lets it run for a while before StepOfATown
 * adds its timing hooks. The hooks, the replaced malloc and the benchmark share the globals for
 * times and allocations. SuspensionRay builds nothing itself: it casts into the town left by
 * StepOfATown, which is registered before it.
 */
#include "engine/base/Clock.h"
#include "engine/physics/BoxCollider.h"
#include "engine/physics/CapsuleCollider.h"
#include "engine/physics/PhysicsSettings.h"
#include "engine/physics/Queries.h"
#include "engine/physics/RoadWheel.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scene.h"

#include <benchmark/benchmark.h>

// The allocator of glibc under its inner name. The malloc below needs it, as calling malloc there
// would recurse without end.
extern "C" void* __libc_malloc(std::size_t size);

namespace {

std::int64_t allocations = 0;
std::vector<double> stepTimes; // milliseconds
double stepStart = 0;

} // namespace

// Counts what the libraries below take too.
extern "C" void* malloc(std::size_t size) {
    // The usual operator new comes through here as well; calloc and realloc are functions of their
    // own and are not counted.
    ++allocations;
    return __libc_malloc(size);
}

namespace {

using namespace engine;

// Initialised before main, so that the module is known when DescribeAll runs.
[[maybe_unused]] const bool hasModule = Registry::AddModule("bench", "", "Bench");

Handle<SceneObject> At(const Vector3& position, const char* name) {
    Handle<SceneObject> object = scenes.Active()->Create(name);
    object->Transform().SetPosition(position);
    return object;
}

Handle<BoxCollider> Box(const Vector3& position, const Vector3& size, const char* name) {
    Handle<BoxCollider> box = At(position, name)->Add<BoxCollider>();
    box->SetSize(size);
    return box;
}

// Does to its body what the player's car does: four rays, and forces where they hit.
class Player : public Component {
    DESCRIBED(Player)

public:
    void OnPhysicsStep() override {
        Handle<RigidBody> body = Get<RigidBody>();
        for (Vector3 place :
             {Vector3{-0.7f, 0, 1.5f}, {0.7f, 0, 1.5f}, {-0.7f, 0, -1.5f}, {0.7f, 0, -1.5f}}) {
            Vector3 from = Transform().ToWorld(place), up = Transform().Up();
            RayHit hit;
            // BuildTown puts the ground alone on layer 4. A wheel with no ground within 0.6 gets
            // no force.
            if (!Raycast(from, -up, 0.6f, {.layers = LayerMask::Of(4)}, hit)) continue;
            // A spring less its damping: at distance 0.5 and at rest the load is 20000 * 0.1 =
            // 2000, and rising at 0.5 m/s takes 1500 off that.
            float load = 20000 * (0.6f - hit.distance) - 3000 * Dot(body->VelocityAt(from), up);
            body->AddForceAt(hit.normal * load, from);
            body->AddForceAt(Transform().Forward() * 200, hit.point);
        }
        // Runs through 1000 to 1009 with the step number, so the mass changes from one step to the
        // next.
        body->SetMass(1000 + float(PhysicsStep() % 10));
    }
};
DESCRIBE(Player) {
    c.Name("Player").Base<Component>();
}

class Walker : public Component {
    DESCRIBED(Walker)

public:
    // At 0.02 s a frame this is 1.4 m/s, a walking pace.
    void OnFrame() override { Transform().Move({0.028f, 0, 0}); }
};
DESCRIBE(Walker) {
    c.Name("Walker").Base<Component>();
}

void BuildTraffic() {
    for (int i = 0; i < 20; ++i) {
        // Five cars to a row, 40 m apart: car 7 stands at x = 90, z = 50. These places are also
        // centres of triggers, so each car starts inside one.
        Handle<SceneObject> car = At({float(i % 5) * 40 + 10, 0.6f, float(i / 5) * 40 + 10}, "Car");
        Handle<BoxCollider> box = car->Add<BoxCollider>();
        box->SetSize({1.6f, 0.6f, 4});
        box->SetCentre({0, 0.4f, 0});
        car->Add<RigidBody>()->SetMass(1200);
        for (Vector3 place :
             {Vector3{-0.75f, 0, 1.3f}, {0.75f, 0, 1.3f}, {-0.75f, 0, -1.3f}, {0.75f, 0, -1.3f}}) {
            Handle<SceneObject> child = car->CreateChild("Wheel");
            child->Transform().SetLocalPosition(place);
            Handle<RoadWheel> wheel = child->Add<RoadWheel>();
            wheel->SetMotorTorque(30);
            // All four wheels drive, but only the front pair steers.
            if (place.z > 0) wheel->SetSteerAngle(25);
        }
        car->Get<RigidBody>()->SetDrag(0.1f);
    }
}

void BuildTown() {
    Registry::DescribeAll();
    scenes.SetActive(scenes.Create("Town"));
    // One metre thick with its centre at -0.5, so the top lies at height 0.
    Box({700, -0.5f, 700}, {3000, 1, 3000}, "Ground")->Object().SetLayer(4);
    for (int i = 0; i < 5000; ++i) Box({float(i % 70) * 20, 1, float(i / 70) * 20}, {3, 2, 3}, "House");
    for (int i = 0; i < 200; ++i) {
        Box({float(i % 15) * 20 + 10, 1, float(i / 15) * 20 + 10}, {8, 2, 8}, "Trigger")->SetTrigger(true);
    }
    BuildTraffic();
    Handle<SceneObject> player = At({10, 1, 5}, "Player");
    player->Add<BoxCollider>()->SetSize({1.5f, 0.5f, 4});
    player->Add<RigidBody>();
    player->Add<Player>();
    for (int i = 0; i < 30; ++i) {
        Handle<SceneObject> walker = At({float(i) * 5, 1, 5}, "Walker");
        walker->Add<CapsuleCollider>()->SetTrigger(true);
        // Kinematic, because Walker moves the object itself and forces must not.
        walker->Add<RigidBody>()->SetKinematic(true);
        walker->Add<Walker>();
    }
    for (int i = 0; i < 100; ++i) {
        Box({float(i % 10) * 20 + 5, 0.25f, float(i / 10) * 20 + 5}, {0.5f, 0.5f, 0.5f}, "Prop")
            ->Object()
            .Add<RigidBody>();
    }
    // Ten simulated seconds, in which what was dropped can come to rest before anything is
    // measured.
    for (int i = 0; i < 500; ++i) Frame::Run(0.02);
}

double Milliseconds() {
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch())
        .count();
}

// The median step with its contact and trigger hooks, and the heap allocations of a whole frame.
void StepOfATown(benchmark::State& state) {
    BuildTown();
    // Room for far more than the 2000 frames, since a growing vector would add to the allocations
    // being counted.
    stepTimes.reserve(100000);
    Frame::Add(Frame::StepBegin, 1000, [] { stepStart = Milliseconds(); });
    // The late order lets the other hooks at the end of the step run first, so that their time is
    // included.
    Frame::Add(Frame::StepEnd, 1000, [] { stepTimes.push_back(Milliseconds() - stepStart); });
    std::int64_t before = allocations;
    for (auto _ : state) Frame::Run(0.02);
    // Shared out over the steps timed, which are as many as the frames while each frame makes one
    // step.
    state.counters["allocations"] = double(allocations - before) / double(stepTimes.size());
    std::ranges::nth_element(stepTimes, stepTimes.begin() + stepTimes.size() / 2);
    state.counters["median_ms"] = stepTimes[stepTimes.size() / 2];
}
BENCHMARK(StepOfATown)->Unit(benchmark::kMillisecond)->Iterations(2000);

void SuspensionRay(benchmark::State& state) {
    RayHit hit;
    float x = 0;
    for (auto _ : state) {
        x += 0.37f;
        // Starts over long before the ground ends at 2200. From height 0.5 the ray reaches down to
        // -0.1 and so meets the top at 0.
        if (x > 1000) x = 0;
        benchmark::DoNotOptimize(
            Raycast({x, 0.5f, x}, Vector3::Down(), 0.6f, {.layers = LayerMask::Of(4)}, hit));
    }
}
BENCHMARK(SuspensionRay)->Unit(benchmark::kMicrosecond);

} // namespace
