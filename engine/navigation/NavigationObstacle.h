#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {

// Something that people walk around, such as the player's car. Switch it off to let them ignore it.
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
};

} // namespace engine
