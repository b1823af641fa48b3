/*
 * Measures two pieces of per-frame work: finding and listing what a camera sees in a large scene,
 * and advancing and writing a full particle system. Both go through StartEngine, so either can run
 * alone or after the other in the one shared scene. The town is built once and stays, while the
 * rain is destroyed at the end of its function. The lists and buffers live outside the measured
 * loops and are reused from frame to frame.
 */
#include "bench/support/Allocations.h"
#include "engine/base/Files.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshHolder.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/drawing/DrawList.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scene.h"

#include <benchmark/benchmark.h>

namespace engine {
namespace {

void StartEngine() {
    // The static's initializer runs on the first call only, so repeated calls of a benchmark
    // function by the library create no second "Bench" scene.
    static const bool isStarted = [] {
        Registry::DescribeAll();
        folders.content = {"content"};
        scenes.SetActive(scenes.Create("Bench"));
        return true;
    }();
    benchmark::DoNotOptimize(isStarted);
}

// A town of 20,000 renderers with 120 meshes and 3 materials, of which the camera sees about 3,000; 300 of
// them move, and 64 other meshes change in every frame.
struct Town {
    Town() {
        StartEngine();
        std::vector<Ref<Mesh>> meshes;
        for (int i = 0; i < 120; i++) meshes.push_back(Mesh::Cube()->Copy());
        std::vector<Ref<Material>> materials;
        for (int i = 0; i < 3; i++) materials.push_back(Make<Material>());
        materials[1]->SetKeyword("SNOW_FEATURE", true);
        materials[2]->SetShader(Shader::Find("carpaint"));
        for (int i = 0; i < 20000; i++) {
            Handle<SceneObject> object = scenes.Active()->Create("House");
            object->Transform().SetPosition({float(i % 200) * 7 - 700, 0, float(i / 200) * 7 - 350});
            // 120 is a multiple of 3, so a mesh always meets the same material: house 121 gets
            // mesh 1 and material 1, just as house 1 does. That makes 120 pairs of mesh and
            // material, not 360.
            object->Add<MeshHolder>()->SetMesh(meshes[std::size_t(i) % meshes.size()]);
            object->Add<MeshRenderer>()->SetMaterial(materials[std::size_t(i) % 3]);
            if (i % 66 == 0) moving.push_back(&object->Transform());
        }
        for (int i = 0; i < 64; i++) skidMarks.push_back(Mesh::Quad()->Copy());
        camera = scenes.Active()->Create("Camera")->Add<Camera>();
        camera->Transform().SetPosition({0, 5, -350});
        camera->far = 440;
        RenderWorld::Update();
    }

    std::vector<Transform*> moving;
    std::vector<Ref<Mesh>> skidMarks;
    Handle<Camera> camera;
};

void CullSortAndBuild(benchmark::State& state) {
    static Town town;
    DrawList list;
    GpuData instances, bones;
    std::vector<std::uint32_t> found;
    auto frame = [&] {
        for (const Ref<Mesh>& marks : town.skidMarks) marks->RecalculateBounds();
        for (Transform* transform : town.moving) transform->Move({0.001f, 0, 0});
        // Update follows the moves and precedes the choice of levels and the culling, so that
        // those work on this frame's positions.
        RenderWorld::Update();
        RenderWorld::ChooseLevels(*town.camera);
        RenderWorld::Cull(Frustum::Of(town.camera->Projection() * town.camera->View()), LayerMask::All(),
                          found);
        list.Clear();
        instances.BeginPicture();
        bones.BeginPicture();
        for (std::uint32_t place : found) list.Add(place, DrawList::KeyOf(RenderWorld::At(place)));
        list.Build(instances, bones);
        RenderWorld::EndPictures();
    };
    for (int i = 0; i < 2; i++) frame(); // lists have grown by then
    {
        // The block ends this object's life before the counters below add entries of their own to
        // the state.
        Allocations allocations(state);
        for (auto _ : state) frame();
    }
    state.counters["in view"] = double(found.size());
    state.counters["draw calls"] = double(list.calls.size());
}
BENCHMARK(CullSortAndBuild)->Unit(benchmark::kMillisecond);

void FiveThousandParticles(benchmark::State& state) {
    StartEngine();
    Handle<ParticleSystem> rain = scenes.Active()->Create("Rain")->Add<ParticleSystem>();
    rain->maxParticles = 5000;
    // At steps of 0.016, a lifetime of 1000 takes 62,500 steps to run out, so in shorter runs the
    // particles emitted at once below all stay alive.
    rain->lifetime = {1000, 1000};
    rain->isInWorld = true;
    rain->gravity = 1;
    rain->Emit(5000);
    GpuData data;
    for (auto _ : state) {
        rain->Advance(0.016f);
        data.BeginPicture();
        rain->Write(data);
    }
    rain->Object().DestroyNow();
}
BENCHMARK(FiveThousandParticles)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace engine
