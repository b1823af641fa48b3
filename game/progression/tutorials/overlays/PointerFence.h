#pragma once

#include "engine/ui/Graphic.h"
#include "game/progression/tutorials/overlays/TutorialHint.h"

namespace Tutorials {

// Unseen over the whole screen: takes the presses of mouse and fingers everywhere but on a few controls.
class PointerFence final : public engine::Graphic {
    DESCRIBED(PointerFence)

public:
    void KeepTo(const TutorialHint::Controls& controls) { open = controls; }

    bool IsHit(const engine::Vector2& localPoint) const override;

protected:
    void FillMesh(engine::UiMesh& /*mesh*/) override {}

private:
    TutorialHint::Controls open;
};

} // namespace Tutorials
