/*
 * Loads the chunk the car enters and that chunk's neighbours, and unloads the neighbours of the
 * chunk it left that are no longer wanted. The work is spread over frames by two routines, which
 * may overlap with those of a later change. Both therefore check against activeChunk, the state
 * they share, right before they touch a neighbour.
 */
#include "game/spare/ChunksManager.h"

#include "engine/scene/Scene.h"
#include "framework/core/logging/Log.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ChunksManager) {
    c.Base<Component>().FIELD(activeChunk);
}

Handle<ChunksManager> ChunksManager::Instance() {
    if (instance) return instance;
    Nembrio::Log::Info("Looking for the ChunksManager.");
    return instance = scenes.Find<ChunksManager>();
}

void ChunksManager::ChangeChunk(Handle<NeighborChunk> to) {
    // Set before the routine starts, since IsNeeded judges by it.
    activeChunk = to;
    Start(Activate(to));
}

// Neither chunk may be null. If from has the neighbours A, B and to, and to has from and B, the
// joint list is B and only A is left to unload.
void ChunksManager::ChangeChunk(Handle<NeighborChunk> from, Handle<NeighborChunk> to) {
    ChangeChunk(to);
    Chunks joint = GetJointNeighbors(*from, *to);
    Chunks left = from->neighbors;
    std::erase_if(left,
                  [&](const auto& chunk) { return chunk == to || std::ranges::count(joint, chunk) > 0; });
    Start(Deactivate(left));
}

ChunksManager::Chunks ChunksManager::GetJointNeighbors(const NeighborChunk& a, const NeighborChunk& b) {
    Chunks joint(a.neighbors.rbegin(), a.neighbors.rend());
    std::erase_if(joint, [&](const auto& chunk) { return !chunk || !b.IsChunkANeighbor(chunk); });
    return joint;
}

// The car may have gone on, or back, while a routine waited.
bool ChunksManager::IsNeeded(const Handle<NeighborChunk>& chunk) const {
    return activeChunk && (chunk == activeChunk || activeChunk->IsChunkANeighbor(chunk));
}

Routine ChunksManager::Activate(Handle<NeighborChunk> chunk) {
    chunk->Load();
    // A copy, so that the loop doesn't depend on the chunk's own list staying the same between
    // frames.
    Chunks neighbors = chunk->neighbors;
    for (const Handle<NeighborChunk>& neighbor : neighbors) {
        co_await NextFrame();
        if (neighbor && IsNeeded(neighbor)) neighbor->Load();
    }
}

Routine ChunksManager::Deactivate(Chunks chunks) {
    for (const Handle<NeighborChunk>& chunk : chunks) {
        // Null entries can get this far, as only the joint list is cleared of them.
        if (chunk && !IsNeeded(chunk)) chunk->Unload();
        co_await NextFrame();
    }
}

} // namespace Lotmark
