#pragma once

#include "engine/scene/Transform.h"

namespace engine {

class Canvas;
class CanvasBuilder;
class Graphic;
class RectTransform;
class UiComponent;

// Once per frame, after animation, brings the user interface up to date: sizes are told, layouts work, what
// has changed is built and handed to the drawing.
class CanvasUpdate {
public:
    static void Run();
    static void LayOut(); // only the layouts that wait, at once

    // The component's OnBeforeCanvasDrawing runs in this frame, after all layouts and texts are done.
    static void CallBeforeDrawing(UiComponent& component);

    // Notes for the next run.
    static void Watch(RectTransform& rect);
    static void Unwatch(RectTransform& rect);
    static void MarkStructure(const SceneObject& object); // objects or components came or went
    static void MarkLayout(const SceneObject& object);
    static void MarkMoved(RectTransform& rect);             // its place, opacity or mask has changed
    static void MarkDrawing(RectTransform& rect);           // the mesh or look of a graphic has changed
    static void MarkMeshesBelow(const SceneObject& object); // all meshes are to be filled anew
    static void AddFading(Graphic& graphic);

    static void Fit(); // canvases take the size of the screen
    static void Add(Canvas& canvas);
    static void Remove(Canvas& canvas);
    // The canvases that draw on their own, in drawing order, with all places as they are now.
    static std::span<const Handle<Canvas>> Arranged();

    // What all canvases did since they were enabled, and need for a picture.
    struct Counts {
        int builds = 0;
        int drawCalls = 0;
    };
    static Counts Count();

private:
    static void TakeMoves();
    static void TellSizes();
    static void Fade();
    static void CallBack();
    static void SortCanvases();
};

} // namespace engine
