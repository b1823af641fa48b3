#include "engine/device/DeviceSettings.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Xml.h"

namespace engine {

DeviceSettings DeviceSettings::Load() {
    DeviceSettings settings;
    std::optional<Path> file = folders.FindContent("device/settings.xml");
    if (!file) return settings;
    try {
        // Parsed before any setting is assigned, so malformed XML leaves all of them at their
        // defaults.
        XmlNode document = XmlNode::Read(ReadText(*file).value_or(""));
        auto read = [&](const char* name) {
            const std::string* value = document.Root()->Attribute(name);
            return value ? *value : "";
        };
        settings.storeAddress = read("storeAddress");
        settings.remoteValues = read("remoteValues");
        // Only the exact text "true" counts; "True" or "1" leave it false.
        settings.limitsAdTracking = read("limitsAdTracking") == "true";
    } catch (const XmlError& error) {
        LogError(file->string() + ":" + std::to_string(error.line) + ": " + error.what());
    }
    return settings;
}

} // namespace engine
