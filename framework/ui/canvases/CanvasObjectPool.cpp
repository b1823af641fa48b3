/*
 * Makes canvases of one configuration below one parent, and hands each out together with the
 * object that holds its windows.
 */
#include "framework/ui/canvases/CanvasObjectPool.h"

namespace Nembrio::UI {

using namespace engine;

CanvasObjectPool::CanvasObjectPool(CanvasConfiguration configuration, Handle<SceneObject> parent,
                                   Handle<Camera> camera, Ref<UIConfigNode> node)
    : configuration(std::move(configuration)), parent(parent), camera(camera), node(node) {}

WindowCanvas CanvasObjectPool::Take() {
    Handle<Canvas> canvas = Get();
    // The name must match the one that CreateCanvasFromConfig gives to the child.
    return {canvas, canvas->Object().Child("SafeArea")};
}

Handle<Canvas> CanvasObjectPool::CreateElement() {
    Handle<Canvas> canvas =
        CanvasUtility::CreateCanvasFromConfig(*parent, camera, configuration, node).canvas;
    canvas->SetSortingOrder(-1);
    // The suffix tells how things stood at creation; a later change of screen size leaves the name
    // alone.
    if (CanvasUtility::CalculateSafeArea(configuration, *node).isShrank)
        canvas->Object().SetName(canvas->Object().Name() + " (Shrank)");
    return canvas;
}

} // namespace Nembrio::UI
