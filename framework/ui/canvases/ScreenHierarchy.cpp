/*
 * Works out at the start and at each change of the screen's size whether windows are shrunk to the
 * safe area, stretches their parts to match, and gives subclasses the means to parent and order
 * windows.
 */
#include "framework/ui/canvases/ScreenHierarchy.h"

#include "engine/render/Screen.h"
#include "framework/ui/canvases/SafeAreaStretch.h"

namespace Nembrio::UI {

using namespace engine;

DESCRIBE(ScreenHierarchy) {
    c.Base<Hierarchy>();
}

ScreenHierarchy::ScreenHierarchy(WindowEvents& events, Ref<UIConfigNode> node)
    : Hierarchy(events), node(node) {
    FollowScreen();
    Screen::sizeChanged.Add(this, &ScreenHierarchy::FollowScreen);
}

void ScreenHierarchy::FollowScreen() {
    if (!CanvasUtility::ScreenHasSize()) return;
    // Set before the loop, because SafeAreaStretch asks the hierarchy for it.
    isShrankToSafeArea = CanvasUtility::CalculateSafeArea(node->mainCanvas, *node).isShrank;
    for (const WindowTable::Entry& entry : Windows().Entries()) {
        if (entry.window) SafeAreaStretch::ApplyAll(*entry.window);
    }
}

void ScreenHierarchy::PutOn(const WindowCanvas& canvas, Window& window) {
    window.Object().SetParent(canvas.windowsRoot, false);
    window.SetCanvas(canvas.canvas);
}

void ScreenHierarchy::PutOn(const WindowCanvas& canvas, Window& window, int index) {
    PutOn(canvas, window);
    // Read after the window has become a child, so index 0 exists even under an empty root.
    if (canvas.windowsRoot->Children()[std::size_t(index)].Get() != &window.Object())
        window.Object().SetIndex(index);
}

} // namespace Nembrio::UI
