#pragma once

#include "framework/ui/windows/Window.h"

namespace Nembrio::UI {

// Stands above the windows that come with a scene and keeps them inactive until the UI service takes them.
class WindowGroup final : public engine::Component {
    DESCRIBED(WindowGroup)

public:
    std::vector<engine::Handle<Window>> Windows() const; // the nearest ones below it

    void OnCreated() override;
};

// Marks an object that only holds windows in its scene; it is destroyed once they are taken.
class PurgeableUIHierarchy final : public engine::Component {
    DESCRIBED(PurgeableUIHierarchy)

public:
    void Purge() { Object().Destroy(); }
};

} // namespace Nembrio::UI
