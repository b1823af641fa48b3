#pragma once

#include "game/progression/tutorials/overlays/TutorialHint.h"

namespace engine {
class CanvasGroup;
}

namespace Tutorials {

// Pales all controls on the screen but a few, so that these stand out and the picture stays as it is.
class PaleControls {
public:
    void KeepBright(const TutorialHint::Controls& controls); // in each frame, since windows come and go
    void Clear();

private:
    struct Pale {
        engine::Handle<engine::Selectable> control;
        engine::Handle<engine::CanvasGroup> group;
        float opacity = 1; // as it was
    };
    std::vector<Pale> pales;
};

} // namespace Tutorials
