#pragma once

#include "framework/ui/controls/Selectable.h"

namespace engine {
class ScrollView;
class Template;
} // namespace engine

namespace Nembrio::UI {

// Rows that scroll up and down beside a bar that shows how far. While none of them can be selected, the list
// itself can, and arrows and stick scroll it.
class ScrollList final : public Selectable {
    DESCRIBED(ScrollList)

public:
    engine::Handle<engine::ScrollView> view;
    engine::Handle<engine::RectTransform> thumb; // its parent is the bar
    float step = 120;                            // units for one press of an arrow
    float speed = 1200;                          // units per second with the stick at its end

    engine::SceneObject& Rows() const; // their parent
    engine::Handle<engine::SceneObject> Add(const engine::Template& row);
    void Clear();

    bool CanBeSelected() const override;
    void OnMove(engine::MoveEvent& e) override;
    void OnLateFrame() override;

private:
    float HiddenHeight() const;
    bool Scroll(float down); // false at the end
    void ShowThumb();
};

} // namespace Nembrio::UI
