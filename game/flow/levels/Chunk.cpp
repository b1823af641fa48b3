/*
 * Loads and unloads one scene beside the others and tracks it in phase. Both answers arrive later,
 * so request numbers the calls and lets outdated load answers be told apart.
 */
#include "game/flow/levels/Chunk.h"

#include "engine/physics/MeshCollider.h"
#include "engine/render/StaticBatch.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(Chunk) {
    c.Base<Component>().FIELD(position).FIELD(scenePath);
}

void Chunk::Load(LoadPriority priority) {
    if (phase != Phase::Unloaded) return;
    phase = Phase::Loading;
    auto finish = [this, asked = ++request](const Answer<Handle<engine::Scene>>& answer) {
        // Unload raises the number too: a load asked as 1 and then unloaded meets 2 here, and its
        // late answer changes nothing.
        if (asked != request) return;
        phase = answer.Succeeded() ? Phase::Loaded : Phase::Failed; // the engine has logged why
        if (IsLoaded()) ChunkLoaded.Raise(this);
    };
    scenes.Load(scenePath, LoadMode::Beside, priority).Then(this, finish);
}

void Chunk::Unload() {
    if (phase != Phase::Loaded && phase != Phase::Loading) return;
    phase = Phase::Unloading;
    ++request;
    scenes.Unload(scenePath).Then(this, [this](const Answer<>&) { phase = Phase::Unloaded; });
}

void Chunk::GetChunkPosition() {
    std::vector<Handle<MeshCollider>> colliders = Object().GetAllBelow<MeshCollider>();
    if (colliders.empty()) return;
    Vector3 sum;
    for (const Handle<MeshCollider>& collider : colliders) sum += collider->Bounds().centre;
    // The plain mean of the centres: 0 and 30 give 15. Without colliders the old position stays.
    position = sum / float(colliders.size());
}

void Chunk::Combine() {
    JoinStatic(Object());
}

} // namespace Lotmark
