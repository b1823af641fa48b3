#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {

// Something that people walk around, such as the player's car. Where it stands across their whole way, they
// soon leave the mesh and pass before it one by one. Switch it off to let them ignore it.
class NavigationObstacle final : public Component {
    DESCRIBED(NavigationObstacle)

public:
    // A box on the object: its centre and full size.
    Vector3 centre;
    Vector3 size = {1.8f, 1.5f, 4.4f};

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class NavigationCrowd;

    std::vector<int> numbers; // of the round ones in the crowd that make up the box
    Vector3 stoodAt;
    float stood = 0;    // seconds
    float nextPass = 0; // how long it must have stood for the next one to go round
};

} // namespace engine
