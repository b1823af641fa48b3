/*
 * Scales its rect to the screen when it is created and again after each SizeChanged.
 */
#include "pluginmanager/toolkit/OverlayScale.h"

#include "pluginmanager/toolkit/OlvexCameraScript.h"
#include "pluginmanager/toolkit/PlacementManagerPMGUI.h"

namespace PM {

using namespace engine;

DESCRIBE(OverlayScale) {
    c.Base<UiComponent>();
}

void OverlayScale::OnCreated() {
    UiComponent::OnCreated();
    OlvexCameraScript::SizeChanged.Add(this, &OverlayScale::Fit);
    Fit();
}

void OverlayScale::Fit() {
    Vector2 screen = PlacementManagerPMGUI::ScreenWorldSize();
    // The smaller ratio wins, so that both sides fit. At 2560 x 1080 the ratios are 1.33 and 1, so
    // the scale is 1 and the rect 2560 units wide.
    float scale = std::min(screen.x / 1920, screen.y / 1080);
    Rect().SetLocalScale({scale, scale, 1});
    Rect().SetSize(screen / scale);
}

} // namespace PM
