/*
 * Measures what it costs to advance 40 animators by one frame. Two generated clips of different
 * swing are blended in a single state machine that all characters share. The timed loop calls
 * Advance directly, so no other part of a frame is counted.
 */
#include "engine/animation/Animator.h"
#include "engine/scene/Scene.h"

#include <benchmark/benchmark.h>

namespace engine {
namespace {

// A clip that turns every one of 22 bones, with a key for each twelfth of a second.
Ref<Clip> Walk(float swing) {
    auto clip = Make<Clip>();
    clip->name = "walk";
    clip->length = 1;
    clip->wrap = ClipWrap::Loop;
    std::string path;
    for (int bone = 0; bone < 22; bone++) {
        // Gives "Bone", "Bone/Bone" and so on, which has to match the chain of children built for
        // each person.
        path += bone ? "/Bone" : "Bone";
        ClipTrack& track = clip->tracks.emplace_back();
        track.path = path;
        track.field = "rotation";
        track.curves.resize(4);
        // Keys 0 to 12 span the whole second. The sine is 0 at both ends, so the loop closes
        // without a jump.
        for (int key = 0; key <= 12; key++) {
            Quaternion turn = Quaternion::Euler(Sin(float(key) * Pi / 6) * swing, 0, 0);
            for (int k = 0; k < 4; k++) track.curves[k].keys.push_back({float(key) / 12, (&turn.x)[k], 0, 0});
        }
    }
    return clip;
}

// Each blends two clips, as between standing and walking.
void FortyCharacters(benchmark::State& state) {
    Registry::DescribeAll();
    scenes.SetActive(scenes.Create("Bench"));
    auto machine = Make<StateMachine>();
    machine->parameters = {{"Forward", ParameterKind::Float, 0.5f}};
    AnimatorState move;
    move.name = "Move";
    move.blendX = "Forward";
    // Forward is 0.5, halfway between the clips at 0 and 1, so neither drops out of the blend.
    move.blend = {{Walk(5), {0, 0}, 1}, {Walk(30), {1, 0}, 1}};
    machine->states = {move};
    std::vector<Handle<Animator>> people;
    for (int i = 0; i < 40; i++) {
        Handle<SceneObject> person = scenes.Active()->Create("Person");
        Handle<SceneObject> bone = person;
        for (int k = 0; k < 22; k++) bone = bone->CreateChild("Bone");
        people.push_back(person->Add<Animator>());
        people.back()->machine = machine;
    }
    for (auto _ : state) {
        for (const Handle<Animator>& animator : people) animator->Advance(0.016f);
    }
}
BENCHMARK(FortyCharacters)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace engine
