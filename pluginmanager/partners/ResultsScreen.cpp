/*
 * Closes the panel through Back, Escape or SignOut, where the last signs the player out first, and
 * keeps Back selected in each frame that does not close it.
 */
#include "pluginmanager/partners/ResultsScreen.h"

#include "engine/device/Device.h"
#include "engine/device/SocialPlatform.h"
#include "engine/scene/SceneObject.h"

namespace partners {

using namespace engine;

void ResultsScreen::OnOpened() {
    back = SetButton(Root().FindBelow("Back"), [this] { Close(); });
    SetButton(Root().FindBelow("SignOut"), [this] {
        Device::Get<SocialPlatform>().SignOut();
        Close();
    });
}

void ResultsScreen::OnFrame() {
    if (EscapeWasTyped()) return Close();
    KeepSelected(back);
}

} // namespace partners
