/*
 * Looks up texts by name in values.xml and lets the described type of the receiving place parse
 * them. Without the file no value is found.
 */
#include "engine/scene/NamedValues.h"

#include "engine/base/Files.h"
#include "engine/scene/TemplateReader.h"

namespace engine {

namespace {

using ValueTexts = std::map<std::string, std::string, std::less<>>;

ValueTexts ReadValueTexts() {
    ValueTexts texts;
    std::optional<Path> file = folders.FindContent("values.xml");
    if (!file) return texts;
    std::shared_ptr<const XmlNode> document = ReadXmlFile(*file);
    for (const XmlNode& element : document->Root()->children) {
        const std::string* name = element.Attribute("name");
        const std::string* text = element.Attribute("is");
        if (name && text) texts[*name] = *text;
    }
    return texts;
}

} // namespace

bool NamedValues::Assign(std::string_view name, Place place) {
    // Read once, at the first call; later changes of the file are not seen. Of two elements with
    // one name the later counts.
    static const auto& texts = *new ValueTexts(ReadValueTexts());
    auto found = texts.find(name);
    return found != texts.end() && place.AssignText(found->second);
}

} // namespace engine
