#pragma once

#include "engine/scene/SceneObject.h"
#include "pluginmanager/partners/Strip.h"

namespace partners {

// A strip at an edge of the game's own screen that advertises one of the promoted games. It pauses nothing
// and lies under every window but the lowest; a press tells `clicked` and opens the game's store page.
class AdvertStrip {
public:
    AdvertStrip() = default;
    AdvertStrip(const AdvertStrip&) = delete;
    ~AdvertStrip() { Hide(); }

    void Show(std::string network, StripPlace place, std::function<void()> clicked);
    void Hide();
    bool IsShown() const { return static_cast<bool>(root); }

private:
    engine::Handle<engine::SceneObject> root;
    engine::Subscription pressing;
};

} // namespace partners
