#include "pluginmanager/common/AndroidUtilitiesManager.h"

#include "engine/base/Culture.h"

namespace PM {

using namespace engine;

DESCRIBE(AndroidUtilitiesManager) {
    c.Base<AbstractManager>();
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

bool AndroidUtilitiesManager::HasApp(const std::string&) const {
    return false;
}

void AndroidUtilitiesManager::OpenApp(const std::string&) {}

Answer<AlertAnswer> AndroidUtilitiesManager::ShowPopUp(const std::string&, const std::string&, const Texts&) {
    return Answer<AlertAnswer>::Given({});
}

Answer<std::optional<std::string>> AndroidUtilitiesManager::ShowPrompt(const std::string&, const std::string&,
                                                                       const std::string&, const Texts&) {
    return Answer<std::optional<std::string>>::Given({});
}

} // namespace PM
