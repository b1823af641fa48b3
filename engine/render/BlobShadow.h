#pragma once

#include "engine/scene/Component.h"

namespace engine {

// A soft dark spot cast along the object's forward axis. It shows only while the sun has no shadow map.
class BlobShadow final : public Component {
    DESCRIBED(BlobShadow)

public:
    Vector2 size = {1, 1}; // metres, along the object's x and y axes
    float strength = 0.6f;
    float reach = 3;   // metres; the spot fades towards it
    float opacity = 1; // of what casts it
    float alpha = 1;   // of the same while a camera looks through it

    void OnEnabled() override;
    void OnDisabled() override;
};

} // namespace engine
