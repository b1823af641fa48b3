#pragma once

#include "pluginmanager/common/Types.h"
#include "pluginmanager/common/Version.h"

namespace PM {

// The parameters that come with the game, in the order of their file.
class PlistLocalConfig {
public:
    static PlistLocalConfig& Instance();

    // None without a dictionary in the text. Throws for a text that is no XML or names a key twice.
    static std::optional<TextMap> LoadPlist(std::string_view text);
    bool ParsePlist(const TextMap& parameters); // applies and checks them
    // Both; the game quits when a needed one is missing.
    std::optional<TextMap> LoadAndParsePlist(std::string_view text);

    const std::string& AppId() const { return appId; }
    const std::string& XmlUrl() const { return xmlUrl; }
    const Version& ActualAppVersion() const { return actualAppVersion; }
    void SetActualAppVersion(const Version& version) { actualAppVersion = version; }

    // For testers: the next start, or each one, reads this main document instead.
    static void SetNewStartConfigForTest(bool onlyOnce, const std::string& configName);
    static void CancelNewStartConfigForTest();

private:
    std::string appId;
    std::string xmlUrl;
    Version actualAppVersion;
};

} // namespace PM
