/*
 * Measures 30 agents that walk on a mesh shaped like a square ring. Two hooks in the BeforeLate
 * stage of the frame take the time between them and share it through the globals. The benchmark's
 * own time covers whole frames, while median_ms covers only the stretch between the hooks.
 */
#include "engine/navigation/NavigationAgent.h"
#include "engine/navigation/NavigationMesh.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scene.h"

#include <benchmark/benchmark.h>

namespace {

using namespace engine;

double start = 0;
std::vector<double> times; // milliseconds

double Milliseconds() {
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch())
        .count();
}

// 30 people on the pavements around a block of 100 m.
void CrowdOfATown(benchmark::State& state) {
    Registry::DescribeAll();
    scenes.SetActive(scenes.Create("Town"));
    std::vector<Vector3> corners;
    std::vector<std::uint32_t> indices;
    auto add = [&](float x, float z, float width, float depth) {
        auto first = std::uint32_t(corners.size());
        for (Vector3 corner :
             {Vector3{x, 0, z}, {x, 0, z + depth}, {x + width, 0, z + depth}, {x + width, 0, z}}) {
            corners.push_back(corner);
        }
        // Two triangles for each rectangle. The offset is needed because all rectangles share one
        // list of corners.
        for (std::uint32_t i : {0, 1, 2, 0, 2, 3}) indices.push_back(first + i);
    };
    // Two strips take the full 100 m, and the other two fill z from 5 to 95, so they meet without
    // overlapping.
    add(0, 0, 100, 5);
    add(0, 95, 100, 5);
    add(0, 5, 5, 90);
    add(95, 5, 5, 90);
    NavigationMesh::Bake(corners, indices)->Use();
    std::vector<Handle<NavigationAgent>> walkers;
    for (int i = 0; i < 30; ++i) {
        Handle<SceneObject> object = scenes.Active()->Create("Walker");
        object->Transform().SetPosition({float(i) * 3 + 2, 0, float(i % 2) * 2 + 1.5f});
        walkers.push_back(object->Add<NavigationAgent>());
    }
    times.reserve(100000);
    Frame::Add(Frame::BeforeLate, -1, [] { start = Milliseconds(); });
    Frame::Add(Frame::BeforeLate, 1, [] { times.push_back(Milliseconds() - start); });
    int frame = 0;
    for (auto _ : state) {
        // True in frames 1, 1001 and 2001, which send the walkers to x = 97, 2 and 97 again, so
        // that they keep crossing the block.
        if (++frame % 1000 == 1) {
            for (std::size_t i = 0; i < walkers.size(); ++i) {
                walkers[i]->SetDestination({frame % 2000 == 1 ? 97.0f : 2.0f, 0, float(i) * 3 + 2});
            }
        }
        Frame::Run(0.02);
    }
    // Puts only the middle element in its place, which is all a median needs.
    std::ranges::nth_element(times, times.begin() + times.size() / 2);
    state.counters["median_ms"] = times[times.size() / 2];
}
BENCHMARK(CrowdOfATown)->Unit(benchmark::kMillisecond)->Iterations(3000);

} // namespace
