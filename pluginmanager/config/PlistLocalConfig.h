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
    // The same for a file below `content`; what it throws names file and line.
    static std::optional<TextMap> LoadPlistFile(const std::string& name);

    bool ParsePlist(const TextMap& parameters); // applies and checks them
    // Both; the game quits when a needed one is missing.
    std::optional<TextMap> LoadAndParsePlist(std::string_view text);

    const std::string& AppId() const { return appId; }
    void SetAppId(std::string id) { appId = std::move(id); }
    const std::string& XmlUrl() const { return xmlUrl; }
    const Version& ActualAppVersion() const { return actualAppVersion; }
    void SetActualAppVersion(const Version& version) { actualAppVersion = version; }

    // For testers: the next start, or each one, reads this main document instead.
    static void SetNewStartConfigForTest(bool onlyOnce, const std::string& configName);
    static void CancelNewStartConfigForTest();
    // Where the main document lies for this start.
    static std::string TakeStartConfig(const std::string& otherwise);

private:
    std::string appId;
    std::string xmlUrl;
    Version actualAppVersion;
};

} // namespace PM
