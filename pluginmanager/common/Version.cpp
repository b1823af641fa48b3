/*
 * Turns text such as "2.129.1" into four comparable numbers and back; places left out hold -1,
 * which ToText skips.
 */
#include "pluginmanager/common/Version.h"

#include "engine/base/Number.h"
#include "engine/base/Text.h"

namespace PM {

using namespace engine;

std::optional<Version> Version::Read(std::string_view text) {
    std::vector<std::string> parts = Split(text, ".");
    if (parts.size() < 2 || parts.size() > 4) return {};
    Version version;
    for (std::size_t i = 0; i < parts.size(); ++i) {
        std::optional<int> number = ParseInt(parts[i]);
        // A negative number would be taken for a missing one, since -1 marks those.
        if (!number || *number < 0) return {};
        version.numbers[i] = *number;
    }
    return version;
}

std::string Version::ToText() const {
    std::string text;
    for (int number : numbers) {
        if (number >= 0) text += (text.empty() ? "" : ".") + std::to_string(number);
    }
    return text;
}

} // namespace PM
