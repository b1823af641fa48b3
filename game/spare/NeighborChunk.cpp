/*
 * Loads and unloads the two scenes of a level chunk and tells the ChunksManager when a chunk is
 * entered. Load starts a routine that requests the buildings and, a moment later, the small
 * things; Unload stops it and drops both.
 */
#include "game/spare/NeighborChunk.h"

#include "engine/physics/Collider.h"
#include "engine/render/StaticBatch.h"
#include "engine/scene/Scene.h"
#include "game/spare/ChunksManager.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(NeighborChunk) {
    c.Base<Component>().FIELD(neighbors).FIELD(sceneName).FIELD(activeAtStart);
}

void NeighborChunk::OnStarted() {
    if (activeAtStart) Load();
}

void NeighborChunk::OnTriggerEnter(Handle<Collider> other) {
    Handle<ChunksManager> manager = ChunksManager::Instance();
    if (!manager) return;
    // While no chunk is active, any collider makes this one the first. After that only the vehicle
    // layer can change it.
    if (!manager->activeChunk) return manager->ChangeChunk(this);
    if (other->Object().Layer() == Layers::Find("Vehicle") && manager->activeChunk.Get() != this)
        manager->ChangeChunk(manager->activeChunk, this);
}

void NeighborChunk::Load() {
    // A routine still under way is ended first, so that two never run at once.
    loading.Stop();
    loading = Start(LoadScenes());
}

Routine NeighborChunk::LoadScenes() {
    Request(buildingsPostfix);
    co_await Seconds(0.01);
    Request(smallPostfix);
}

void NeighborChunk::Request(const char* postfix) {
    std::string name = sceneName + postfix;
    // A scene on its way may not be found among the scenes yet, so the names asked for are
    // remembered to avoid a second load.
    if (std::ranges::count(requested, name) > 0) return;
    requested.push_back(name);
    if (!scenes.Find(name)) scenes.Load(name, LoadMode::Beside, LoadPriority::Low);
}

void NeighborChunk::Unload() {
    // Stopped before unloading, or the routine could still request the small scene afterwards.
    loading.Stop();
    // Without this a later Load would skip both names.
    requested.clear();
    for (const char* postfix : {buildingsPostfix, smallPostfix}) scenes.Unload(sceneName + postfix);
}

bool NeighborChunk::IsChunkANeighbor(const Handle<NeighborChunk>& chunk) const {
    return std::ranges::count(neighbors, chunk) > 0;
}

void NeighborChunk::Batch() {
    JoinStatic(Object());
}

} // namespace Lotmark
