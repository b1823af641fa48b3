#pragma once

#include "engine/ui/Graphic.h"

namespace engine {

// Draws a line around a text or picture, so that it stands out on any ground.
class Outline final : public MeshEffect {
    DESCRIBED(Outline)

public:
    engine::Color color = {0, 0, 0, 1};
    float width = 2; // units

    void ChangeMesh(UiMesh& mesh) override;
};

} // namespace engine
