/*
 * Runs an advert icon that lives in a window of the game. Once the plug-ins are ready it follows
 * its window, registering with the icon manager when the window will show and unregistering when
 * it will hide. Show picks and loads a picture for a game, and Hide takes it away after a delay.
 * Both report their outcome by events that carry the icon's id. The flags isLoading and isHiding
 * tell which of the two is still under way, and the methods here rely on them to drop or finish
 * it.
 */
#include "pluginmanager/bridges/CoreUIInteractiveIcon.h"

#include "engine/base/Number.h"
#include "engine/base/Random.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/plugins/interfaces/IAds.h"
#include "framework/ui/controls/Button.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/crosspromo/PMInteractiveIconsManager.h"
#include "pluginmanager/toolkit/PMNewResourceManager.h"

namespace PM::CoreModule {

using namespace engine;
using Nembrio::Log;

DESCRIBE(CoreUIInteractiveIcon) {
    c.Base<Component, EventHandler>().FIELD(image);
}

void CoreUIInteractiveIcon::OnStarted() {
    static int nextId = 100000; // no two icons of one run have the same
    // The first icon gets 100000, the next 100001. SetId can still replace the number later.
    id = nextId++;
    if (!image) image = Object().GetBelow<RawImage>(true);
    Check(static_cast<bool>(image), "an icon needs a picture below it");
    if (auto button = image->Get<Nembrio::UI::Button>())
        button->Click.Add(this, [this](Nembrio::UI::Button&) { Press(); });
    Log::InfoFormat("Icon initialized with id {0}", id);
    // Plug-ins that are already initialized will not announce it again, so the event is awaited
    // only when they are not ready yet.
    if (Core::Plugins()->IsInitialized()) return InitializeWindowEvents();
    Core::Plugins()->Initialized.Add(this, &CoreUIInteractiveIcon::InitializeWindowEvents);
}

void CoreUIInteractiveIcon::InitializeWindowEvents() {
    Log::Info("InitializeWindowEvents");
    // Leaving here keeps window empty, by which OnDestroyed knows that nothing was registered.
    if (!Core::Plugins()->Ads().InteractiveIcons().IsAvailable()) return;
    window = Object().GetAbove<Nembrio::UI::Window>(true);
    if (!window) return Log::Error("Core UI Interactive Icon has to be placed in a window to work");
    // The window may have opened before this icon started. Its WillShow would then have been
    // missed, so the handler is called by hand.
    if (window->IsShowing() || window->IsVisible()) OnWindowWillShow();
    window->WillShow.Add(this, &CoreUIInteractiveIcon::OnWindowWillShow);
    window->WillHide.Add(this, &CoreUIInteractiveIcon::OnWindowWillHide);
}

// If the window reopens while a delayed hide is waiting, that hide is finished at once. Its
// IconHideEvent so comes before the new registration and not in the middle of the next showing.
void CoreUIInteractiveIcon::OnWindowWillShow() {
    Log::InfoFormat("Advert icon {0} will show. PM Ready = {1}", appId, Core::Plugins()->IsInitialized());
    if (StopHiding()) OnHidden(); // until then the place counts as taken
    if (auto icons = PMInteractiveIconsManager::Instance()) icons->RegisterCoreIcon(this);
}

void CoreUIInteractiveIcon::OnWindowWillHide() {
    Log::InfoFormat("Advert icon {0} will hide", appId);
    if (auto icons = PMInteractiveIconsManager::Instance()) icons->UnregisterCoreIcon(this, 0);
}

void CoreUIInteractiveIcon::OnDestroyed() {
    if (!window) return;
    OnWindowWillHide();
    // Cancels the delayed call, which would otherwise still be due for a destroyed icon, and lets
    // listeners have their IconHideEvent now.
    if (StopHiding()) OnHidden();
}

// Each picture of the game is equally likely.
void CoreUIInteractiveIcon::ChoosePicture() {
    auto icons = PMInteractiveIconsManager::Instance();
    // Without a manager there are no alternatives to count.
    int alternatives = icons ? icons->GetAlternativesCount(appId) : 0;
    alternative = Random::Shared().Range(-1, alternatives);
}

std::string CoreUIInteractiveIcon::PictureTag() const {
    // For app id 123, alternative -1 gives PMII_123 and alternative 0 gives PMII_123_0.
    return "PMII_" + appId + (alternative < 0 ? "" : "_" + ToText(alternative));
}

std::string CoreUIInteractiveIcon::GetCreative() const {
    // Counts pictures from 1: alternative -1 is creative 1, alternative 0 is creative 2.
    return ToText(alternative + 2);
}

// The answer is true even if there is no picture. Failure is told by ShowIconFailEvent alone, so
// callers must not take the result for success.
bool CoreUIInteractiveIcon::Show(const std::string& newAppId) {
    Log::InfoFormat("Show icon {0} with appid {1}", id, newAppId);
    // A waiting hide is dropped without its event, since the new game takes over the same place.
    StopHiding();
    appId = newAppId;
    // Needs the new appId, for which it counts the alternatives. The tag in turn needs both.
    ChoosePicture();
    if (!PMNewResourceManager::IsResourceExist(PictureTag())) {
        Log::Info("Show Icon Failed");
        Fail();
        return true;
    }
    // Set before Load, so that a callback running within that call leaves it false.
    isLoading = true;
    picture.Load(PictureTag(), [this](const Ref<Texture>& loaded) { OnPicture(loaded); });
    return true;
}

void CoreUIInteractiveIcon::OnPicture(const Ref<Texture>& loaded) {
    isLoading = false;
    if (!loaded) {
        Log::InfoFormat("Texture Failed to Load: {0}", PictureTag());
        return Fail();
    }
    Log::InfoFormat("Texture Loaded: {0}, for app id {1}", PictureTag(), appId);
    Log::InfoFormat("Set texture to {0}", PictureTag());
    ShowPicture(loaded);
    IconShowEvent.Raise(id);
}

void CoreUIInteractiveIcon::Fail() {
    // Gives up the resource and switches the image off before listeners hear of the failure.
    picture.Release();
    ShowPicture(nullptr);
    ShowIconFailEvent.Raise(nullptr, id);
}

void CoreUIInteractiveIcon::ShowPicture(const Ref<Texture>& shown) {
    if (!image) return;
    // The selection is left before the object is switched off and returned after it is switched
    // on. Keep this order when changing the steps between.
    if (!shown) selection.Leave(image->Object());
    image->SetTexture(shown);
    image->Object().SetActive(static_cast<bool>(shown));
    if (shown) selection.Return(image->Object());
}

void CoreUIInteractiveIcon::Hide(float secondsToHide) {
    Log::InfoFormat("Hide interactive icon {0}", appId);
    // A picture still loading is no longer wanted, so it is given up now and not after the delay.
    if (std::exchange(isLoading, false)) picture.Release();
    // The first request sets the time: after Hide(2), a Hide(0) one second later changes nothing.
    if (isHiding) return;
    if (!Core::TarselHost()) return OnHidden(); // the game ends
    isHiding = true;
    Core::TarselHost()->InvokeAfter({this, &CoreUIInteractiveIcon::OnHidden}, secondsToHide);
}

// Answers whether it was hiding.
bool CoreUIInteractiveIcon::StopHiding() {
    // Has to name the same object and method as the InvokeAfter in Hide, since that pair tells
    // which call to cancel.
    if (isHiding && Core::TarselHost())
        Core::TarselHost()->CancelInvokeAfter({this, &CoreUIInteractiveIcon::OnHidden});
    return std::exchange(isHiding, false);
}

void CoreUIInteractiveIcon::OnHidden() {
    Log::InfoFormat("AnimationFinished {0}", appId);
    // Cleared before the event is raised, so a handler that calls Show or Hide finds no hide
    // pending.
    isHiding = false;
    picture.Release();
    ShowPicture(nullptr);
    IconHideEvent.Raise(nullptr, id);
}

void CoreUIInteractiveIcon::RepositionIcon(Vector2) {
    Log::Info("Core icons don't support repositioning");
}

bool CoreUIInteractiveIcon::TouchesOn() {
    auto icons = PMInteractiveIconsManager::Instance();
    return icons && icons->TouchesOn();
}

void CoreUIInteractiveIcon::Press() {
    // Ignores presses while a picture loads or before a first game was assigned.
    if (isLoading || appId.empty()) return;
    Log::Info("Display Store");
    Core::Plugins()->Tracking().LogEvent("InteractiveIcon DisplayStore", {{"appId", appId}});
    // The first argument is the advertised game, the last one the configuration parameter that is
    // also called appId.
    PluginManager::DisplayAppInStore(appId, "ii", Core::Plugins()->Config().GetParameter("appId"));
    IconClickedEvent.Raise(id);
}

} // namespace PM::CoreModule
