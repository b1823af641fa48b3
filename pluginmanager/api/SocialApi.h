/*
 * Declares the static calls by which the game shares, writes mails and messages, uses Facebook and
 * the clipboard, and puts questions to the player. No object is needed: the bridges reach the
 * Facebook calls through PluginManager's name. A call that returns nothing reports later, if it
 * reports at all, through an event of PluginManager or through the completion handler given to it.
 * Many overloads take several texts in a row, so the order of arguments has to be checked by eye.
 */
#pragma once

#include "engine/base/Vector2.h"
#include "pluginmanager/common/Types.h"

namespace PM {

// The part of PluginManager that reaches other people, and asks the player something.
class SocialApi {
public:
    using CompletionHandler = Nembrio::Plugins::IFacebook::CompletionHandler;
    using Picture = engine::Handle<engine::Texture>;

    // A panel to share texts and pictures
    static void OpenSharePanel(const Texts& items);
    static void OpenSharePanel(const Texts& items, const std::string& mailTitle);
    static void OpenSharePanel(const Texts& items, engine::Vector2 position);
    static void OpenSharePanel(const Texts& items, const std::string& mailTitle, engine::Vector2 position);
    // Takes one message where the other forms take a list of texts.
    static void OpenSharePanel(const std::string& message, Picture picture, const std::string& mailTitle);
    static void OpenSharePanel(const Texts& items, Picture picture, const std::string& mailTitle);
    static void OpenShareWithGif(const Texts& items, const std::string& gifPath);
    static void OpenShareWithGif(const Texts& items, const std::string& gifPath, engine::Vector2 position);

    static void ShowMailComposer(const std::string& recipient, const std::string& subject,
                                 const std::string& message);
    // SendWhatsAppMessage returns nothing, so a caller that wants to offer another way has to ask
    // here first.
    static bool IsWhatsAppAvailable();
    static void SendWhatsAppMessage(const std::string& message);

    // The social network
    static void FacebookLogin(); // with the permissions of the last time
    static void FacebookLogin(const Texts& permissions);
    static void FacebookLogout();
    static bool IsFacebookInitialized();
    static bool IsFacebookLoggedIn();
    static std::string FacebookUserId();
    static std::string FacebookAccessToken();
    // Returns nothing because the name comes later, with FacebookUserNameDownloaded.
    static void GetFacebookUserName();
    // The message comes before the link here, but FacebookShare wants the link second and the
    // message last. All are strings, so the compiler does not notice a mix-up.
    static void FacebookInvite(const std::string& subject, const std::string& message,
                               const std::string& link);
    static void FacebookInvite(const std::string& subject, const std::string& message,
                               const std::string& link, const Texts& toUsers);
    static void FacebookShare(const std::string& subject, const std::string& link, const std::string& picture,
                              const std::string& message);
    static void FacebookShareWithTexture(const std::string& subject, const std::string& link, Picture picture,
                                         const std::string& message);
    // This short form starts with the message, the long one with the subject. The number of
    // arguments decides which one is called.
    static void FacebookShareForMacOS(const std::string& message, const std::string& link);
    static void FacebookShareForMacOS(const std::string& subject, const std::string& link,
                                      const std::string& picture, const std::string& message,
                                      const std::string& redirectLink);
    // The handler is taken by value, so a caller that no longer needs its own can move it in, as
    // the Facebook bridge does.
    static void FacebookGraphRequest(const std::string& path, HttpMethod method, const ValueMap& parameters,
                                     CompletionHandler completed);
    static void FacebookGraphRequest(const std::string& path, HttpMethod method, CompletionHandler completed);
    static void FacebookGraphRequest(const std::string& path, CompletionHandler completed);
    // The lists to and excludeIds have the same type, and so have message, data and title. Swapped
    // arguments compile and reach the wrong people.
    static void FacebookAppRequest(const std::string& message, const Texts& to, const std::string& data,
                                   const std::string& title, const Texts& excludeIds, int maxRecipients,
                                   CompletionHandler completed);
    static void FacebookLike();
    static void FacebookLike(const std::string& pageUrl);
    static void FacebookLike(PMFBSite site);

    // Clipboard
    static bool CopyToClipboard(const std::string& text);
    static std::string PasteFromClipboard();

    // Questions to the player. The answer is an event.
    static void ShowPopup(const std::string& title, const std::string& message, const std::string& button);
    static void ShowPopup(const std::string& title, const std::string& message, const Texts& buttons);
    static void ShowPrompt(const std::string& title, const std::string& message,
                           const std::string& placeHolder, Flag autocomplete);
    static void ShowPrompt(const std::string& title, const std::string& message,
                           const std::string& placeHolder, const Texts& buttons, Flag autocomplete);
    // The type of the fourth argument picks the form: a list means buttons, a single text means a
    // second input field's placeholder.
    static void ShowPrompt(const std::string& title, const std::string& message,
                           const std::string& placeHolder1, const std::string& placeHolder2,
                           Flag autocomplete);
};

} // namespace PM
