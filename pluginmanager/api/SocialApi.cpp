/*
 * Passes sharing, Facebook, clipboard and dialog calls from the game on to the running platform.
 * Platform calls fetch PlatformServices::Running() afresh and do nothing, or answer false or an
 * empty text, when it gives null. Popups and prompts take another path: they need
 * PluginManager::Instance() to be there and then use PMPopup directly. Since both lookups can
 * start the plug-in manager, the first call made here may carry the whole start-up, including an
 * exception from it. No state is kept in this file.
 */
#include "pluginmanager/api/SocialApi.h"

#include "engine/base/Log.h"
#include "pluginmanager/api/PlatformServices.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMPopup.h"
#include "pluginmanager/common/Surroundings.h"

namespace PM {

using namespace engine;

// The pointer serves just this call. It belongs to the platform manager, so it is neither kept nor
// deleted here. With null the request is dropped without notice to the caller, as in the other
// void methods that forward this way.
void SocialApi::OpenSharePanel(const Texts& items) {
    if (PlatformServices* services = PlatformServices::Running()) services->OpenSharePanel(items);
}

void SocialApi::OpenSharePanel(const Texts& items, const std::string& mailTitle) {
    if (PlatformServices* services = PlatformServices::Running()) services->OpenSharePanel(items, mailTitle);
}

void SocialApi::OpenSharePanel(const Texts& items, Vector2 position) {
    if (PlatformServices* services = PlatformServices::Running()) services->OpenSharePanel(items, position);
}

// Goes to an overload of its own instead of being split into smaller calls, so a device's override
// decides how title and position combine.
void SocialApi::OpenSharePanel(const Texts& items, const std::string& mailTitle, Vector2 position) {
    if (PlatformServices* services = PlatformServices::Running())
        services->OpenSharePanel(items, mailTitle, position);
}

void SocialApi::OpenSharePanel(const std::string& message, Picture picture, const std::string& mailTitle) {
    if (PlatformServices* services = PlatformServices::Running())
        services->OpenSharePanel(message, picture, mailTitle);
}

void SocialApi::OpenSharePanel(const Texts& items, Picture picture, const std::string& mailTitle) {
    if (PlatformServices* services = PlatformServices::Running())
        services->OpenSharePanel(items, picture, mailTitle);
}

void SocialApi::OpenShareWithGif(const Texts& items, const std::string& gifPath) {
    if (PlatformServices* services = PlatformServices::Running()) services->OpenShareWithGif(items, gifPath);
}

void SocialApi::OpenShareWithGif(const Texts& items, const std::string& gifPath, Vector2 position) {
    if (PlatformServices* services = PlatformServices::Running())
        services->OpenShareWithGif(items, gifPath, position);
}

void SocialApi::ShowMailComposer(const std::string& recipient, const std::string& subject,
                                 const std::string& message) {
    if (PlatformServices* services = PlatformServices::Running())
        services->ShowMailComposer(recipient, subject, message);
}

bool SocialApi::IsWhatsAppAvailable() {
    PlatformServices* services = PlatformServices::Running();
    // The short circuit keeps a missing platform from being called; false can therefore also mean
    // that no services run.
    return services && services->IsWhatsAppAvailable();
}

void SocialApi::SendWhatsAppMessage(const std::string& message) {
    if (PlatformServices* services = PlatformServices::Running()) services->SendWhatsAppMessage(message);
}

void SocialApi::FacebookLogin() {
    if (PlatformServices* services = PlatformServices::Running()) services->FacebookLogin();
}

void SocialApi::FacebookLogin(const Texts& permissions) {
    if (PlatformServices* services = PlatformServices::Running()) services->FacebookLogin(permissions);
}

void SocialApi::FacebookLogout() {
    if (PlatformServices* services = PlatformServices::Running()) services->FacebookLogout();
}

bool SocialApi::IsFacebookInitialized() {
    PlatformServices* services = PlatformServices::Running();
    return services && services->IsFacebookInitialized();
}

bool SocialApi::IsFacebookLoggedIn() {
    PlatformServices* services = PlatformServices::Running();
    return services && services->IsFacebookLoggedIn();
}

std::string SocialApi::FacebookUserId() {
    PlatformServices* services = PlatformServices::Running();
    // The empty literal turns into a std::string to match the other branch, so the caller owns its
    // result in both cases. An empty result can mean simply that no services run.
    return services ? services->FacebookUserId() : "";
}

std::string SocialApi::FacebookAccessToken() {
    PlatformServices* services = PlatformServices::Running();
    return services ? services->FacebookAccessToken() : "";
}

// The name does not come back from here despite the Get. A caller should follow
// FacebookUserNameDownloaded before calling, or a quick answer could be missed.
void SocialApi::GetFacebookUserName() {
    if (PlatformServices* services = PlatformServices::Running()) services->GetFacebookUserName();
}

void SocialApi::FacebookInvite(const std::string& subject, const std::string& message,
                               const std::string& link) {
    if (PlatformServices* services = PlatformServices::Running())
        services->FacebookInvite(subject, message, link);
}

// An empty toUsers still selects this virtual and is not turned into the three-argument form.
void SocialApi::FacebookInvite(const std::string& subject, const std::string& message,
                               const std::string& link, const Texts& toUsers) {
    if (PlatformServices* services = PlatformServices::Running())
        services->FacebookInvite(subject, message, link, toUsers);
}

void SocialApi::FacebookShare(const std::string& subject, const std::string& link, const std::string& picture,
                              const std::string& message) {
    if (PlatformServices* services = PlatformServices::Running())
        services->FacebookShare(subject, link, picture, message);
}

// Here the picture is an engine texture handle, while FacebookShare names its picture by a string;
// neither is converted to the other.
void SocialApi::FacebookShareWithTexture(const std::string& subject, const std::string& link, Picture picture,
                                         const std::string& message) {
    if (PlatformServices* services = PlatformServices::Running())
        services->FacebookShareWithTexture(subject, link, picture, message);
}

// The message comes first in this form but fourth in the five-argument one, while the link is
// second in both. With strings throughout, the compiler cannot catch a mix-up.
void SocialApi::FacebookShareForMacOS(const std::string& message, const std::string& link) {
    if (PlatformServices* services = PlatformServices::Running())
        services->FacebookShareForMacOS(message, link);
}

void SocialApi::FacebookShareForMacOS(const std::string& subject, const std::string& link,
                                      const std::string& picture, const std::string& message,
                                      const std::string& redirectLink) {
    if (PlatformServices* services = PlatformServices::Running())
        services->FacebookShareForMacOS(subject, link, picture, message, redirectLink);
}

void SocialApi::FacebookGraphRequest(const std::string& path, HttpMethod method, const ValueMap& parameters,
                                     CompletionHandler completed) {
    // The handler is this function's own and is moved on, as it is not used again. When no
    // services run it is destroyed without having been called, so a caller must not wait for it
    // without an end.
    if (PlatformServices* services = PlatformServices::Running())
        services->FacebookGraphRequest(path, method, parameters, std::move(completed));
}

void SocialApi::FacebookGraphRequest(const std::string& path, HttpMethod method,
                                     CompletionHandler completed) {
    FacebookGraphRequest(path, method, {}, std::move(completed));
}

// Shortest form, for reading: (path, done) becomes (path, Get, done), then (path, Get, {}, done),
// so all three forms end in the same platform call.
void SocialApi::FacebookGraphRequest(const std::string& path, CompletionHandler completed) {
    FacebookGraphRequest(path, HttpMethod::Get, std::move(completed));
}

void SocialApi::FacebookAppRequest(const std::string& message, const Texts& to, const std::string& data,
                                   const std::string& title, const Texts& excludeIds, int maxRecipients,
                                   CompletionHandler completed) {
    // The count and the two id lists go on as given, so limits and conflicts between them are for
    // the platform to settle.
    if (PlatformServices* services = PlatformServices::Running())
        services->FacebookAppRequest(message, to, data, title, excludeIds, maxRecipients,
                                     std::move(completed));
}

void SocialApi::FacebookLike() {
    if (PlatformServices* services = PlatformServices::Running()) services->FacebookLike();
}

void SocialApi::FacebookLike(const std::string& pageUrl) {
    if (PlatformServices* services = PlatformServices::Running()) services->FacebookLike(pageUrl);
}

void SocialApi::FacebookLike(PMFBSite site) {
    if (PlatformServices* services = PlatformServices::Running()) services->FacebookLike(site);
}

bool SocialApi::CopyToClipboard(const std::string& text) {
    // Tested before Running(), so in the editor a clipboard call does not start the plug-in
    // manager.
    if (Surroundings::isInEditor) {
        LogWarning("Copy to clipboard does not work in the DLL Release of PMSDK");
        return false;
    }
    PlatformServices* services = PlatformServices::Running();
    return services && services->CopyToClipboard(text);
}

std::string SocialApi::PasteFromClipboard() {
    // The warning takes the place of the clipboard's text, so in the editor the result is not
    // empty and a caller receives this sentence as the pasted text.
    if (Surroundings::isInEditor)
        return "WARNING! Paste from clipboard does not work in the DLL Release of PMSDK";
    PlatformServices* services = PlatformServices::Running();
    return services ? services->PasteFromClipboard() : "";
}

void SocialApi::ShowPopup(const std::string& title, const std::string& message, const std::string& button) {
    // Instance() is called to start the manager and to learn whether there is one; the handle
    // itself is not used. The single caption becomes a list of one, so OK is treated like the list
    // form given just OK.
    if (PluginManager::Instance()) PMPopup::ShowNativePopup(title, message, {button});
}

void SocialApi::ShowPopup(const std::string& title, const std::string& message, const Texts& buttons) {
    if (PluginManager::Instance()) PMPopup::ShowNativePopup(title, message, buttons);
}

void SocialApi::ShowPrompt(const std::string& title, const std::string& message,
                           const std::string& placeHolder, Flag autocomplete) {
    // The empty braces are the list of buttons: this form names none and leaves them to PMPopup.
    if (PluginManager::Instance()) PMPopup::ShowNativePrompt(title, message, placeHolder, {}, autocomplete);
}

void SocialApi::ShowPrompt(const std::string& title, const std::string& message,
                           const std::string& placeHolder, const Texts& buttons, Flag autocomplete) {
    if (PluginManager::Instance())
        PMPopup::ShowNativePrompt(title, message, placeHolder, buttons, autocomplete);
}

void SocialApi::ShowPrompt(const std::string& title, const std::string& message,
                           const std::string& placeHolder1, const std::string&, Flag autocomplete) {
    // No captions can be given in this form; they need the overload that takes Texts.
    if (PluginManager::Instance()) PMPopup::ShowNativePrompt(title, message, placeHolder1, {}, autocomplete);
}

} // namespace PM
