/*
 * Reads which templates players may create at each other's request, merged from one JSON file in
 * each content folder, and tells the sort of each and whether it is claimable. Both public
 * functions read the files anew at each call, so SharedObjects keeps the list it has loaded.
 */
#include "framework/networking/connection/SharedTemplates.h"

#include "engine/base/Files.h"
#include "engine/base/JsonValue.h"
#include "framework/core/logging/Log.h"

namespace Nembrio::Networking::VeltranCore {

using namespace engine;

namespace {

constexpr std::string_view TemplatesFile = "Online/templates.json";

// The build adds the cars to what the tree lists.
JsonValue ReadTemplatesFiles() {
    JsonValue listed = JsonValue::Object();
    for (const Path& folder : folders.content) {
        std::optional<std::string> text = ReadText(folder / TemplatesFile);
        if (!text) continue;
        try {
            for (const auto& [path, entry] : JsonValue::Read(*text).Members()) listed.Set(path, entry);
        } catch (const JsonError& error) {
            // A faulty file is logged and the loop goes on, so the other folders still count.
            Log::ErrorFormat("{0} can't be read: {1}", (folder / TemplatesFile).string(), error.what());
        }
    }
    return listed;
}

} // namespace

SharedTemplates LoadSharedTemplates() {
    SharedTemplates listed;
    for (const auto& [path, entry] : ReadTemplatesFiles().Members()) {
        std::string sort = entry["sort"].Text();
        // The text must match exactly: "Scene" with a capital is logged and left out, and requests
        // for that template are then refused.
        if (sort == "player" || sort == "scene") {
            listed[path] = sort == "scene" ? ObjectSort::Scene : ObjectSort::Player;
        } else {
            Log::ErrorFormat("{0}: the sort of {1} is neither player nor scene", TemplatesFile, path);
        }
    }
    return listed;
}

bool IsClaimable(std::string_view templatePath) {
    const JsonValue listed = ReadTemplatesFiles();
    return listed[templatePath]["claimable"].Bool();
}

} // namespace Nembrio::Networking::VeltranCore
