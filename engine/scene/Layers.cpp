/*
 * Keeps one table of 32 layer names for the whole program and uses it to turn sets of layers into
 * text and back. Load fills the table; before that no name is found and masks are written as
 * numbers. Read rejects a text with an unknown word, while LayerMask::Of passes over unknown
 * names.
 */
#include "engine/scene/Layers.h"

#include "engine/base/Check.h"
#include "engine/base/Files.h"
#include "engine/base/Number.h"
#include "engine/reflect/Describe.h"
#include "engine/scene/TemplateReader.h"

#include <array>
#include <sstream>

namespace engine {

namespace {

std::array<std::string, 32>& Names() {
    static auto& names = *new std::array<std::string, 32>;
    return names;
}

} // namespace

int Layers::Find(std::string_view name) {
    // Unnamed layers have an empty name in the table, so without this an empty text would find the
    // first of them.
    if (name.empty()) return -1;
    auto found = std::ranges::find(Names(), name);
    return found == Names().end() ? -1 : int(found - Names().begin());
}

const std::string& Layers::Name(int layer) {
    static const std::string none;
    return layer >= 0 && layer < 32 ? Names()[layer] : none;
}

void Layers::Load() {
    std::optional<Path> file = folders.FindContent("layers.xml");
    Check(file.has_value(), "there is no content/layers.xml");
    std::shared_ptr<const XmlNode> document = ReadXmlFile(*file);
    for (const XmlNode& layer : document->Root()->children) {
        const std::string* name = layer.Attribute("name");
        const std::string* number = layer.Attribute("number");
        std::optional<std::int32_t> index = number ? ParseInt(*number) : std::nullopt;
        // Elements without a usable number from 0 to 31 are skipped; of two with the same number
        // the later wins.
        if (name && index && *index >= 0 && *index < 32) Names()[*index] = *name;
    }
}

std::string Layers::Write(const LayerMask& mask) {
    std::string text;
    for (int layer = 0; layer < 32; ++layer) {
        if (!mask.Contains(layer)) continue;
        text += text.empty() ? "" : " ";
        // With layer 0 named Ground and layer 2 unnamed, bits 5 become "Ground 2", which Read
        // takes back.
        text += Name(layer).empty() ? ToText(layer) : Name(layer);
    }
    return mask == LayerMask::All() ? "All" : text;
}

std::optional<LayerMask> Layers::Read(std::string_view text) {
    if (text == "All") return LayerMask::All();
    LayerMask mask;
    std::istringstream words{std::string(text)};
    for (std::string word; words >> word;) {
        int layer = Find(word);
        if (layer < 0) layer = ParseInt(word).value_or(-1);
        // Shifting a bit in Of is defined only for 0 to 31.
        if (layer < 0 || layer > 31) return std::nullopt;
        mask = mask | LayerMask::Of(layer);
    }
    return mask;
}

DESCRIBE(LayerMask) {
    c.Name("layers").Text<&Layers::Write, &Layers::Read>();
    c.FIELD(bits);
}

LayerMask LayerMask::Of(std::initializer_list<std::string_view> names) {
    LayerMask mask;
    for (std::string_view name : names) {
        int layer = Layers::Find(name);
        if (layer >= 0) mask = mask | Of(layer);
    }
    return mask;
}

} // namespace engine
