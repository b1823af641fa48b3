/*
 * Splits a shader text into its GLSL sources and a description of its properties and drawing
 * state. ReadLines goes through the text line by line; a directive changes the shader or the
 * current source, and any other line is appended to that source. Once all lines are read,
 * PlaceProperties gives each property its slot, which needs the full list. Errors are thrown on
 * the way and end in Read, which logs them and returns null.
 */
#include "engine/render/files/ShaderReader.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"

namespace engine {
namespace {

// A word that is absent and one that is not a number both give the fallback, without an error.
float NumberAt(const std::vector<std::string>& words, std::size_t index, float missing) {
    return index < words.size() ? ParseFloat(words[index]).value_or(missing) : missing;
}

// The quotes around the name are optional. A file that is not found or not readable throws, which
// makes the whole shader fail.
std::string Included(std::string_view name) {
    std::string plain = Replace(name, "\"", "");
    auto file = folders.FindContent("Shaders/" + plain);
    auto text = file ? ReadText(*file) : std::nullopt;
    if (!text) throw std::runtime_error("there is no " + plain + " to include");
    return *text;
}

} // namespace

Ref<Shader> ShaderReader::Read(std::string_view text, const std::string& name) {
    auto shader = Make<Shader>();
    shader->name = name;
    try {
        ShaderReader reader(*shader);
        reader.ReadLines(text);
        reader.PlaceProperties();
        return shader;
    } catch (const std::exception& error) {
        LogError("shader " + name + ": " + error.what());
        return nullptr;
    }
}

void ShaderReader::ReadLines(std::string_view text) {
    for (const std::string& line : Split(text, "\n")) {
        // Splitting at the carriage return too lets files with Windows line ends match the
        // directives. Empty lines are kept in the source, while directive lines leave no line
        // behind.
        std::vector<std::string> words = SplitAtAny(line, " \t\r", EmptyParts::Drop);
        if (words.empty() || !ReadDirective(words)) *source += line + "\n";
    }
}

bool ShaderReader::ReadDirective(const std::vector<std::string>& words) {
    const std::string& what = words[0];
    if (what == "#include" && words.size() > 1) {
        // The included text is read in place by the same reader, so it may hold directives of its
        // own. If it contains #vertex or #fragment, the lines after the #include go to that
        // program as well.
        ReadLines(Included(words[1]));
    } else if (what == "#vertex") {
        source = &shader.vertexSource;
    } else if (what == "#fragment") {
        source = &shader.fragmentSource;
    } else if (what == "#keyword" && words.size() > 1) {
        shader.keywords.push_back(words[1]);
    } else if (what == "#draw") {
        for (std::size_t i = 1; i < words.size(); i++) ReadDraw(words[i]);
    } else if (what == "#color") {
        AddProperty(words, PropertyKind::Color);
    } else if (what == "#vector") {
        AddProperty(words, PropertyKind::Vector);
    } else if (what == "#float") {
        AddProperty(words, PropertyKind::Float);
    } else if (what == "#texture" && words.size() > 1) {
        AddProperty(words, PropertyKind::Texture);
        // Each texture brings a vector of its own: _MainTex adds _MainTex_ST with 1 1 0 0. It
        // counts towards the limit on vectors like a declared one.
        AddProperty({"#vector", words[1] + "_ST", "1", "1", "0", "0"}, PropertyKind::Vector);
    } else {
        // Ordinary preprocessor lines such as #define or #if end up here and stay in the GLSL.
        return false;
    }
    return true;
}

void ShaderReader::ReadDraw(const std::string& word) {
    // The words act in the order in which they are written, and later ones win. "transparent add"
    // first sets alpha blending and then replaces it with adding; "add transparent" would end with
    // alpha.
    static const std::unordered_map<std::string, void (*)(Shader&)> words = {
        {"opaque", [](Shader& s) { s.kind = DrawKind::Opaque; }},
        {"sky", [](Shader& s) { s.kind = DrawKind::Sky; }},
        {"transparent",
         [](Shader& s) {
             s.kind = DrawKind::Transparent;
             s.blending = Blending::Alpha;
             s.writesDepth = false;
         }},
        {"alpha", [](Shader& s) { s.blending = Blending::Alpha; }},
        {"add", [](Shader& s) { s.blending = Blending::Add; }},
        {"multiply", [](Shader& s) { s.blending = Blending::Multiply; }},
        {"nodepthwrite", [](Shader& s) { s.writesDepth = false; }},
        {"nodepthtest", [](Shader& s) { s.testsDepth = false; }},
        {"depthfirst", [](Shader& s) { s.depthFirst = true; }},
        {"bothsides", [](Shader& s) { s.bothSides = true; }},
        {"nearer", [](Shader& s) { s.nearer = true; }},
        {"cutout", [](Shader& s) { s.isCutout = true; }},
        {"behind", [](Shader& s) { s.needsBehind = true; }},
    };
    auto found = words.find(word);
    if (found == words.end()) throw std::runtime_error("#draw does not know " + word);
    found->second(shader);
}

void ShaderReader::AddProperty(const std::vector<std::string>& words, PropertyKind kind) {
    if (words.size() < 2) throw std::runtime_error(words[0] + " has no name");
    ShaderProperty property;
    property.id = PropertyId::Of(words[1]);
    property.kind = kind;
    if (kind == PropertyKind::Texture) {
        property.texture = words.size() > 2 ? words[2] : "white";
    } else {
        // Colours are filled up with 1 and the others with 0: "#color _Color 1 0.5" becomes 1,
        // 0.5, 1, 1, and "#float _Gloss" starts at 0.
        float missing = kind == PropertyKind::Color ? 1.0f : 0.0f;
        property.value = {NumberAt(words, 2, missing), NumberAt(words, 3, missing),
                          NumberAt(words, 4, missing), NumberAt(words, 5, missing)};
    }
    shader.properties.push_back(property);
}

// Vectors and colours first, then the floats, four to a vector.
void ShaderReader::PlaceProperties() {
    // Slots of vectors, colours and floats count single floats, those of textures count textures.
    // A colour, a vector and three floats get the slots 0, 4, 8, 9 and 10. Placing the floats last
    // keeps every vector at a multiple of four.
    int floats = 0;
    for (ShaderProperty& property : shader.properties) {
        if (property.kind == PropertyKind::Texture) property.slot = shader.textureCount++;
        if (property.kind == PropertyKind::Vector || property.kind == PropertyKind::Color) {
            property.slot = floats;
            floats += 4;
        }
    }
    for (ShaderProperty& property : shader.properties) {
        if (property.kind == PropertyKind::Float) property.slot = floats++;
    }
    // Rounds up to whole vectors: 11 floats need (11 + 3) / 4 = 3.
    shader.vectorCount = (floats + 3) / 4;
    if (shader.vectorCount > maxVectors || shader.textureCount > maxTextures) {
        throw std::runtime_error("it has too many properties");
    }
}

} // namespace engine
