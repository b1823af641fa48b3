/*
 * Takes the animation and bounds from its own object where none were set, and tells whether a
 * motion is still to finish. One that wraps does not count, since it has no end to wait for.
 */
#include "pluginmanager/toolkit/MenuElementPMGUI.h"

namespace PM {

using namespace engine;

DESCRIBE(MenuElementPMGUI) {
    c.Base<Component>().FIELD(velkanAnimation).FIELD(boundsObject);
}

void MenuElementPMGUI::OnCreated() {
    if (!velkanAnimation) velkanAnimation = Get<VelkanAnimationPMGUI>();
    if (!boundsObject) boundsObject = Get<BoundsObjectPMGUI>();
}

bool MenuElementPMGUI::IsOnItsWay() const {
    return velkanAnimation && velkanAnimation->IsPlaying() &&
           velkanAnimation->wrapMode == AnimationWrapMode::None;
}

} // namespace PM
