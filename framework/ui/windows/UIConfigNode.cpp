/*
 * Lists the UI configuration's fields and the values of its enums for reflection, which makes them
 * reachable by name. The smaller types describe themselves separately from UIConfigNode.
 */
#include "framework/ui/windows/UIConfigNode.h"

namespace Nembrio::States {

// This enum belongs to Nembrio::States, so its description stands in that namespace and not with
// the others.
DESCRIBE(StateEvent) {
    c.VALUE(StateChange).VALUE(SceneLoad).VALUE(StateLoad);
}

} // namespace Nembrio::States

namespace Nembrio::UI {

DESCRIBE(SafeAreaMode) {
    c.VALUE(CanvasConfiguration).VALUE(ScreenSafeArea).VALUE(Disabled).VALUE(Hybrid);
}

DESCRIBE(CanvasConfiguration) {
    c.FIELD(name).FIELD(referenceResolutionWidth).FIELD(referenceResolutionHeight).FIELD(renderMode);
    c.FIELD(screenMatchMode).FIELD(matchWidthOrHeight).FIELD(referencePixelsPerUnit);
    c.FIELD(graphicRaycaster).FIELD(planeDistance);
}

DESCRIBE(PredefinedWindowsConfiguration) {
    c.FIELD(preloadedWindowsTemplatesPaths);
}

// The macros take the members' own identifiers, so a member renamed in the type has to be renamed
// here too, and a new one stays undescribed until it is added.
DESCRIBE(UIConfigNode) {
    c.Base<Config::ConfigNode>();
    c.FIELD(mainCanvas).FIELD(alternativeCanvases).FIELD(useCanvasHierarchy).FIELD(disableInactiveCanvas);
    c.FIELD(orderInLayerRelativeDistance).FIELD(uiLayer).FIELD(cameraDepth).FIELD(enableCameraMsaa);
    c.FIELD(instantiateAtPosition);
    c.FIELD(predefinedWindowsConfiguration).FIELD(lookForNewWindowsEvent).FIELD(resetWindowPositionAtInit);
    c.FIELD(enableBack).FIELD(enableBackWithSystemButton).FIELD(standaloneBackKeyCode);
    c.FIELD(safeAreaMode).FIELD(safeAreaProportions).FIELD(safeAreaTriggerThreshold);
    c.FIELD(maximumCanvasSafeAreaOffset).FIELD(matchShorterDimensionForSafeArea);
    c.FIELD(safeAreaHorizontalBottomOffset).FIELD(safeAreaHorizontalBottomOffsetDevices);
}

} // namespace Nembrio::UI
