/*
 * Reads words, numbers and switches out of a source's elements and refuses what it can't read. An
 * error found in a bare text names no element; Render adds the one it was working on.
 */
#include "tools/content/sound/Source.h"

#include "engine/base/Number.h"
#include "engine/base/Text.h"

#include <algorithm>

namespace soundmaker {

std::vector<std::string> Words(std::string_view text) {
    return engine::SplitAtAny(text, " \t\r\n", engine::EmptyParts::Drop);
}

double NumberOf(const std::string& text) {
    std::optional<double> number = engine::ParseDouble(text);
    if (!number) throw SourceError("'" + text + "' is no number");
    return *number;
}

// The other value stands in only for a missing attribute; one that is there but holds no number
// throws.
double Number(const engine::XmlNode& element, std::string_view name, double otherwise) {
    const std::string* text = element.Attribute(name);
    return text ? NumberOf(*text) : otherwise;
}

std::string Text(const engine::XmlNode& element, std::string_view name, std::string_view otherwise) {
    const std::string* text = element.Attribute(name);
    return text ? *text : std::string(otherwise);
}

// Only the exact text "true" switches it on; anything else counts as off.
bool Flag(const engine::XmlNode& element, std::string_view name) {
    return Text(element, name, "false") == "true";
}

void CheckAttributes(const engine::XmlNode& element, std::string_view known) {
    std::vector<std::string> names = Words(known);
    for (const engine::XmlAttribute& attribute : element.attributes)
        if (std::find(names.begin(), names.end(), attribute.name) == names.end())
            throw SourceError(element, "there is no '" + attribute.name + "'");
}

} // namespace soundmaker
