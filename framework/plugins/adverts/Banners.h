#pragma once

#include "framework/plugins/adverts/AdvertsConfigNode.h"
#include "framework/plugins/adverts/IBanners.h"

namespace Nembrio::States {
class State;
}
namespace Nembrio::UI {
class IWindow;
}

namespace Nembrio::Advertisements {

// Keeps that banner up which fits the active state and the focused window.
class Banners : public IBanners {
public:
    explicit Banners(Semaphore& allAdverts) : allAdverts(allAdverts) {}

    void Initialize(engine::Ref<AdvertsConfigNode> node); // the first banner comes with the next state
    void Deinitialize();

    Semaphore& DisplayRestrictions() override { return displayRestrictions; }

private:
    using StateRef = engine::Ref<States::State>;
    using WindowHandle = engine::Handle<UI::IWindow>;

    void ConnectStateEvents();
    void ConnectWindowEvents();
    void OnAdvertsBlocked();
    void OnStateWillChange(const StateRef& previous, const StateRef& next);
    void OnStateChanged(const StateRef& previous, const StateRef& next);

    std::optional<std::size_t> TryGetValidBanner(const StateRef& state, WindowHandle window) const;
    void TryShowingBanner(const StateRef& state, WindowHandle window);
    void TryHidingBanner(const StateRef& state, WindowHandle window);
    void HideCurrent();

    Semaphore& allAdverts;
    Semaphore displayRestrictions;
    engine::Ref<AdvertsConfigNode> config;
    std::optional<std::size_t> current; // the place of the shown banner in the configuration
    std::vector<engine::Subscription> lockEvents;
    std::vector<engine::Subscription> stateEvents;
    std::vector<engine::Subscription> windowEvents; // none while the state changes
};

} // namespace Nembrio::Advertisements
