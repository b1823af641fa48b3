#include "pluginmanager/config/PlistLocalConfig.h"

namespace PM {

PlistLocalConfig& PlistLocalConfig::Instance() {
    static PlistLocalConfig instance;
    return instance;
}

std::optional<TextMap> PlistLocalConfig::LoadPlist(std::string_view) {
    return TextMap();
}

bool PlistLocalConfig::ParsePlist(const TextMap&) {
    return true;
}

std::optional<TextMap> PlistLocalConfig::LoadAndParsePlist(std::string_view text) {
    return LoadPlist(text);
}

void PlistLocalConfig::SetNewStartConfigForTest(bool, const std::string&) {}

void PlistLocalConfig::CancelNewStartConfigForTest() {}

} // namespace PM
