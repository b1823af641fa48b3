#pragma once

#include "framework/ui/canvases/CanvasUtility.h"
#include "framework/ui/windows/Hierarchy.h"

namespace Nembrio::UI {

// What both ways of putting windows on canvases share: they follow the size of the screen, and draw the
// windows of one canvas in the order of the render queue.
class ScreenHierarchy : public Hierarchy {
    DESCRIBED(ScreenHierarchy)

protected:
    ScreenHierarchy(WindowEvents& events, engine::Ref<UIConfigNode> node);

    static void PutOn(const WindowCanvas& canvas, Window& window);
    static void PutOn(const WindowCanvas& canvas, Window& window, int index); // among those that are there

    engine::Ref<UIConfigNode> node;

private:
    void FollowScreen();
};

} // namespace Nembrio::UI
