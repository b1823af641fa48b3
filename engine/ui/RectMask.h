#pragma once

#include "engine/render/Sprite.h"
#include "engine/ui/UiComponent.h"

namespace engine {

// Cuts what is drawn and hit below it to its rectangle, or to the shape of a picture stretched over it.
class RectMask final : public UiComponent, public AnimationTarget {
    DESCRIBED(RectMask)

public:
    Ref<Sprite> Shape() const { return shape; }

    void OnEnabled() override;
    void OnDisabled() override;
    void OnAnimationApplied() override;

private:
    Ref<Sprite> shape;
};

} // namespace engine
