#pragma once

#include "framework/ui/canvases/CanvasObjectPool.h"
#include "framework/ui/canvases/ScreenHierarchy.h"

#include <map>

namespace Nembrio::UI {

// Windows on a stack of canvases of several kinds: each run of neighbours in the render queue that want the
// same kind shares one canvas.
class CanvasHierarchy final : public ScreenHierarchy {
    DESCRIBED(CanvasHierarchy)

public:
    CanvasHierarchy(WindowEvents& events, engine::Handle<engine::SceneObject> root,
                    engine::Handle<engine::Camera> camera, engine::Ref<UIConfigNode> node);

    void AssignWindow(Window& newWindow) override;
    void WindowWasHidden(Window& window) override;

protected:
    void SortWindow(Window& window, int index) override;
    void RemoveWindowInternal(engine::Handle<Window> window) override;

private:
    struct Kind {
        CanvasObjectPool pool;
        WindowCanvas parking; // where its windows wait while they are hidden
    };
    struct SortedCanvas : WindowCanvas {
        Kind* kind = nullptr;
    };

    void AddKind(const CanvasConfiguration& configuration, engine::Handle<engine::Camera> camera);
    Kind& KindOf(const Window& window);
    void WarnOfUnknownCanvas(const Window& window) const;
    void Park(const engine::Handle<Window>& window);
    void SortCanvases();
    static SortedCanvas CanvasFor(const Window& window, Kind& kind, std::vector<SortedCanvas>& spare);

    engine::Handle<engine::SceneObject> root;
    std::map<std::string, Kind> kinds;  // by the name of the canvas
    std::vector<SortedCanvas> canvases; // those in use, from the back to the front
};

} // namespace Nembrio::UI
