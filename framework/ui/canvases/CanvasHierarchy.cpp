/*
 * Spreads the visible windows over canvases taken from one pool for each kind, and lets hidden
 * windows wait on a parking canvas of their kind. Whenever a window is sorted or removed,
 * SortCanvases goes through the whole render queue and builds the stack again, using the canvases
 * of the previous stack where it can. What is left over goes back to the pools.
 */
#include "framework/ui/canvases/CanvasHierarchy.h"

#include "framework/core/logging/Log.h"

namespace Nembrio::UI {

using namespace engine;

namespace {
constexpr int CanvasesMadeAhead = 3; // of each kind
}

DESCRIBE(CanvasHierarchy) {
    c.Base<ScreenHierarchy>();
}

CanvasHierarchy::CanvasHierarchy(WindowEvents& events, Handle<SceneObject> root, Handle<Camera> camera,
                                 Ref<UIConfigNode> node)
    : ScreenHierarchy(events, node), root(root) {
    AddKind(node->mainCanvas, camera);
    for (const CanvasConfiguration& configuration : node->alternativeCanvases) AddKind(configuration, camera);
}

void CanvasHierarchy::AddKind(const CanvasConfiguration& configuration, Handle<Camera> camera) {
    // The first canvas of a name wins. The main one is added before the others, so an alternative
    // can't take its place.
    if (kinds.contains(configuration.name))
        return Log::ErrorFormat("There is a duplicate Canvas under '{0}' name in the Config Node.",
                                configuration.name);
    // The nodes of a std::map don't move, so the pointers to kinds in SortedCanvas stay valid as
    // more are added.
    Kind& kind =
        kinds.emplace(configuration.name, Kind{{configuration, root, camera, node}, {}}).first->second;
    kind.pool.Populate(CanvasesMadeAhead);
    // The parking canvas is never given back to the pool.
    kind.parking = kind.pool.Take();
    SceneObject& parking = kind.parking.canvas->Object();
    parking.SetName("Canvas - " + configuration.name + "(inactive)");
    // Windows that wait here are hidden and need no raycaster. The configuration may have left it
    // out already.
    if (Handle<GraphicRaycaster> raycaster = parking.Get<GraphicRaycaster>()) raycaster->DestroyNow();
    if (node->disableInactiveCanvas) parking.SetActive(false);
}

CanvasHierarchy::Kind& CanvasHierarchy::KindOf(const Window& window) {
    auto found = window.alternativeCanvas.empty() ? kinds.end() : kinds.find(window.alternativeCanvas);
    // An empty or unknown name falls back to the main canvas, which the constructor has put into
    // the map.
    return found != kinds.end() ? found->second : kinds.at(node->mainCanvas.name);
}

void CanvasHierarchy::WarnOfUnknownCanvas(const Window& window) const {
    if (window.alternativeCanvas.empty() || kinds.contains(window.alternativeCanvas)) return;
    Log::WarningFormat("The canvas {0} can't be found. Make sure it is defined in config.",
                       window.alternativeCanvas);
}

void CanvasHierarchy::AssignWindow(Window& newWindow) {
    WarnOfUnknownCanvas(newWindow);
    Park(&newWindow);
}

// The index goes unused, since SortCanvases takes the order from the render queue.
void CanvasHierarchy::SortWindow(Window& window, int) {
    WarnOfUnknownCanvas(window);
    SortCanvases();
}

void CanvasHierarchy::WindowWasHidden(Window& window) {
    // The window must leave the queue first: Park passes over windows that are still in it, and
    // SortCanvases would deal this one a canvas again.
    RemoveVisibleWindow(&window);
    Hierarchy::WindowWasHidden(window);
    RemoveWindowInternal(&window);
}

void CanvasHierarchy::RemoveWindowInternal(Handle<Window> window) {
    // The canvases hang below the root, so without it there is nothing left to sort or park on.
    if (!root) return;
    Park(window);
    SortCanvases();
}

// The windows of pools stay where their pools put them, and one that a handler has shown again stays too.
void CanvasHierarchy::Park(const Handle<Window>& window) {
    if (!window || std::ranges::count(VisibleWindows(), window)) return;
    const WindowCanvas& parking = KindOf(*window).parking;
    if (window->useWindowPool)
        window->SetCanvas(parking.canvas);
    else
        PutOn(parking, *window);
}

// The stack is dealt out anew from the render queue, which splits and merges canvases as needed.
void CanvasHierarchy::SortCanvases() {
    std::vector<SortedCanvas> spare = std::exchange(canvases, {});
    int index = 0;
    // The loop runs over a copy, so that a change to the queue while windows are being moved can't
    // upset it.
    for (const Handle<Window>& window : std::vector(VisibleWindows())) {
        if (!window) continue;
        Kind& kind = KindOf(*window);
        // Windows of the kinds A, A, B, A need three canvases. With a relative distance of 10
        // these get the sorting orders 0, 10 and 20, and the windows get the indexes 0, 1, 0, 0.
        if (canvases.empty() || canvases.back().kind != &kind) {
            int place = int(canvases.size());
            Canvas& canvas = *canvases.emplace_back(CanvasFor(*window, kind, spare)).canvas;
            canvas.SetSortingOrder(place * node->orderInLayerRelativeDistance);
            canvas.Object().SetIndex(place + 1); // behind the camera's object
            index = 0;
        }
        PutOn(canvases.back(), *window, index++);
    }
    // Released only now, when the visible windows have moved off them, because idle canvases are
    // to be empty.
    for (const SortedCanvas& unused : spare) unused.kind->pool.Release(unused.canvas);
}

// The one that the window is on already, if it is still to be had: moving windows makes canvases build anew.
CanvasHierarchy::SortedCanvas CanvasHierarchy::CanvasFor(const Window& window, Kind& kind,
                                                         std::vector<SortedCanvas>& spare) {
    auto found = std::ranges::find(spare, window.Canvas(), &SortedCanvas::canvas);
    if (found == spare.end() || found->kind != &kind) return {kind.pool.Take(), &kind};
    SortedCanvas kept = *found;
    // Taken out so that no canvas is dealt twice: if a run is split, its first part keeps the
    // canvas and the second gets another.
    spare.erase(found);
    return kept;
}

} // namespace Nembrio::UI
