#pragma once

#include "engine/ui/Graphic.h"

namespace Lotmark {

// The way to the GPS's target as a line over the map's picture.
class MapRoute final : public engine::Graphic {
    DESCRIBED(MapRoute)

public:
    float width = 12; // units

    void Show(std::vector<engine::Vector2> newCorners); // from the picture's middle

protected:
    void FillMesh(engine::UiMesh& mesh) override;

private:
    std::vector<engine::Vector2> corners;
};

} // namespace Lotmark
