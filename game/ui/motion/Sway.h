#pragma once

#include "engine/scene/SceneObject.h"

namespace Lotmark {

// Moves its object slowly to and fro, from where it stands.
class Sway final : public engine::Component {
    DESCRIBED(Sway)

public:
    engine::Vector3 reach; // metres, to either side
    float period = 30;     // seconds

    void OnStarted() override { middle = Transform().LocalPosition(); }
    void OnFrame() override;

private:
    engine::Vector3 middle;
    float time = 0; // seconds
};

} // namespace Lotmark
