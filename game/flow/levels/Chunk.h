#pragma once

#include "engine/scene/Scene.h"

namespace Lotmark {

// Marks one square of the town, whose houses and props are a scene of their own.
class Chunk final : public engine::Component {
    DESCRIBED(Chunk)

public:
    engine::Vector3 position; // its centre
    std::string scenePath;
    float lastDistance = 0; // metres from the player

    engine::Event<engine::Handle<Chunk>> ChunkLoaded;

    bool IsLoading() const { return phase == Phase::Loading || phase == Phase::Unloading; }
    bool IsLoaded() const { return phase == Phase::Loaded; }
    bool HasFailed() const { return phase == Phase::Failed; } // it is not tried again

    void Load(engine::LoadPriority priority = engine::LoadPriority::Low);
    void Unload(); // also gives up a load

    // For making chunks, whose content stands below the marker meanwhile.
    void GetChunkPosition(); // the middle of its mesh colliders; without any it stays
    void Combine();          // draws what shares a material as one mesh

    void OnDestroyed() override { Unload(); }

private:
    enum class Phase { Unloaded, Loading, Loaded, Unloading, Failed };

    Phase phase = Phase::Unloaded;
    int request = 0; // tells the answers of earlier ones apart
};

} // namespace Lotmark
