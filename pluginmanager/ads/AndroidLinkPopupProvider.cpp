/*
 * Shows a native popup with two buttons as an advert, filled from remote parameters. Its content
 * is checked once the plugin manager is ready, and ShowAd refuses until then or if a part is
 * empty. The answer comes back on two paths, one for a pressed button and one for closing without
 * any, and each ends the advert.
 */
#include "pluginmanager/ads/AndroidLinkPopupProvider.h"

#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "engine/device/OutsideScreen.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/PMPopup.h"

namespace PM {

using namespace engine;

DESCRIBE(AndroidLinkPopupProvider) {
    c.Base<IProvider>();
}

namespace {

// OnButton knows this popup's buttons by their captions alone, so another popup with the same
// captions would be taken for this one.
const std::string refusal = "No, thanks";
const std::string consent = "Get it now!";

} // namespace

void AndroidLinkPopupProvider::Initialize(Handle<SceneObject> parent, const Texts&) {
    PMLogger::Info("Start LinkPopup Initialization");
    PlaceBelow(parent);
    // If the manager is ready already, the check is made at once and doesn't depend on an event
    // that may have passed.
    if (PluginManager::IsPluginManagerReady())
        CheckContent();
    else
        PluginManager::PluginManagerIsReadyEvent.Add(this, &AndroidLinkPopupProvider::CheckContent);
    PluginManager::PopupButtonClickEvent.Add(this, &AndroidLinkPopupProvider::OnButton);
    PMLogger::Info("Finish LinkPopup Initialization");
}

void AndroidLinkPopupProvider::CheckContent() {
    // Once all three texts were found, this stays true.
    haveContent = haveContent || (!PluginManager::GetRemoteParameter("LINK_POPUP_TITLE").empty() &&
                                  !PluginManager::GetRemoteParameter("LINK_POPUP_TEXT").empty() &&
                                  !PluginManager::GetRemoteParameter("LINK_POPUP_URL").empty());
}

bool AndroidLinkPopupProvider::ShowAd(const std::string&) {
    if (!PluginManager::IsPluginManagerReady()) return false;
    if (!haveContent) {
        PMLogger::Info("You dont have content for link popup on server,please ad tags : LINK_POPUP_TITLE "
                       "LINK_POPUP_TEXT LINK_POPUP_URL");
        return false;
    }
    PMPopup::ShowNativePopup(PluginManager::GetRemoteParameter("LINK_POPUP_TITLE"),
                             PluginManager::GetRemoteParameter("LINK_POPUP_TEXT"), {refusal, consent})
        .Then(this, &AndroidLinkPopupProvider::OnAnswer);
    OutsideScreen::SparePresses();
    isAdShow = true;
    return true;
}

// Who closes it without a button says no as well.
void AndroidLinkPopupProvider::OnAnswer(const Answer<AlertAnswer>& answer) {
    // A pressed button is left to OnButton; ending the advert here too would tell it twice.
    if (answer.Value().index < 0) EndOfAdEvent.Raise();
}

void AndroidLinkPopupProvider::OnButton(const std::string& caption) {
    if (caption != refusal && caption != consent) return;
    if (caption == consent) {
        // Told before the browser opens, so listeners know of it before the game goes to the
        // background.
        FalseBackFromBackgroundEvent.Raise();
        Device::Get<Apps>().OpenAddress(PluginManager::GetRemoteParameter("LINK_POPUP_URL"));
    }
    EndOfAdEvent.Raise();
}

} // namespace PM
