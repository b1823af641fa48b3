#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Renderer;
}

namespace Nembrio::Networking {
class NetworkingView;
}

namespace Lotmark::Multiplayer {

// Knows whether a networked object is drawn here, and when any player of the room last had it on his screen.
class VisibilityReporter final : public engine::Component {
    DESCRIBED(VisibilityReporter)

public:
    bool currentVisibility = false; // here, at the last report
    double visibleLastTime = 0;     // on the shared clock
    bool IsInitialized = false;     // it has found levels of detail, and keeps to those

    // The renderer serves an object without levels of detail.
    void Initialize(engine::Handle<Nembrio::Networking::NetworkingView> newView,
                    engine::Handle<engine::Renderer> renderer);
    const engine::Handle<Nembrio::Networking::NetworkingView>& View() const { return view; }

    bool IsVisible() const;
    bool GetVisibilityState() { return currentVisibility = IsVisible(); }
    double LastSeenAgo() const; // seconds
    void OnVisibilityReport(double checkTime, bool visible);

    void OnCreated() override;
    void OnDestroyed() override;

private:
    engine::Handle<Nembrio::Networking::NetworkingView> view;
    std::vector<engine::Handle<engine::Renderer>> renderers;
};

} // namespace Lotmark::Multiplayer
