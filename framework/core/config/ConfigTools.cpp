/*
 * Builds the game's configuration from the delivered text, an optional file laid over it and the
 * stored patch, and swaps patches while the game runs. The loaded tree, its text without the patch
 * and the text of the patch sit together in `lastLoaded`. LoadConfig fills it on first use;
 * ApplyPatch parses the kept text anew, merges the new patch into that and lets the shared Config
 * go from the old patch to the new. For a patch that is saved, ThreeWayMerge first collects the
 * values that it is about to replace.
 */
#include "framework/core/config/ConfigTools.h"

#include "engine/base/Files.h"
#include "engine/base/Hash.h"
#include "engine/base/JsonValue.h"
#include "framework/core/config/PatchStore.h"
#include "framework/core/logging/Log.h"
#include "framework/core/serialization/Json.h"
#include "framework/core/serialization/JsonParser.h"
#include "framework/core/serialization/JsonProperty.h"
#include "framework/core/utilities/FileUtility.h"

namespace Nembrio::Config {

using namespace engine;

namespace {

using namespace Serialization;

// A file and not a constant: the text holds the date of the commit, and no program should link anew for that.
constexpr std::string_view hashPath = "Core/configHash.txt";

// A configuration with the two texts that it is made of.
struct Loaded {
    Ref<Config> config;
    // As it was passed to Load, so without the patch; ApplyPatch starts from it.
    std::string text;
    std::string patchText;
};

Loaded lastLoaded;
bool isConfigFileUnchanged = false;

// A missing, unreadable or empty file comes out as empty text.
std::string ReadContent(std::string_view path) {
    std::optional<Path> file = folders.FindContent(path);
    return file ? engine::ReadText(*file).value_or("") : "";
}

// A broken configuration is passed on to the caller, while ParsePatch only logs a broken patch and
// returns none.
Ref<Config> ParseConfig(const std::string& text) {
    try {
        return Make<Config>(*Json::GetPropertyTreeFromJson(text));
    } catch (const InvalidJsonFormatException&) {
        Log::Error("Corrupted config file. Check config.json.");
        throw;
    }
}

// {"a": {"x": 5}} over {"a": {"x": 1, "y": 2}} gives {"a": {"x": 5, "y": 2}}. Unless both values
// are objects, the upper one replaces the lower one whole.
void LayOver(JsonValue& under, const JsonValue& over) {
    for (const auto& [name, value] : over.Members()) {
        JsonValue merged = under[name];
        if (merged.Kind() == JsonKind::Object && value.Kind() == JsonKind::Object)
            LayOver(merged, value);
        else
            merged = value;
        under.Set(name, std::move(merged));
    }
}

std::string LayOver(std::string text, std::string_view path) {
    try {
        JsonValue config = JsonValue::Read(text);
        LayOver(config, JsonValue::Read(ReadContent(path)));
        return config.Write();
    } catch (const JsonError& error) {
        Log::ErrorFormat("{0} cannot be laid over the configuration: {1}", path, error.what());
        // The merge worked on a parsed copy, so the text is still as it came in.
        return text;
    }
}

// None when it is no JSON.
Ref<PropertyTree> ParsePatch(const std::string& text) {
    try {
        return JsonParser::Parse(text, JsonParser::DuplicateKeys::InvalidFormat);
    } catch (const InvalidJsonFormatException& error) {
        Log::ErrorFormat("Unable to apply patch. Invalid json format. Details in exception:\n{0}",
                         error.what());
        return nullptr;
    }
}

Loaded Load(std::string text) {
    // Braces evaluate from left to right: the text is parsed before it is moved away.
    Loaded loaded{ParseConfig(text), std::move(text), ""};
    std::optional<std::string> patchText = loaded.text.empty() ? std::nullopt : PatchStore::Load();
    if (!patchText) return loaded;
    Ref<PropertyTree> patch = ParsePatch(*patchText);
    if (!patch || patchText->empty()) {
        PatchStore::Drop();
        return loaded;
    }
    // Must come before the update, while the tree still has the values that the patch replaces.
    PatchStore::SaveCounterPatch(*ConfigTools::ThreeWayMerge(*patch, loaded.config.Get(), nullptr));
    loaded.config->Update(*patch);
    loaded.patchText = std::move(*patchText);
    return loaded;
}

} // namespace

Ref<Config> ConfigTools::LoadConfig(bool forceReload) {
    bool isStart = !lastLoaded.config;
    if (isStart) PatchStore::DropIfStartFailed();
    // If loading throws, `lastLoaded` stays as it was; after a failed start the next call counts
    // as a start again.
    if (isStart || forceReload) lastLoaded = Load(LoadConfigText().value_or(""));
    if (isStart && !lastLoaded.patchText.empty()) PatchStore::PutOnTrial(lastLoaded.patchText);
    return lastLoaded.config;
}

Ref<Config> ConfigTools::LoadConfigFromFile() {
    return LoadConfig(LoadConfigText().value_or(""));
}

Ref<Config> ConfigTools::LoadConfig(const std::string& text) {
    return Load(text).config;
}

// The next LoadConfig counts as a start, with both steps in PatchStore that a forced reload leaves
// out.
void ConfigTools::ResetConfigCache() {
    lastLoaded = {};
}

std::optional<std::string> ConfigTools::LoadConfigText(bool preferFile) {
    if (preferFile) {
        // Such a file returns early: nothing is laid over it, and IsConfigFileUnchanged keeps its
        // earlier answer.
        auto file =
            Utility::FileUtility::ReadTextFile(RelativeConfigPath, Utility::TargetDirectory::StreamingAssets);
        if (file) return file;
    }
    std::string text = ReadContent(RelativeConfigPath);
    if (text.empty()) {
        Log::Warning("Local config not found");
        return std::nullopt;
    }
    // The hash belongs to the delivered text, so it is checked before anything is laid over.
    isConfigFileUnchanged = ValidateHash(text);
    return laidOver.empty() ? text : LayOver(std::move(text), laidOver);
}

bool ConfigTools::IsConfigFileUnchanged() {
    return isConfigFileUnchanged;
}

void ConfigTools::ApplyPatch(const std::string& patchText, bool save) {
    // Also makes sure that `lastLoaded` is filled, which the rest relies on.
    Ref<Config> config = LoadConfig();
    if (patchText == lastLoaded.patchText && PatchStore::Knows(patchText)) {
        Log::Info("New patch is identical to currently applied one");
        return;
    }
    Ref<PropertyTree> patch = ParsePatch(patchText);
    if (!patch) return;
    // Keys that the delivered text has twice were reported when it was loaded.
    Ref<PropertyTree> wanted = JsonParser::Parse(lastLoaded.text, JsonParser::DuplicateKeys::FirstStays);
    if (save) PatchStore::Save(patchText, *ThreeWayMerge(*patch, wanted.Get(), nullptr));
    // The wanted tree starts without the last patch. With a = 1 and b = 2 delivered, a last patch
    // a = 5 and a new one b = 7, it holds a = 1 and b = 7, so ReplacePatch also takes a back to 1.
    wanted->Update(*patch);
    // An unsaved patch is remembered here too, as the one that the next call replaces.
    Ref<PropertyTree> previous = ParsePatch(std::exchange(lastLoaded.patchText, patchText));
    config->ReplacePatch(*previous, *patch, *wanted);
}

// For the patch {"a": 5, "c": 6} and a source {"a": 1} the result is {"a": 1, "c": null}.
Ref<PropertyTree> ConfigTools::ThreeWayMerge(PropertyTree& patch, PropertyTree* first, PropertyTree* second) {
    auto treeOf = [](PropertyTree* source, const std::string& key) {
        Ref<PropertyTree>* found = source ? source->PropertyTrees().Find(key) : nullptr;
        return found ? found->Get() : nullptr;
    };
    auto none = [] { return Make<JsonProperty>("null", JsonObjectType::Null); };
    auto merged = Make<PropertyTree>();
    for (auto& [key, tree] : patch.PropertyTrees()) {
        if (PropertyTree* a = treeOf(first, key), *b = treeOf(second, key); a || b) {
            merged->AddPropertyTree(key, ThreeWayMerge(*tree, a, b));
        } else {
            // A tree that neither source has becomes a single null, not an object full of nulls.
            merged->AddProperty(key, none());
        }
    }
    for (auto& [key, property] : patch.Properties()) {
        Ref<PropertyTree::Property>* found = first ? first->Properties().Find(key) : nullptr;
        if (!found && second) found = second->Properties().Find(key);
        merged->AddProperty(key, found ? *found : none());
    }
    return merged;
}

std::string ConfigTools::GetConfigHash() {
    return ReadContent(hashPath);
}

std::string ConfigTools::GetChecksum(std::string_view text) {
    return Md5(text);
}

bool ConfigTools::ValidateHash(std::string_view text) {
    return GetChecksum(text) == GetConfigHash();
}

} // namespace Nembrio::Config
