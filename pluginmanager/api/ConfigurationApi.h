#pragma once

#include "pluginmanager/common/Types.h"

namespace PM {

// The part of PluginManager that answers what a configuration says. Nothing here fails: a missing key is an
// empty text.
class ConfigurationApi {
public:
    // The remote value unless that is empty, else the local one.
    static std::string GetParameter(std::string_view key);
    static std::string GetRemoteParameter(std::string_view key);
    static std::string GetLocalParameter(std::string_view key);
    static std::string GetLocalParameterKey(std::string_view value); // the first key with this value

    static void RefreshConfig();
    static void RefreshConfig(const std::string& configUrl);
    static void RefreshConfig(const TextMap& config);

    static bool IsInReview(); // the store does not offer this version yet
    static bool IsInTier(const std::string& tier);
    static bool IsFunctionalityEnable(PMFunctionality functionality);
    static bool IsFunctionalityEnableInReview(PMFunctionality functionality);
    static bool IsAmazonBuild() { return false; }

    static void SetUserId(const std::string& userId);
};

} // namespace PM
