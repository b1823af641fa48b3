#pragma once

#include "engine/render/CanvasBatch.h"
#include "engine/ui/UiComponent.h"

namespace engine {

class CanvasBuilder;

// Shows all graphics below it: over everything, before a camera, or in the world. Later siblings and children
// lie in front. Over everything, world coordinates are pixels of the screen.
class Canvas final : public UiComponent {
    DESCRIBED(Canvas)

public:
    Canvas();
    ~Canvas() override;

    static Handle<Canvas> Above(const SceneObject& object); // the nearest one, or on the object itself

    CanvasMode Mode() const { return mode; }
    void SetMode(CanvasMode newMode);
    // Before a camera: that one. In the world: the one that clicks go through; none: the main camera.
    Handle<engine::Camera> Camera() const { return camera; }
    void SetCamera(Handle<engine::Camera> newCamera);
    void SetPlaneDistance(float metres); // in front of the camera
    int SortingOrder() const { return sortingOrder; }
    // A canvas below another one is drawn at its place there, unless it was given an order of its own.
    void SetSortingOrder(int order);
    bool IsRoot() const;                 // there is no canvas above it
    Handle<engine::Canvas> Root() const; // the topmost one, or itself

    float Scale() const; // pixels of the screen for one unit; in the world a setting of the scaler
    // Through which a point of the screen is seen; none over everything.
    Handle<engine::Camera> PointerCamera() const;

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class CanvasBuilder;
    friend class CanvasUpdate;
    friend class CanvasScaler;
    friend class PointerTracker;

    void Fit(); // takes the size of the screen or the camera's view
    void FitCamera(const engine::Camera& seenBy);
    void FollowOrder(); // draws on its own, or with the canvas above

    CanvasMode mode = CanvasMode::Overlay;
    Handle<engine::Camera> camera;
    float planeDistance = 100;
    int sortingOrder = 0;
    bool hasOwnOrder = false; // below another canvas
    float scale = 1;
    std::unique_ptr<CanvasBuilder> builder; // while it is enabled and draws on its own
};

enum class ScreenMatch { WidthOrHeight = 0, Expand = 1, Shrink = 2 };

// Makes one unit of its canvas as large as the screen wants it: a reference resolution fills the screen,
// between its width (match 0) and its height (match 1).
class CanvasScaler final : public UiComponent {
    DESCRIBED(CanvasScaler)

public:
    Vector2 ReferenceResolution() const { return referenceResolution; }
    void SetReferenceResolution(Vector2 resolution);
    void SetMatchMode(ScreenMatch mode);
    void SetMatch(float newMatch);
    // How large the borders of a sprite are: a sprite with as many pixels per unit shows them one to one.
    float ReferencePixelsPerUnit() const { return referencePixelsPerUnit; }
    void SetReferencePixelsPerUnit(float pixels);
    float WorldPixelsPerUnit() const { return worldPixelsPerUnit; } // how finely texts in the world are drawn

    float ScaleFor(Vector2 screen) const;

    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Changed();

    Vector2 referenceResolution = {1920, 1080};
    ScreenMatch matchMode = ScreenMatch::WidthOrHeight;
    float match = 0;
    float referencePixelsPerUnit = 100;
    float worldPixelsPerUnit = 1;
};

// Lets the pointer find the graphics of its canvas. A canvas without one takes no pointer.
class GraphicRaycaster final : public UiComponent {
    DESCRIBED(GraphicRaycaster)
};

} // namespace engine
