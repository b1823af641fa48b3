#pragma once

#include "engine/ui/RectTransform.h"

namespace engine {

class Canvas;

// Base of components that belong to an element of the user interface.
class UiComponent : public Component {
    DESCRIBED(UiComponent)

public:
    RectTransform& Rect() const;
    Handle<engine::Canvas> Canvas() const; // the nearest one above, or on the object itself

    // The size of its rectangle has changed, also through its parent. Comes once, before the frame is drawn.
    virtual void OnRectSizeChanged() {}
    // The calls that it asked for with CanvasUpdate::CallBeforeDrawing.
    virtual void OnBeforeCanvasDrawing() {}

    void OnCreated() override; // gives the object a RectTransform if it has none
};

} // namespace engine
