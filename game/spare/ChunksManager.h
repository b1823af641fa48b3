#pragma once

#include "engine/base/OnlyOne.h"
#include "game/spare/NeighborChunk.h"

namespace Lotmark {

// Keeps the NeighborChunk in which the car is loaded, with its neighbours. It touches one of them each frame.
class ChunksManager final : public engine::Component, public engine::OnlyOne<ChunksManager> {
    DESCRIBED(ChunksManager)

public:
    using Chunks = std::vector<engine::Handle<NeighborChunk>>;

    static engine::Handle<ChunksManager> Instance();

    engine::Handle<NeighborChunk> activeChunk;

    void ChangeChunk(engine::Handle<NeighborChunk> to);
    void ChangeChunk(engine::Handle<NeighborChunk> from, engine::Handle<NeighborChunk> to);
    static Chunks GetJointNeighbors(const NeighborChunk& a, const NeighborChunk& b); // from the end of a's

private:
    engine::Routine Activate(engine::Handle<NeighborChunk> chunk);
    engine::Routine Deactivate(Chunks chunks);
    bool IsNeeded(const engine::Handle<NeighborChunk>& chunk) const;
};

} // namespace Lotmark
