#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

class InGameCanvas;

// Switches the arrow above a ghost. The template "Signs/GhostArrow" has both.
class GhostsArrowActivator : public engine::Component {
    DESCRIBED(GhostsArrowActivator)

public:
    engine::Handle<InGameCanvas> canvas;

    void SetArrowActive(bool isOn); // whether this ghost has an arrow at all

    // These do nothing for a ghost without one.
    void ShowCanvas();
    void HideCanvas();

private:
    bool isArrowActive = false;
};

} // namespace Lotmark
