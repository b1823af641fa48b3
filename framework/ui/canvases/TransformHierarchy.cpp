#include "framework/ui/canvases/TransformHierarchy.h"

namespace Nembrio::UI {

using namespace engine;

DESCRIBE(TransformHierarchy) {
    c.Base<ScreenHierarchy>();
}

TransformHierarchy::TransformHierarchy(WindowEvents& events, Handle<SceneObject> root, Handle<Camera> camera,
                                       Ref<UIConfigNode> node)
    : ScreenHierarchy(events, node),
      canvas(CanvasUtility::CreateCanvasFromConfig(*root, camera, node->mainCanvas, node)) {}

void TransformHierarchy::WindowWasHidden(Window& window) {
    RemoveVisibleWindow(&window);
    SortChildren();
    Hierarchy::WindowWasHidden(window);
}

// All of them, because a window that has left the queue stays a child until it is destroyed.
void TransformHierarchy::SortChildren() {
    if (!canvas.canvas) return;
    int index = 0;
    for (const Handle<Window>& window : VisibleWindows()) {
        if (window) PutOn(canvas, *window, index++);
    }
}

} // namespace Nembrio::UI
