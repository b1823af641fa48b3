/*
 * Remembers whether the ghost has an arrow, so that later shows and hides reach the canvas only
 * then.
 */
#include "game/screens/signs/GhostsArrowActivator.h"

#include "game/screens/signs/InGameCanvas.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(GhostsArrowActivator) {
    c.Base<Component>().FIELD(canvas);
}

void GhostsArrowActivator::SetArrowActive(bool isOn) {
    // Goes to the canvas directly, as ShowCanvas and HideCanvas would still test the old flag.
    isOn ? canvas->OnShow() : canvas->OnHide();
    isArrowActive = isOn;
}

void GhostsArrowActivator::ShowCanvas() {
    if (isArrowActive) canvas->OnShow();
}

void GhostsArrowActivator::HideCanvas() {
    if (isArrowActive) canvas->OnHide();
}

} // namespace Lotmark
