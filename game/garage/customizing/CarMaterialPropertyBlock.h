#pragma once

#include "engine/render/Overrides.h"
#include "engine/scene/Component.h"

namespace engine {
class Renderer;
}

namespace Lotmark::Garage {

// What the body of one car shows in place of its material's values, which all cars of its model share.
class CarMaterialPropertyBlock : public engine::Component {
    DESCRIBED(CarMaterialPropertyBlock)

public:
    std::vector<engine::Handle<engine::Renderer>> meshRenderers;

    void SetBrakeLights(float intensity); // their other values stay

private:
    engine::Overrides block;
};

} // namespace Lotmark::Garage
