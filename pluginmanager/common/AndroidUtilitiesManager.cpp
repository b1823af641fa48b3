/*
 * Answers questions about the program and the device from the engine's application, culture and
 * machine objects, and shows the system's dialogs. ShowPopUp and ShowPrompt raise
 * FalseBackFromBackgroundEvent, open the dialog and return its Answer. A Tell method, chained to
 * the same Answer, passes the result to one of the "on" methods, which hands it to PMPopupManager.
 * So a result reaches both the holder of the Answer and the popup manager.
 */
#include "pluginmanager/common/AndroidUtilitiesManager.h"

#include "engine/base/Culture.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "engine/device/Machine.h"
#include "engine/scene/Application.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/PMPopupManager.h"

namespace PM {

using namespace engine;

DESCRIBE(AndroidUtilitiesManager) {
    c.Base<AbstractManager>();
    // Registered by name, so renaming one of these methods also changes the text by which it can
    // be called.
    c.METHOD(onPopupButtonPressed).METHOD(onPopupCanceled);
    c.METHOD(onPromptPositiveButtonPressed).METHOD(onPromptNegativeButtonPressed);
    c.METHOD(onPromptBackButtonPressed).METHOD(onPromptCanceled).METHOD(OnFalseBackFromBackground);
}

std::string AndroidUtilitiesManager::GetBundleIdentifier() const {
    return application.identifier;
}

std::string AndroidUtilitiesManager::GetAppVersion() const {
    return application.version;
}

std::string AndroidUtilitiesManager::GetBuildVersion() const {
    return ToText(application.buildNumber);
}

std::string AndroidUtilitiesManager::GetDeviceLanguage() const {
    return Culture::Device().Language();
}

// Gives the same as GetDeviceLanguage: both read Language of the device's culture.
std::string AndroidUtilitiesManager::GetDeviceLanguageISO2() const {
    return Culture::Device().Language();
}

std::string AndroidUtilitiesManager::GetISOCountry() const {
    return Culture::Device().Country3();
}

std::string AndroidUtilitiesManager::GetISOLanguage() const {
    return Culture::Device().Language3();
}

bool AndroidUtilitiesManager::IsKindleFire() const {
    return Device::Get<Machine>().IsReader();
}

bool AndroidUtilitiesManager::IsAndroidTV() const {
    return Device::Get<Machine>().IsTelevision();
}

// True for whatever the machine counts as another store; no store's name is compared here.
bool AndroidUtilitiesManager::IsFromAmazonStore() const {
    return Device::Get<Machine>().IsFromOtherStore();
}

int AndroidUtilitiesManager::GetSDKVersion() const {
    return Device::Get<Machine>().InterfaceLevel();
}

float AndroidUtilitiesManager::GetOSVersion() const {
    std::vector<std::string> parts = Split(GetOSVersionString(), ".");
    // Only the first two parts are kept, as a number has room for one point: "7.1.2" gives 7.1 and
    // "9" gives 9. What can't be read as a number gives 0.
    std::string number = parts.size() > 1 ? parts[0] + "." + parts[1] : parts[0];
    return ParseFloat(number).value_or(0);
}

std::string AndroidUtilitiesManager::GetOSVersionString() const {
    return Device::Get<Machine>().SystemVersion();
}

std::string AndroidUtilitiesManager::GetProp(const std::string& key) const {
    return Device::Get<Machine>().SystemProperty(key);
}

bool AndroidUtilitiesManager::HasApp(const std::string& appId) const {
    if (Device::Get<Apps>().IsInstalled(appId)) return true;
    // The text is made inside a lambda, so the logger can leave that work undone when it doesn't
    // write.
    PMLogger::Info(*this, [&] { return "HasApp: " + appId + " not found."; });
    return false;
}

void AndroidUtilitiesManager::OpenApp(const std::string& appId) {
    Device::Get<Apps>().Open(appId);
}

Answer<AlertAnswer> AndroidUtilitiesManager::ShowPopUp(const std::string& title, const std::string& message,
                                                       const Texts& buttons) {
    // Raised before the dialog opens, so that listeners have heard of it before any pause that the
    // dialog may cause.
    FalseBackFromBackgroundEvent.Raise();
    Answer<AlertAnswer> answer = Device::Get<Dialogs>().Alert(title, message, buttons);
    // The answer is chained here and also returned, so the caller can wait for it without taking
    // it from the popup manager.
    answer.Then(this, &AndroidUtilitiesManager::TellPopupAnswer);
    return answer;
}

void AndroidUtilitiesManager::TellPopupAnswer(const Answer<AlertAnswer>& answer) {
    // Only the caption goes on, so two buttons with the same caption look alike to the popup
    // manager.
    onPopupButtonPressed(answer.Value().caption);
}

Answer<std::optional<std::string>> AndroidUtilitiesManager::ShowPrompt(const std::string& title,
                                                                       const std::string& message,
                                                                       const std::string& placeholder,
                                                                       const Texts& buttons) {
    // Captions count only as a pair: with none, one or three of them the prompt shows "OK" and
    // "NO". The check also keeps both indexes within the list.
    const bool areGiven = buttons.size() == 2;
    FalseBackFromBackgroundEvent.Raise();
    Answer<std::optional<std::string>> answer = Device::Get<Dialogs>().Prompt(
        title, message, placeholder, areGiven ? buttons[0] : "OK", areGiven ? buttons[1] : "NO");
    answer.Then(this, &AndroidUtilitiesManager::TellPromptAnswer);
    return answer;
}

void AndroidUtilitiesManager::TellPromptAnswer(const Answer<std::optional<std::string>>& answer) {
    const std::optional<std::string>& typed = answer.Value();
    // Having no value means cancelled. An empty text is still a value and so counts as accepted.
    typed ? onPromptPositiveButtonPressed(*typed) : onPromptCanceled();
}

void AndroidUtilitiesManager::onPopupButtonPressed(const std::string& caption) {
    // With no popup manager the press is dropped here; the holder of the Answer still gets it.
    if (Handle<PMPopupManager> popups = PMPopupManager::Instance()) popups->NativePopupAction(caption);
}

void AndroidUtilitiesManager::onPromptPositiveButtonPressed(const std::string& typed) {
    // The system joins several texts with this word. No prompt here has asked for more than one.
    if (typed.find("OlvexAndroidNative") != std::string::npos) return;
    if (Handle<PMPopupManager> popups = PMPopupManager::Instance()) popups->NativePromptAccept(typed);
}

// Carries no text, and like the methods above does nothing when there is no popup manager.
void AndroidUtilitiesManager::onPromptCanceled() {
    if (Handle<PMPopupManager> popups = PMPopupManager::Instance()) popups->NativePromptCancel();
}

} // namespace PM
