#pragma once

#include "framework/ui/windows/UIConfigNode.h"

namespace Nembrio::UI {

// How a canvas keeps its content away from the edges of the screen as it is now, in units of that canvas.
struct SafeArea {
    engine::Vector2 referenceResolution;
    engine::Vector2 scalerPadding; // is added to the reference resolution
    float matchWidthOrHeight = 0;
    float left = 0;
    float right = 0;
    float top = 0;
    float bottom = 0;
    bool isShrank = false;
};

// A canvas as the UI service builds it.
struct WindowCanvas {
    engine::Handle<engine::Canvas> canvas;
    engine::Handle<engine::SceneObject> windowsRoot; // covers the safe area
};

// Builds the camera and the canvases that show the windows.
namespace CanvasUtility {

engine::Handle<engine::Camera> CreateUiCamera(const UIConfigNode& node, engine::SceneObject& parent);
// The canvas follows the size of the screen from then on.
WindowCanvas CreateCanvasFromConfig(engine::SceneObject& root, engine::Handle<engine::Camera> camera,
                                    const CanvasConfiguration& configuration, engine::Ref<UIConfigNode> node);

SafeArea CalculateSafeArea(const CanvasConfiguration& configuration, const UIConfigNode& node);
SafeArea CalculateSafeArea(std::string_view canvasId); // by its name in the "UI" node; empty: the main one

bool ScreenHasSize(); // a minimised window has none, and nothing is fitted to it

} // namespace CanvasUtility

} // namespace Nembrio::UI
