#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// Plain shapes of the houses and trees of each chunk, which show while the chunk is missing. They are its
// children, named as the chunks are.
class StandIns : public engine::Component {
    DESCRIBED(StandIns)
};

// Marks the top object of a chunk's scene, and hides the stand-in of its name for as long as it is there.
class ChunkContent : public engine::Component {
    DESCRIBED(ChunkContent)

public:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    engine::Handle<engine::SceneObject> standIn;
};

} // namespace Lotmark
