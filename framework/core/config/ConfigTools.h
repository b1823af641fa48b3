#pragma once

#include "framework/core/config/Config.h"

#include <optional>

namespace Nembrio::Config {

// Loads the delivered configuration together with the last patch, and takes new patches while the game runs.
class ConfigTools {
public:
    static constexpr std::string_view RelativeConfigPath = "Core/config.json";
    static constexpr std::string_view LastPatchFilename = "lastPatch.json";
    static constexpr std::string_view LastCounterPatchFilename = "lastCounterPatch.json";
    static constexpr std::string_view PatchedConfigHashKey = "Core_PatchedConfigHash"; // preferences
    static constexpr std::string_view LastPatchIdKey = "Core_LastPatchId";             // preferences

    // The configuration of the game. Read once; throws when the delivered text is no JSON.
    static engine::Ref<Config> LoadConfig(bool forceReload = false);
    static void ResetConfigCache(); // the next call reads again
    // Further ones, which are not kept and which no later patch reaches.
    static engine::Ref<Config> LoadConfigFromFile();
    static engine::Ref<Config> LoadConfig(const std::string& text);
    static void LoadConfig(const char* text) = delete; // it would count as `forceReload`

    // A further file of the content folders, whose values replace those of the delivered text; patches start
    // from the result. Objects are merged, lists are not. The program names it before anything is loaded.
    inline static std::string laidOver;

    // None when there is none. A preferred file among the streaming assets is taken without a check.
    static std::optional<std::string> LoadConfigText(bool preferFile = false);
    static bool IsConfigFileUnchanged(); // whether the text is the one that was built

    // Changes the loaded configuration in place of the last patch. A saved patch also counts for later
    // starts.
    static void ApplyPatch(const std::string& patchText, bool save);
    // A tree with the keys of the patch and the values of the first source that has them, else null. Either
    // source may be none.
    static engine::Ref<PropertyTree> ThreeWayMerge(PropertyTree& patch, PropertyTree* first,
                                                   PropertyTree* second);

    static std::string GetConfigHash(); // of the text as it was built
    static std::string GetChecksum(std::string_view text);
    static bool ValidateHash(std::string_view text);
};

} // namespace Nembrio::Config
