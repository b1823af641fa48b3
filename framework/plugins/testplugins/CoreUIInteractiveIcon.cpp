/*
 * Ties an icon to the window around it: once created, it passes the window's WillShow and WillHide
 * on as its own Shown and Hidden.
 */
#include "framework/plugins/testplugins/CoreUIInteractiveIcon.h"

#include "engine/ui/RawImage.h"
#include "framework/core/logging/Log.h"
#include "framework/ui/windows/Window.h"

namespace Nembrio::TestPlugins {

using namespace engine;

DESCRIBE(CoreUIInteractiveIcon) {
    c.Name("Nembrio.TestPlugins.Adverts.CoreUIInteractiveIcon").Base<Component, EventHandler>().FIELD(image);
}

void CoreUIInteractiveIcon::OnCreated() {
    if (!image) image = Object().GetBelow<RawImage>();
    Log::Info("InitializeWindowEvents");
    Handle<UI::Window> window = Object().GetAbove<UI::Window>(true);
    // Without a window, Shown and Hidden are not raised from here, though clicks still are.
    if (!window) return Log::Error("Core UI Interactive Icon has to be placed in a window to work");
    // A window already on its way or open may have raised WillShow before this icon listened, so
    // the icon catches up by hand.
    if (window->IsShowing() || window->IsVisible()) OnWindowWillShow();
    window->WillShow.Add(this, &CoreUIInteractiveIcon::OnWindowWillShow);
    window->WillHide.Add(this, &CoreUIInteractiveIcon::OnWindowWillHide);
}

void CoreUIInteractiveIcon::OnWindowWillShow() {
    Log::Info("Advert icon will show.");
    Show();
}

void CoreUIInteractiveIcon::OnWindowWillHide() {
    Log::Info("Advert icon will hide");
    Hide();
}

} // namespace Nembrio::TestPlugins
