#include "framework/networking/connection/SharedTemplates.h"

#include "engine/base/Files.h"
#include "engine/base/JsonValue.h"
#include "framework/core/logging/Log.h"

namespace Nembrio::Networking::VeltranCore {

using namespace engine;

namespace {

constexpr std::string_view TemplatesFile = "Online/templates.json";

JsonValue ReadTemplatesFile() {
    try {
        return JsonValue::Read(ReadText(folders.FindContent(TemplatesFile).value_or("")).value_or(""));
    } catch (const JsonError& error) {
        Log::ErrorFormat("{0} can't be read: {1}", TemplatesFile, error.what());
        return {};
    }
}

} // namespace

SharedTemplates LoadSharedTemplates() {
    SharedTemplates listed;
    for (const auto& [path, entry] : ReadTemplatesFile().Members()) {
        std::string sort = entry["sort"].Text();
        if (sort == "player" || sort == "scene") {
            listed[path] = sort == "scene" ? ObjectSort::Scene : ObjectSort::Player;
        } else {
            Log::ErrorFormat("{0}: the sort of {1} is neither player nor scene", TemplatesFile, path);
        }
    }
    return listed;
}

bool IsClaimable(std::string_view templatePath) {
    const JsonValue listed = ReadTemplatesFile();
    return listed[templatePath]["claimable"].Bool();
}

} // namespace Nembrio::Networking::VeltranCore
