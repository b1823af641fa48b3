#pragma once

#include "engine/ui/UiComponent.h"
#include "game/world/map/NavigationPoint.h"

namespace engine {
class Image;
}

namespace Lotmark {

enum class NavigationLayer { BACKGROUND, MIDDLE, FRONT, OVERGROUND };

// The marker that one view has made for one point.
class NavigationItem : public engine::UiComponent {
    DESCRIBED(NavigationItem)

public:
    NavigationLayer Layer = NavigationLayer::BACKGROUND;
    std::vector<engine::Handle<engine::Image>> _Icons; // those that take its colour; empty: all below it
    engine::Handle<engine::Image> symbol;              // takes the icon of its point; may be none
    engine::Handle<engine::SceneObject> InRange;       // both may be none
    engine::Handle<engine::SceneObject> OutOfRange;    // points upwards; the radar turns it outwards
    bool overrideAlpha = true;                         // off, a new colour leaves each image's alpha alone
    bool alwaysVisible = false;                        // out of range it stays on the radar's rim

    engine::Event<NavigationItem&> Unlocked;

    const engine::Handle<NavigationPoint>& Point() const { return point; }
    void SetPoint(NavigationPoint& shown); // follows one that moves, and remembers where any other is
    engine::Vector3 WorldPosition() const;
    engine::Vector2 WorldPosition2D() const { return WorldPosition().XZ(); }

    bool IsFiltered() const { return isFiltered; } // the map's switches let it show
    void SetFiltered(bool passes) { isFiltered = passes; }
    virtual bool StaysOnRim() const { return alwaysVisible; }
    bool IsInRadarRange() const { return isInRadarRange; }
    void SetInRadarRange(bool isIn);

    virtual void SetActive(bool active); // a change also gives it the colour of its point's state
    virtual void SetActiveWithoutStateUpdate(bool active);
    virtual void Unlock();

    void SetPosition(engine::Vector2 position);
    void SetViewPosition(float x); // 0 at the left of its parent, 1 at the right
    void SetSize(float size);

    engine::Color InitialColor();
    void ChangeInitColor(const engine::Color& color) { _InitialColor = color; }
    void SetColor(const engine::Color& color);
    void ResetColor() { SetColor(InitialColor()); }
    virtual void SetStateColor(const std::optional<NavigationPointState>& state); // none: its own

private:
    const std::vector<engine::Handle<engine::Image>>& Icons();

    engine::Handle<NavigationPoint> point;
    engine::Handle<engine::Transform> followed;
    engine::Vector3 worldPosition;
    engine::Color _InitialColor{0, 0, 0, 0}; // all zero: that of its first icon
    bool isFiltered = true;
    bool isInRadarRange = true;
};

// Marks the icon of a marker for tools.
class NavigationIcon final : public engine::Component {
    DESCRIBED(NavigationIcon)
};

// The marker that is selected on the map.
class NavigationListener {
public:
    inline static engine::Event<engine::Handle<NavigationItem>> NavigationItemChanged;

    static engine::Handle<NavigationItem> Selected() { return selected; }
    static void SetSelected(engine::Handle<NavigationItem> item); // may be none

private:
    inline static engine::Handle<NavigationItem> selected;
};

} // namespace Lotmark
