#pragma once

#include "engine/render/Renderer.h"

namespace engine {

// One level of detail: its renderers, and the height on screen below which the next one takes over.
struct DetailLevel {
    float height = 0; // 1 is the full height of the picture
    std::vector<Handle<Renderer>> renderers;
};

// Shows one of several versions of an object, finest first, by its height on screen; none below the last
// height.
class LevelGroup final : public Component {
    DESCRIBED(LevelGroup)

public:
    std::vector<DetailLevel> levels;

    void OnEnabled() override;
    void OnDisabled() override;
    // To be called after changing the levels of an enabled group.
    void MarkChanged();

private:
    friend class RenderWorld;
    int place = -1; // in the arrays of RenderWorld
};

} // namespace engine
