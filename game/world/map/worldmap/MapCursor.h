#pragma once

#include "framework/ui/controls/Selectable.h"

namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

class MapWindow;
class NavigationItem;

// The view of the map as a control. It steps from marker to marker, moves and zooms the picture by keys,
// sticks and wheel, and says what the selected marker is.
class MapCursor final : public Nembrio::UI::Selectable {
    DESCRIBED(MapCursor)

public:
    engine::Handle<MapWindow> window;
    engine::Handle<engine::Selectable> firstSwitch;
    engine::Handle<engine::RectTransform> ring;
    engine::Handle<engine::RectTransform> card; // above the ring
    engine::Handle<Nembrio::UI::Label> nameLabel;
    engine::Handle<Nembrio::UI::Label> distanceLabel;
    float moveSpeed = 1100; // units a second
    float zoomRate = 3;     // by which a second of zooming multiplies

    // The marker that a step in this direction leads to, or none.
    engine::Handle<NavigationItem> NextFrom(const engine::Vector3& world, engine::Vector2 direction) const;

    void OnMove(engine::MoveEvent& e) override;
    void OnSubmit(engine::UiEvent& e) override;
    void OnScroll(engine::PointerEvent& e) override;
    void OnFrame() override;
    void OnLateFrame() override;

private:
    bool HasKeys() const;
    engine::Vector3 Origin() const;
    bool Step(engine::Vector2 direction); // zero: to the nearest
    void FollowStick();
    void Reveal(const NavigationItem& item);
    void ShowCard(const NavigationItem& item);

    bool isStickOut = false;
    engine::Handle<NavigationItem> described;
    int describedMetres = 0; // below 0: there is no way
};

} // namespace Lotmark
