/*
 * Finds the rectangle and the canvas of a user interface component.
 */
#include "engine/ui/UiComponent.h"

#include "engine/ui/Canvas.h"

namespace engine {

DESCRIBE(UiComponent) {
    c.Name("UiComponent").Base<Component>();
}

RectTransform& UiComponent::Rect() const {
    if (auto* rect = As<RectTransform>(&Transform())) return *rect;
    // Even a mere read can add the component; OnCreated relies on that.
    return *Object().Add<RectTransform>();
}

Handle<Canvas> UiComponent::Canvas() const {
    return engine::Canvas::Above(Object());
}

void UiComponent::OnCreated() {
    Rect();
}

} // namespace engine
