#pragma once

#include "engine/base/Vector2.h"
#include "engine/scene/SceneObject.h"

namespace PM {

// A place that shows the icon of one promoted game after the other: on the screen, in the world or in a
// window.
class IInteractiveIcon {
public:
    virtual ~IInteractiveIcon() = default;

    engine::Event<engine::Handle<engine::SceneObject>, int> ShowIconFailEvent; // the icon's object and its id
    engine::Event<int> IconClickedEvent;
    engine::Event<engine::Handle<engine::SceneObject>, int> IconHideEvent;
    engine::Event<int> IconShowEvent;

    virtual bool IsSceneIcon() const = 0;
    virtual std::string AppId() const = 0; // shown now or last
    virtual int X() const = 0;             // pixels; 0 outside the screen's own places
    virtual int Y() const = 0;
    virtual int Id() const = 0;
    virtual void SetId(int id) = 0;

    virtual bool Show(const std::string& appId) = 0; // false when it can't take it
    virtual void Hide(float secondsToHide) = 0;
    virtual void RepositionIcon(engine::Vector2 oldScreenSize) = 0;
    virtual bool IconObjectExists() const = 0;
    virtual std::string GetCreative() const = 0; // which of the game's pictures, for reports
};

} // namespace PM
