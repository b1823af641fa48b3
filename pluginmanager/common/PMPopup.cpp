/*
 * Passes both kinds of question to AndroidUtilitiesManager and hands its Answer straight back.
 * Nothing is kept here, so the returned Answer is the caller's only hold on the reply.
 */
#include "pluginmanager/common/PMPopup.h"

#include "pluginmanager/common/AndroidUtilitiesManager.h"

namespace PM {

using namespace engine;

Answer<AlertAnswer> PMPopup::ShowNativePopup(const std::string& title, const std::string& message,
                                             const Texts& buttons) {
    return AndroidUtilitiesManager::Instance()->ShowPopUp(title, message, buttons);
}

// The last flag has no name because it is ignored: true and false give the same prompt.
Answer<std::optional<std::string>> PMPopup::ShowNativePrompt(const std::string& title,
                                                             const std::string& message,
                                                             const std::string& placeholder,
                                                             const Texts& buttons, bool) {
    return AndroidUtilitiesManager::Instance()->ShowPrompt(title, message, placeholder, buttons);
}

} // namespace PM
