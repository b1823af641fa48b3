#pragma once

#include "framework/ui/canvases/ScreenHierarchy.h"

namespace Nembrio::UI {

// All windows on the main canvas: the visible ones are its first children, from the back to the front.
class TransformHierarchy final : public ScreenHierarchy {
    DESCRIBED(TransformHierarchy)

public:
    TransformHierarchy(WindowEvents& events, engine::Handle<engine::SceneObject> root,
                       engine::Handle<engine::Camera> camera, engine::Ref<UIConfigNode> node);

    engine::Handle<engine::SceneObject> Root() const { return canvas.windowsRoot; }
    engine::Handle<engine::Canvas> RootCanvas() const { return canvas.canvas; }

    void AssignWindow(Window& newWindow) override { PutOn(canvas, newWindow); }
    void WindowWasHidden(Window& window) override;

protected:
    void SortWindow(Window&, int) override { SortChildren(); }

private:
    void SortChildren();

    WindowCanvas canvas;
};

} // namespace Nembrio::UI
