/*
 * Answers questions about the configuration from two maps of the platform manager, one remote and
 * one local, and hands refreshes, review and functionality to its main parameters. No value is
 * kept here, so each call reads what the manager holds at that moment. Gaps in the maps are logged
 * with low priority, and without a manager the answers are empty or false.
 */
#include "pluginmanager/api/ConfigurationApi.h"

#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "pluginmanager/api/DeviceApi.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/platform/MainParameters.h"
#include "pluginmanager/platform/PlatformPluginManager.h"

namespace PM {

using namespace engine;

namespace {

// With "key", "SOME_KEY" and " in server xml" the line ends in "key=SOME_KEY in server xml";
// `where` has to bring its own leading space.
void NoteMissing(std::string_view what, std::string_view text, std::string_view where = "") {
    // The texts are captured by reference, so this function is valid only while the call lasts.
    PMLogger::Info(
        [&] {
            return Format("WARNING: Plugin Manager dont have parameter with {0}={1}{2}", what, text, where);
        },
        LogPriority::Low);
}

// Logs the empty map itself, so a caller that stops on false gives one warning and not a second
// one about the key.
bool HasLocalParameters(const PlatformPluginManager& platform) {
    bool hasAny = !platform.LocalParameters().Empty();
    if (!hasAny) PMLogger::Info("WARNING: Plugin Manager dont have any parameters", LogPriority::Low);
    return hasAny;
}

} // namespace

std::string ConfigurationApi::GetParameter(std::string_view key) {
    // The remote map is asked first and logs a gap even when the local one then has the key. A
    // remote value that is present but empty also falls through, so it cannot blank out a local
    // one.
    std::string value = GetRemoteParameter(key);
    return value.empty() ? GetLocalParameter(key) : value;
}

std::string ConfigurationApi::GetRemoteParameter(std::string_view key) {
    Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance();
    if (!platform) return "";
    const TextMap& parameters = platform->RemoteParameters();
    // An empty map gets a warning about the whole configuration instead of one about the key.
    if (parameters.Empty())
        PMLogger::Info("WARNING: Plugin Manager dont have any parameters from server,probably connections "
                       "problem, parameters are not readed in xml",
                       LogPriority::Low);
    else if (!parameters.Contains(key))
        NoteMissing("key", key, " in server xml");
    return ValueOf(parameters, key);
}

std::string ConfigurationApi::GetLocalParameter(std::string_view key) {
    Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance();
    if (!platform || !HasLocalParameters(*platform)) return "";
    if (!platform->LocalParameters().Contains(key)) NoteMissing("key", key);
    return ValueOf(platform->LocalParameters(), key);
}

std::string ConfigurationApi::GetLocalParameterKey(std::string_view value) {
    Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance();
    if (!platform || !HasLocalParameters(*platform)) return "";
    // Keys are not indexed by value, so this walks the map and stops at the first match. If two
    // keys share a value, the map's order decides which one is returned.
    for (const auto& [key, itsValue] : platform->LocalParameters()) {
        if (itsValue == value) return key;
    }
    NoteMissing("value", value);
    return "";
}

void ConfigurationApi::RefreshConfig() {
    if (Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance())
        platform->mainParameters->RefreshConfig();
}

void ConfigurationApi::RefreshConfig(const std::string& configUrl) {
    if (Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance())
        platform->mainParameters->RefreshConfig(configUrl);
}

void ConfigurationApi::RefreshConfig(const TextMap& config) {
    if (Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance())
        platform->mainParameters->RefreshConfig(config);
}

bool ConfigurationApi::IsInReview() {
    Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance();
    // Without a manager the version counts as not in review.
    return platform && platform->mainParameters->IsInReview();
}

bool ConfigurationApi::IsInTier(const std::string& tier) {
    // The tier completes the key, so "2" reads PM_COUNTRIES_TIER_2, from the remote map alone.
    // "US;CA;;GB" gives three countries; as empty parts are dropped, a device whose country is an
    // empty text is in no tier.
    Texts countries = Split(GetRemoteParameter("PM_COUNTRIES_TIER_" + tier), ";", EmptyParts::Drop);
    // The comparison is exact, so "us" in the list does not match "US".
    return std::ranges::find(countries, DeviceApi::GetDeviceLocalization()) != countries.end();
}

bool ConfigurationApi::IsFunctionalityEnable(PMFunctionality functionality) {
    Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance();
    return platform && platform->mainParameters->IsFunctionalityEnable(functionality);
}

bool ConfigurationApi::IsFunctionalityEnableInReview(PMFunctionality functionality) {
    // The answer does not depend on whether the version is in review.
    return IsFunctionalityEnable(functionality);
}

void ConfigurationApi::SetUserId(const std::string& userId) {
    if (Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance())
        platform->SetUserId(userId);
}

} // namespace PM
