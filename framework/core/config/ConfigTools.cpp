#include "framework/core/config/ConfigTools.h"

#include "engine/base/Files.h"
#include "engine/base/Hash.h"
#include "framework/core/logging/Log.h"
#include "framework/core/serialization/Json.h"

namespace Nembrio::Config {

namespace {

using engine::Ref;

// A file and not a constant: the text holds the date of the commit, and no program should link anew for that.
constexpr std::string_view hashPath = "Core/configHash.txt";

Ref<Config> lastLoadedConfig;
bool isConfigFileUnchanged = false;

std::string ReadContent(std::string_view path) {
    std::optional<engine::Path> file = engine::folders.FindContent(path);
    return file ? engine::ReadText(*file).value_or("") : "";
}

} // namespace

Ref<Config> ConfigTools::LoadConfig(bool forceReload) {
    if (lastLoadedConfig && !forceReload) return lastLoadedConfig;
    return lastLoadedConfig = LoadConfig(LoadConfigText().value_or(""));
}

Ref<Config> ConfigTools::LoadConfig(const std::string& text) {
    try {
        return engine::Make<Config>(*Serialization::Json::GetPropertyTreeFromJson(text));
    } catch (const Serialization::InvalidJsonFormatException&) {
        Log::Error("Corrupted config file. Check config.json.");
        throw;
    }
}

void ConfigTools::ResetConfigCache() {
    lastLoadedConfig = nullptr;
}

std::optional<std::string> ConfigTools::LoadConfigText() {
    std::string text = ReadContent(RelativeConfigPath);
    if (text.empty()) {
        Log::Warning("Local config not found");
        return std::nullopt;
    }
    isConfigFileUnchanged = ValidateHash(text);
    return text;
}

bool ConfigTools::IsConfigFileUnchanged() {
    return isConfigFileUnchanged;
}

std::string ConfigTools::GetConfigHash() {
    return ReadContent(hashPath);
}

std::string ConfigTools::GetChecksum(std::string_view text) {
    return engine::Md5(text);
}

bool ConfigTools::ValidateHash(std::string_view text) {
    return GetChecksum(text) == GetConfigHash();
}

} // namespace Nembrio::Config
