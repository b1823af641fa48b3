#include "pluginmanager/common/AndroidUtilitiesManager.h"

#include "engine/base/Culture.h"
#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "pluginmanager/common/PMPopupManager.h"

namespace PM {

using namespace engine;

DESCRIBE(AndroidUtilitiesManager) {
    c.Base<AbstractManager>();
    c.METHOD(onPopupButtonPressed).METHOD(onPopupCanceled);
    c.METHOD(onPromptPositiveButtonPressed).METHOD(onPromptNegativeButtonPressed);
    c.METHOD(onPromptBackButtonPressed).METHOD(onPromptCanceled).METHOD(OnFalseBackFromBackground);
}

std::string AndroidUtilitiesManager::GetBundleIdentifier() const {
    return "";
}

std::string AndroidUtilitiesManager::GetAppVersion() const {
    return "";
}

std::string AndroidUtilitiesManager::GetBuildVersion() const {
    return "";
}

std::string AndroidUtilitiesManager::GetDeviceLanguage() const {
    return "";
}

std::string AndroidUtilitiesManager::GetDeviceLanguageISO2() const {
    return "";
}

std::string AndroidUtilitiesManager::GetISOCountry() const {
    return Culture::Device().Country3();
}

std::string AndroidUtilitiesManager::GetISOLanguage() const {
    return "";
}

bool AndroidUtilitiesManager::IsKindleFire() const {
    return false;
}

bool AndroidUtilitiesManager::IsAndroidTV() const {
    return false;
}

bool AndroidUtilitiesManager::IsFromAmazonStore() const {
    return false;
}

int AndroidUtilitiesManager::GetSDKVersion() const {
    return 0;
}

float AndroidUtilitiesManager::GetOSVersion() const {
    return 0;
}

std::string AndroidUtilitiesManager::GetOSVersionString() const {
    return "";
}

std::string AndroidUtilitiesManager::GetProp(const std::string&) const {
    return "";
}

bool AndroidUtilitiesManager::HasApp(const std::string& appId) const {
    return Device::Get<Apps>().IsInstalled(appId);
}

void AndroidUtilitiesManager::OpenApp(const std::string&) {}

Answer<AlertAnswer> AndroidUtilitiesManager::ShowPopUp(const std::string& title, const std::string& message,
                                                       const Texts& buttons) {
    if (buttons.empty() || buttons.size() > 2) return Answer<AlertAnswer>::Given({});
    FalseBackFromBackgroundEvent.Raise();
    Answer<AlertAnswer> answer = Device::Get<Dialogs>().Alert(title, message, buttons);
    answer.Then(this, &AndroidUtilitiesManager::TellPopupAnswer);
    return answer;
}

void AndroidUtilitiesManager::TellPopupAnswer(const Answer<AlertAnswer>& answer) {
    onPopupButtonPressed(answer.Value().caption);
}

Answer<std::optional<std::string>> AndroidUtilitiesManager::ShowPrompt(const std::string& title,
                                                                       const std::string& message,
                                                                       const std::string& placeholder,
                                                                       const Texts& buttons) {
    const bool areGiven = buttons.size() == 2;
    FalseBackFromBackgroundEvent.Raise();
    Answer<std::optional<std::string>> answer = Device::Get<Dialogs>().Prompt(
        title, message, placeholder, areGiven ? buttons[0] : "OK", areGiven ? buttons[1] : "NO");
    answer.Then(this, &AndroidUtilitiesManager::TellPromptAnswer);
    return answer;
}

void AndroidUtilitiesManager::TellPromptAnswer(const Answer<std::optional<std::string>>& answer) {
    const std::optional<std::string>& typed = answer.Value();
    typed ? onPromptPositiveButtonPressed(*typed) : onPromptCanceled();
}

void AndroidUtilitiesManager::onPopupButtonPressed(const std::string& caption) {
    if (Handle<PMPopupManager> popups = PMPopupManager::Instance()) popups->NativePopupAction(caption);
}

void AndroidUtilitiesManager::onPromptPositiveButtonPressed(const std::string& typed) {
    if (Handle<PMPopupManager> popups = PMPopupManager::Instance()) popups->NativePromptAccept(typed);
}

void AndroidUtilitiesManager::onPromptCanceled() {
    if (Handle<PMPopupManager> popups = PMPopupManager::Instance()) popups->NativePromptCancel();
}

} // namespace PM
