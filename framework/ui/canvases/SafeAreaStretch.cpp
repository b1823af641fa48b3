/*
 * Spreads an element over its whole parent and pushes its chosen sides out by the safe area's
 * insets, once for one element or for all of them below a window.
 */
#include "framework/ui/canvases/SafeAreaStretch.h"

#include "framework/ui/canvases/CanvasUtility.h"
#include "framework/ui/windows/Hierarchy.h"

namespace Nembrio::UI {

using namespace engine;

DESCRIBE(SafeAreaStretch) {
    c.Base<UiComponent>();
    c.FIELD(alwaysAddSmallPadding).FIELD(smallPadding);
    c.FIELD(stretchToTheRight).FIELD(stretchToTheLeft).FIELD(stretchToTheTop).FIELD(stretchToTheBottom);
}

void SafeAreaStretch::Apply(const Window& window) {
    Handle<Hierarchy> hierarchy = window.ParentHierarchy();
    SafeArea area;
    if (hierarchy && hierarchy->IsShrankToSafeArea())
        area = CanvasUtility::CalculateSafeArea(window.alternativeCanvas);
    float padding = alwaysAddSmallPadding ? smallPadding : 0;
    // A side that doesn't stretch gets no padding either.
    auto reach = [padding](bool stretches, float inset) { return stretches ? inset + padding : 0; };
    Rect().SetAnchors({0, 0}, {1, 1});
    // Outward is negative at the lower left: an inset of 40 with a padding of 2 gives -42 on the
    // left, and +42 on the right.
    Rect().SetOffsets({-reach(stretchToTheLeft, area.left), -reach(stretchToTheBottom, area.bottom)},
                      {reach(stretchToTheRight, area.right), reach(stretchToTheTop, area.top)});
}

void SafeAreaStretch::ApplyAll(const Window& window) {
    for (const Handle<SafeAreaStretch>& stretch : window.Object().GetAllBelow<SafeAreaStretch>(true))
        stretch->Apply(window);
}

} // namespace Nembrio::UI
