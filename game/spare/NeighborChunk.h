#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// A piece of a level that is loaded, with its neighbours, while the car is in its trigger. It has a scene of
// buildings and one of small things. The town is not built this way: see Chunk.
class NeighborChunk final : public engine::Component {
    DESCRIBED(NeighborChunk)

public:
    static constexpr const char* buildingsPostfix = "b";
    static constexpr const char* smallPostfix = "s";

    std::vector<engine::Handle<NeighborChunk>> neighbors;
    std::string sceneName; // without the postfixes
    bool activeAtStart = false;

    void Load();
    void Unload();
    bool IsChunkANeighbor(const engine::Handle<NeighborChunk>& chunk) const;
    void Batch(); // draws what shares a material as one mesh

    void OnStarted() override;
    void OnTriggerEnter(engine::Handle<engine::Collider> other) override;

private:
    engine::Routine LoadScenes();
    void Request(const char* postfix);

    engine::RunningRoutine loading;
    std::vector<std::string> requested; // loaded or on their way
};

} // namespace Lotmark
