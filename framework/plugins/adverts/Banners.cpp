/*
 * Picks a banner by the active state and the focused window, and tells the plug-in to show or hide
 * it. State events drive it: a coming change hides the banner, a finished one connects the window
 * events and tries again, and windows then refine the choice. The semaphore shared with the other
 * adverts cuts off state and window events altogether, while the class's own one only keeps new
 * banners from coming up. current remembers what was last shown, so that the same banner isn't
 * requested twice.
 */
#include "framework/plugins/adverts/Banners.h"

#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/states/State.h"

namespace Nembrio::Advertisements {

using namespace engine;

namespace {

Ref<States::State> ActiveState() {
    return Core::States() ? Core::States()->Active() : nullptr;
}

// Null is a valid result: a banner whose context doesn't ask for certain windows can still show.
Handle<UI::IWindow> FocusedWindow() {
    return Core::UI() ? Core::UI()->GetCurrentFocusedWindow() : nullptr;
}

std::string NameOf(const Ref<States::State>& state) {
    return state ? state->Identifier() : "null";
}

std::string NameOf(const Handle<UI::IWindow>& window) {
    return window ? window->Key() : "null";
}

} // namespace

void Banners::Initialize(Ref<AdvertsConfigNode> node) {
    // A second call would subscribe everything twice. Deinitialize empties config, which makes a
    // new start possible.
    if (config) return;
    config = std::move(node);
    lockEvents.push_back(allAdverts.Locked.Add([this] { OnAdvertsBlocked(); }));
    // Brings back the state events only; the window events follow in OnStateChanged.
    lockEvents.push_back(allAdverts.Unlocked.Add([this] { ConnectStateEvents(); }));
    lockEvents.push_back(
        displayRestrictions.Locked.Add([this] { TryHidingBanner(ActiveState(), FocusedWindow()); }));
    lockEvents.push_back(
        displayRestrictions.Unlocked.Add([this] { TryShowingBanner(ActiveState(), FocusedWindow()); }));
    // Returns after the lock events are connected, so a later unlock still starts the banners.
    if (allAdverts.IsLocked()) return Log::Info("Displaying ads is disabled. Banners won't be shown");
    ConnectStateEvents();
}

void Banners::Deinitialize() {
    lockEvents.clear();
    stateEvents.clear();
    windowEvents.clear();
    config = nullptr;
}

void Banners::ConnectStateEvents() {
    // Events already connected are left alone, or each state change would be handled twice.
    if (!stateEvents.empty() || !Core::States()) return;
    stateEvents.push_back(Core::States()->ActiveStateWillChange.Add(
        [this](const StateRef& previous, const StateRef& next) { OnStateWillChange(previous, next); }));
    stateEvents.push_back(Core::States()->ActiveStateChanged.Add(
        [this](const StateRef& previous, const StateRef& next) { OnStateChanged(previous, next); }));
}

void Banners::ConnectWindowEvents() {
    if (!windowEvents.empty() || !Core::UI()) return;
    windowEvents.push_back(Core::UI()->WindowWillShow.Add([this](WindowHandle window) {
        // Judges the coming window itself, not the focused one. If "shop" is excluded for the only
        // banner, that banner goes before the shop appears.
        if (As<UI::IFocusable>(window)) TryHidingBanner(ActiveState(), window);
    }));
    windowEvents.push_back(Core::UI()->WindowShown.Add([this](WindowHandle window) {
        if (As<UI::IFocusable>(window)) TryShowingBanner(ActiveState(), window);
    }));
    windowEvents.push_back(Core::UI()->WindowHidden.Add([this](WindowHandle window) {
        // The hidden window no longer matters, so whichever has the focus now decides; with "shop"
        // gone, its excluded banner can return.
        if (As<UI::IFocusable>(window)) TryShowingBanner(ActiveState(), FocusedWindow());
    }));
}

void Banners::OnAdvertsBlocked() {
    stateEvents.clear();
    windowEvents.clear();
    // Forgotten together with the hiding, or the same banner would later pass for already shown.
    current.reset();
    Core::Plugins()->Ads().Banner().Hide();
}

void Banners::OnStateWillChange(const StateRef& previous, const StateRef& next) {
    // Windows that open or close during the change must not bring up a banner for the old state.
    windowEvents.clear();
    Log::InfoFormat("State will change '{0}' >>> '{1}'", NameOf(previous), NameOf(next));
    HideCurrent();
}

void Banners::OnStateChanged(const StateRef& previous, const StateRef& next) {
    ConnectWindowEvents();
    Log::InfoFormat("State changed '{0}' >>> '{1}'", NameOf(previous), NameOf(next));
    TryShowingBanner(next, FocusedWindow());
}

std::optional<std::size_t> Banners::TryGetValidBanner(const StateRef& state, WindowHandle window) const {
    Log::InfoFormat("TryGetValidBanner state = {0}, window = {1}", NameOf(state), NameOf(window));
    if (!state || !config) return std::nullopt;
    std::optional<std::string> windowKey;
    if (window) windowKey = window->Key();
    const std::vector<BannerConfig>& banners = config->banners.configs;
    // The order of the configuration decides, and one fitting context is enough. Say entry 0 wants
    // window "shop" in state "map", and entry 1 takes "map" with None: over the shop the result is
    // 0, over another window or none it is 1.
    for (std::size_t i = 0; i < banners.size(); ++i) {
        for (const BannerContext& context : banners[i].contexts) {
            if (context.Allows(state->Identifier(), windowKey)) return i;
        }
    }
    return std::nullopt;
}

void Banners::TryShowingBanner(const StateRef& state, WindowHandle window) {
    Log::InfoFormat("Try showing banner. State = {0}, Window = {1}", NameOf(state), NameOf(window));
    if (displayRestrictions.IsLocked() || allAdverts.IsLocked())
        return Log::Info("Won't show banner as it's blocked from outside");
    std::optional<std::size_t> chosen = TryGetValidBanner(state, window);
    if (!chosen) return Log::Info("Try showing banner, but no valid banner found.");
    const BannerConfig& banner = config->banners.configs[*chosen];
    // An empty current equals no place, so the first banner gets through. A different place
    // replaces the old one without a Hide in between.
    if (chosen == current) return Log::InfoFormat("Banners {0} already being shown", banner.key);
    current = chosen;
    Log::InfoFormat("Try showing banner {0}", banner.key);
    Core::Plugins()->Ads().Banner().Show(banner.pmVariant, banner.bannerPlacement);
}

void Banners::TryHidingBanner(const StateRef& state, WindowHandle window) {
    Log::InfoFormat("Try hiding banner. State = {0}, Window = {1}", NameOf(state), NameOf(window));
    // Keeps the banner as long as any entry fits, even another one; TryShowingBanner makes that
    // switch once the window is shown.
    if (!TryGetValidBanner(state, window)) HideCurrent();
}

void Banners::HideCurrent() {
    // Tests whether a place was set, not its value, so the banner at place 0 is hidden too.
    // Clearing it here makes a second call do nothing.
    if (!std::exchange(current, std::nullopt)) return;
    Log::Info("Hiding banner.");
    Core::Plugins()->Ads().Banner().Hide();
}

} // namespace Nembrio::Advertisements
