/*
 * Finds shaders by name or alias, and turns names of keywords into the bits that tell a shader's
 * programs apart. The global keywords are one list for the whole program, which KeywordBits adds
 * to those that its caller switched on. Changing that list affects what is drawn everywhere, so
 * SetGlobalKeyword reports it to RenderChanges.
 */
#include "engine/render/Shader.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Xml.h"
#include "engine/render/Screen.h"
#include "engine/render/drawing/RenderChanges.h"
#include "engine/render/drawing/ShaderPrograms.h"
#include "engine/render/files/ShaderReader.h"

namespace engine {
namespace {

// Names under which older data knows our shaders.
const std::unordered_map<std::string, std::string>& Aliases() {
    // Read once, at the first search. Without the file the table stays empty and names stand for
    // themselves; if a name occurs twice, the later entry counts.
    static const auto aliases = [] {
        std::unordered_map<std::string, std::string> read;
        auto file = folders.FindContent("Shaders/aliases.xml");
        auto text = file ? ReadText(*file) : std::nullopt;
        if (!text) return read;
        try {
            XmlNode document = XmlNode::Read(*text);
            for (const XmlNode& alias : document.Root()->children) {
                const std::string* name = alias.Attribute("name");
                const std::string* shader = alias.Attribute("shader");
                if (name && shader) read[*name] = *shader;
            }
        } catch (const XmlError& error) {
            LogError("Shaders/aliases.xml, line " + std::to_string(error.line) + ": " + error.what());
        }
        return read;
    }();
    return aliases;
}

std::vector<std::string>& GlobalKeywords() {
    static std::vector<std::string> keywords;
    return keywords;
}

} // namespace

DESCRIBE(Shader) {
    c.Name("Shader").Base<Resource>();
    c.With(ReadFrom{{".shader"}, [](const std::filesystem::path& file) -> Ref<Resource> {
                        auto text = ReadText(file);
                        if (!text) return nullptr;
                        return ShaderReader::Read(*text, file.stem().string());
                    }});
}

Ref<Shader> Shader::Find(std::string_view name) {
    // An alias is followed once: a target that is itself an alias is not looked up again.
    auto alias = Aliases().find(std::string(name));
    return resources.Load<Shader>("Shaders/" +
                                  (alias == Aliases().end() ? std::string(name) : alias->second));
}

void Shader::WarmUp(std::span<const std::string> names) {
    // Programs need an OpenGL context, which exists while the window is open.
    if (!Screen::IsOpen()) return;
    for (const std::string& name : names) ShaderPrograms::WarmUp(name);
}

void Shader::SetGlobalKeyword(std::string_view keyword, bool on) {
    // Leaving early keeps the list free of duplicates and spares a redraw note when nothing
    // changes.
    if (on == IsGlobalKeyword(keyword)) return;
    auto& keywords = GlobalKeywords();
    if (on)
        keywords.emplace_back(keyword);
    else
        std::erase(keywords, keyword);
    RenderChanges::NoteAll();
}

bool Shader::IsGlobalKeyword(std::string_view keyword) {
    const auto& keywords = GlobalKeywords();
    return std::find(keywords.begin(), keywords.end(), keyword) != keywords.end();
}

const ShaderProperty* Shader::Find(PropertyId id) const {
    for (const ShaderProperty& property : properties) {
        if (property.id == id) return &property;
    }
    return nullptr;
}

std::uint32_t Shader::KeywordBits(std::span<const std::string> switchedOn) const {
    // Bit i stands for keywords[i], so their order gives the bits their meaning, and 32 is the
    // most that fit. With keywords A, B and C, C switched on and A global, the result is 1 + 4 =
    // 5. Names that the shader does not list add nothing.
    std::uint32_t bits = 0;
    for (std::size_t i = 0; i < keywords.size(); i++) {
        bool isOn = std::find(switchedOn.begin(), switchedOn.end(), keywords[i]) != switchedOn.end();
        if (isOn || IsGlobalKeyword(keywords[i])) bits |= 1u << i;
    }
    return bits;
}

} // namespace engine
