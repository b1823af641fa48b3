#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Camera;
}

namespace Lotmark::Garage {

// The parts of a car's model that can be changed, each with a view of its own.
class CustomizableParts final : public engine::Component {
    DESCRIBED(CustomizableParts)

public:
    std::vector<engine::Handle<engine::Camera>> partCameras;

    // The view of the part reached; none without parts.
    engine::Handle<engine::Camera> NextPart() { return Step(1); }
    engine::Handle<engine::Camera> PreviousPart() { return Step(-1); }

private:
    engine::Handle<engine::Camera> Step(int step);

    int current = 0;
};

} // namespace Lotmark::Garage
