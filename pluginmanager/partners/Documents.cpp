/*
 * Turns a parse error into a log entry of the form path:line: reason, so that callers have only an
 * empty value to deal with.
 */
#include "pluginmanager/partners/Documents.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"

namespace partners {

using namespace engine;

JsonValue ReadDocument(const std::string& name) {
    std::optional<Path> file = folders.FindContent("Partners/" + name);
    if (!file) return {};
    try {
        return JsonValue::Read(ReadText(*file).value_or(""));
    } catch (const JsonError& error) {
        LogError(file->string() + ":" + std::to_string(error.line) + ": " + error.what());
        return {};
    }
}

} // namespace partners
