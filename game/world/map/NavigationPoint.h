#pragma once

#include "engine/scene/Component.h"
#include "game/world/map/UINavigationConfig.h"

namespace engine {
class Sprite;
}

namespace Lotmark {

class NavigationWindow;

// Asks to be shown on map, minimap, radar and compass. It may come before or after they do, and takes its
// markers with it when it goes.
//
//     <NavigationPoint ItemTemplatePath="UI/Navigation/Items/Waypoint"/>
class NavigationPoint : public engine::Component {
    DESCRIBED(NavigationPoint)

public:
    std::string ItemTemplatePath;
    std::string MapItemTemplatePath; // empty: the map takes the other one
    bool ActiveByDefault = true;     // off, it shows once it is known
    bool showsOnCompass = true;
    std::string nameKey;              // what the map calls it
    engine::Ref<engine::Sprite> icon; // none: that of the marker's template

    virtual std::string TranslatedName() const; // empty when it has none
    bool IsKnown() const { return _IsKnown || ActiveByDefault; }
    void SetKnown(bool isKnown) { _IsKnown = isKnown; }
    virtual bool CanBeDiscovered() const { return true; }

    // A window shows a new state when it is told: see NavigationWindow::SetState.
    const std::optional<NavigationPointState>& State() const { return state; }
    void SetState(std::optional<NavigationPointState> newState) { state = std::move(newState); }
    void SetStateByName(std::string_view name); // an unknown name gives none
    void ShowState(std::string_view name);      // tells the windows too

    void LeaveWindows(); // until it is enabled anew

    void OnCreated() override;
    void OnEnabled() override;
    void OnStarted() override;
    void OnDestroyed() override;

protected:
    // It may be called twice for a window.
    virtual void HandleTrackingStarted(engine::Handle<NavigationWindow> window);
    void JoinWindows(); // those that are tracking already, unless a derived class kept it from OnCreated

private:
    bool _IsKnown = false;
    std::optional<NavigationPointState> state;
    bool listens = false;
    bool hasStarted = false;
};

// A point whose markers follow it.
class MovingNavigationPoint : public NavigationPoint {
    DESCRIBED(MovingNavigationPoint)

public:
    engine::Handle<engine::Transform> _Transform; // none: its own

    engine::Handle<engine::Transform> FollowTransform() const;
};

} // namespace Lotmark
