#pragma once

#include "engine/ui/EventHandler.h"
#include "engine/ui/Image.h"

namespace engine {

enum class SelectionState { Normal = 0, Highlighted = 1, Pressed = 2, Selected = 3, Disabled = 4 };
enum class SelectionLook { None = 0, Color = 1, Sprite = 2, Animation = 3 };
enum class NavigationMode { None = 0, Horizontal = 1, Vertical = 2, Automatic = 3, Given = 4 };

// What a control looks like in each state; the graphic's colour is multiplied with these.
struct SelectionColors {
    Color normal = Color::White();
    Color highlighted = {0.96f, 0.96f, 0.96f, 1};
    Color pressed = {0.78f, 0.78f, 0.78f, 1};
    Color selected = {0.96f, 0.96f, 0.96f, 1};
    Color disabled = {0.78f, 0.78f, 0.78f, 0.5f};
    float fadeSeconds = 0.1f;

    bool operator==(const SelectionColors&) const = default;
};

// In place of the graphic's own sprite, which stands for the normal state.
struct SelectionSprites {
    Ref<Sprite> highlighted;
    Ref<Sprite> pressed;
    Ref<Sprite> selected;
    Ref<Sprite> disabled;

    bool operator==(const SelectionSprites&) const = default;
};

// Triggers of the animator on the same object.
struct SelectionTriggers {
    std::string normal = "Normal";
    std::string highlighted = "Highlighted";
    std::string pressed = "Pressed";
    std::string selected = "Selected";
    std::string disabled = "Disabled";

    bool operator==(const SelectionTriggers&) const = default;
};

// Where the arrow keys lead from a control.
struct Navigation {
    NavigationMode mode = NavigationMode::Automatic;
    Handle<class Selectable> left; // these count in mode Given
    Handle<class Selectable> right;
    Handle<class Selectable> up;
    Handle<class Selectable> down;

    bool operator==(const Navigation&) const = default;
};

// Base of whatever can be pressed: it has states and shows them, but tells nobody. Derived controls call the
// base's step first in every hook they override.
class Selectable : public UiComponent, public EventHandler, public AnimationTarget {
    DESCRIBED(Selectable)

public:
    bool IsInteractableSelf() const { return interactable; }
    bool IsInteractable() const; // asks the groups above too
    void SetInteractable(bool on);

    SelectionState State() const;
    virtual bool CanBeSelected() const; // by arrows or a press: not without navigation or below NoSelection
    void Select();                      // makes it the selected object, and the lists above show it

    Handle<Graphic> TargetGraphic() const { return targetGraphic; }
    Handle<Image> TargetImage() const { return As<Image>(targetGraphic); }
    SelectionLook Look() const { return look; }
    const SelectionColors& Colors() const { return colors; }
    void SetColors(const SelectionColors& newColors);
    const SelectionTriggers& Triggers() const { return triggers; }

    const engine::Navigation& Navigation() const { return navigation; }
    void SetNavigation(const engine::Navigation& newNavigation) { navigation = newNavigation; }
    virtual Handle<Selectable> FindLeft();
    virtual Handle<Selectable> FindRight();
    virtual Handle<Selectable> FindUp();
    virtual Handle<Selectable> FindDown();

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnPointerEnter(PointerEvent& e) override;
    void OnPointerExit(PointerEvent& e) override;
    void OnPointerDown(PointerEvent& e) override;
    void OnPointerUp(PointerEvent& e) override;
    void OnSelect(UiEvent& e) override;
    void OnDeselect(UiEvent& e) override;
    void OnMove(MoveEvent& e) override;
    void OnAnimationApplied() override;

protected:
    // Shows a state, at once or faded.
    virtual void ShowState(SelectionState state, bool atOnce);
    bool IsPressed() const { return isPressed && isInside; }

private:
    friend class PointerTracker;

    void StateChanged();
    void Hover(bool on); // a mouse without a pressed button
    Handle<Selectable> FindNext(const Vector3& direction);
    Handle<Selectable> FindNearest(const Vector3& direction, const SceneObject* within); // none: anywhere

    bool interactable = true;
    Handle<Graphic> targetGraphic; // none: the graphic on the same object
    SelectionLook look = SelectionLook::Color;
    SelectionColors colors;
    SelectionSprites sprites;
    SelectionTriggers triggers;
    engine::Navigation navigation;

    bool isInside = false;
    bool isHovered = false;
    bool isPressed = false;
    bool isSelected = false;
    SelectionState shown = SelectionState::Normal;
};

// Keys and gamepad do something else while this is shown, so they never act on a control below it.
class NoSelection final : public Component {
    DESCRIBED(NoSelection)
};

} // namespace engine
