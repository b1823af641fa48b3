/*
 * Builds the OpenGL programs of a shader, one for each set of variant bits in use, and keeps them
 * in the shader's own list. Get adds the bits of the quality level and the present light, searches
 * that list and calls Make on a miss; Make compiles the sources behind a head of defines written
 * by Head. WarmUp takes the same path in advance, from words like those that Words writes to the
 * log. Building needs a current OpenGL context.
 */
#include "engine/render/drawing/ShaderPrograms.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/render/GraphicsCard.h"
#include "engine/render/Quality.h"

#include <epoxy/gl.h>

namespace engine {
namespace {

// Answers 0 after logging the reason, which Make takes as a sign to give up.
GLuint Compile(GLenum kind, const std::string& source, const std::string& name) {
    GLuint shader = glCreateShader(kind);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint isGood = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isGood);
    if (isGood) return shader;
    char reason[2000] = "";
    glGetShaderInfoLog(shader, sizeof reason, nullptr, reason);
    LogError("shader " + name + " does not compile: " + reason);
    glDeleteShader(shader);
    return 0;
}

// The program must be in use, because glUniform1i acts on the current one. A texture that the
// program does not use has no location and is passed over.
void SetUnit(GLuint program, const std::string& texture, int unit) {
    GLint place = glGetUniformLocation(program, texture.c_str());
    if (place >= 0) glUniform1i(place, unit);
}

// Ties a variant's bit to its word for WarmUp, Words and Head alike; a variant left out of the
// table gets no define.
struct NamedVariant {
    std::uint32_t bit;
    const char* word; // in the sources, and among the keywords of those that are to be warmed up
};
constexpr NamedVariant namedVariants[] = {{ShaderVariant::Skinned, "SKINNED"},
                                          {ShaderVariant::ShadowMap, "SHADOW_MAP"},
                                          {ShaderVariant::Particles, "PARTICLES"},
                                          {ShaderVariant::Faded, "FADED"},
                                          {ShaderVariant::NoPicture, "NO_PICTURE"},
                                          {ShaderVariant::Cut, "CUT"},
                                          {ShaderVariant::Shadows, "SHADOWS"},
                                          {ShaderVariant::Lamps, "LAMPS"},
                                          {ShaderVariant::PlainLight, "PLAIN_LIGHT"},
                                          {ShaderVariant::Unshadowed, "UNSHADOWED"},
                                          {ShaderVariant::Soft, "SOFT"},
                                          {ShaderVariant::Bending, "BENDING"}};

// What the level of quality adds to a shader with these bits.
std::uint32_t QualityVariant(const Shader& shader, std::uint32_t own) {
    const QualityLevel& quality = Quality::Current();
    // Soft and Bending are added just where they can matter, for particles and for shaders that
    // need what is behind them, so other shaders get no extra programs.
    std::uint32_t bits = (quality.shadowMaps > 0 ? ShaderVariant::Shadows : 0) |
                         (quality.lamps > 0 ? ShaderVariant::Lamps : 0) |
                         (quality.plainLight ? ShaderVariant::PlainLight : 0) |
                         (own & ShaderVariant::Particles && quality.softParticles ? ShaderVariant::Soft : 0) |
                         (shader.NeedsBehind() && quality.distortsDrops ? ShaderVariant::Bending : 0);
    // Only when a processor does the drawing do programs also differ by the light of the moment:
    // LAMPS goes when no lamps shine, and UNSHADOWED joins SHADOWS when no shadows fall.
    if (!GraphicsCard::Get().isProcessor) return bits;
    if (!ShaderPrograms::hasLamps) bits &= ~ShaderVariant::Lamps;
    if (!ShaderPrograms::hasShadows && quality.shadowMaps > 0) bits |= ShaderVariant::Unshadowed;
    return bits;
}

// What neither lamps nor shadows fall on has one program for every light.
const ShaderProgram* InOtherLight(std::span<const std::pair<std::uint32_t, ShaderProgram>> programs,
                                  const std::string& fragmentSource, std::uint32_t bits) {
    constexpr std::uint32_t light = ShaderVariant::Lamps | ShaderVariant::Unshadowed;
    // A fragment source that mentions LAMPS does depend on the light and needs a program for each
    // case.
    if (fragmentSource.find("LAMPS") != std::string::npos) return nullptr;
    for (const auto& [known, program] : programs) {
        // Setting both light bits on either side leaves them out of the comparison: SKINNED with
        // LAMPS equals SKINNED with UNSHADOWED, but not PARTICLES with LAMPS.
        if ((known | light) == (bits | light)) return &program;
    }
    return nullptr;
}

} // namespace

// The reference points into the shader's list and holds until a later call adds a program to it. A
// failed build is stored as well, so a broken shader is compiled and logged once for a set of
// bits, not at every draw.
const ShaderProgram& ShaderPrograms::Get(const Shader& shader, std::uint32_t bits) {
    const std::uint32_t own = bits;
    bits |= QualityVariant(shader, own);
    for (const auto& [known, program] : shader.programs) {
        if (known == bits) return program;
    }
    if (const ShaderProgram* same = InOtherLight(shader.programs, shader.fragmentSource, bits)) {
        // The copy carries the same OpenGL name, so one program may stand in the list under
        // several sets of bits. The loop above finds it directly next time.
        shader.programs.emplace_back(bits, ShaderProgram(*same));
        return shader.programs.back().second;
    }
    // Names the bits that were asked for, without those of quality, since WarmUp gets the latter
    // added through Get again.
    LogInfo("New program: " + Words(shader, own));
    shader.programs.emplace_back(bits, Make(shader, bits));
    return shader.programs.back().second;
}

// Takes a shader's name followed by its keywords and variant words, parted by spaces. An unknown
// shader is passed over.
void ShaderPrograms::WarmUp(std::string_view words) {
    static std::vector<Ref<Shader>> held; // one that is freed loses its programs
    std::vector<std::string> keywords = Split(words, " ");
    Ref<Shader> shader = Shader::Find(keywords.front());
    if (!shader) return;
    std::uint32_t bits = shader->KeywordBits(keywords);
    for (const NamedVariant& variant : namedVariants) {
        if (std::ranges::count(keywords, variant.word) > 0) bits |= variant.bit;
    }
    // Without shadow maps at this quality, their programs would not be used.
    if (bits & ShaderVariant::ShadowMap && Quality::Current().shadowMaps == 0) return;
    for (bool withLamps : {true, false}) {
        for (bool withShadows : {true, false}) {
            // QualityVariant reads these two, so the four rounds cover each light. Where no
            // processor draws, all four ask for the same bits and the later ones find the first
            // one's program. Both are left at false.
            hasLamps = withLamps, hasShadows = withShadows;
            Get(*shader, bits);
        }
    }
    if (std::ranges::count(held, shader) == 0) held.push_back(shader);
}

std::string ShaderPrograms::Words(const Shader& shader, std::uint32_t bits) {
    std::string words = shader.name;
    // Bit i belongs to the shader's keyword i, so the variants' bits must lie above the last
    // keyword.
    for (std::size_t i = 0; i < shader.keywords.size(); i++) {
        if (bits >> i & 1) words += " " + shader.keywords[i];
    }
    for (const NamedVariant& variant : namedVariants) {
        if (bits & variant.bit) words += std::string(" ") + variant.word;
    }
    return words;
}

std::string ShaderPrograms::Head(const Shader& shader, std::uint32_t bits, bool isVertex) {
    // GLSL wants the version before everything else, so nothing may be put in front of this head.
    std::string head = "#version 330 core\n";
    for (std::size_t i = 0; i < shader.keywords.size(); i++) {
        if (bits >> i & 1) head += "#define " + shader.keywords[i] + "\n";
    }
    for (const NamedVariant& variant : namedVariants) {
        if (bits & variant.bit) head += std::string("#define ") + variant.word + "\n";
    }
    if (shader.isCutout) head += "#define CUTOUT\n";
    // The distance from one instance to the next: the fixed vectors and then the material's, as
    // they are laid out in the instance data.
    head += "#define INSTANCE_VECTORS " + std::to_string(instanceVectors + shader.vectorCount) + "\n";

    // The material's values travel from the vertex to the fragment program as they are.
    std::string load = "#define LOAD_PROPERTIES(texel)";
    for (int i = 0; i < shader.vectorCount; i++) {
        std::string number = std::to_string(i);
        head += std::string("flat ") + (isVertex ? "out" : "in") + " vec4 property" + number + ";\n";
        // The macro fills the outputs in the vertex program. The fragment program gets it too but
        // must not use it, since its inputs cannot be written.
        load += " property" + number + " = texelFetch(instances, texel + " +
                std::to_string(instanceVectors + i) + ");";
    }
    head += load + "\n";
    for (const ShaderProperty& property : shader.properties) {
        const std::string& name = property.id.Name();
        if (property.kind == PropertyKind::Texture) {
            head += "uniform sampler2D " + name + ";\n";
        } else {
            // A slot counts single floats: slot 6 becomes property1.z, as 6 / 4 is 1 and 6 % 4 is
            // 2. Kinds other than Float name the whole vector.
            head += "#define " + name + " property" + std::to_string(property.slot / 4);
            if (property.kind == PropertyKind::Float) head += std::string(".") + "xyzw"[property.slot % 4];
            head += "\n";
        }
    }
    return head;
}

ShaderProgram ShaderPrograms::Make(const Shader& shader, std::uint32_t bits) {
    ShaderProgram made;
    // Restarts the line count, so that messages point into the shader's own source. The shared
    // source must end with a line break, or the directive would not stand on its own line.
    std::string start = shader.sharedSource + "#line 1\n";
    GLuint vertex =
        Compile(GL_VERTEX_SHADER, Head(shader, bits, true) + start + shader.vertexSource, shader.name);
    GLuint fragment =
        Compile(GL_FRAGMENT_SHADER, Head(shader, bits, false) + start + shader.fragmentSource, shader.name);
    if (!vertex || !fragment) return made;
    GLuint program = glCreateProgram();
    glAttachShader(program, vertex);
    glAttachShader(program, fragment);
    glLinkProgram(program);
    for (GLuint shader : {vertex, fragment}) {
        glDetachShader(program, shader); // or it would stay as long as the program
        glDeleteShader(shader);
    }
    GLint isGood = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &isGood);
    if (!isGood) {
        char reason[2000] = "";
        glGetProgramInfoLog(program, sizeof reason, nullptr, reason);
        LogError("shader " + shader.name + " does not link: " + reason);
        glDeleteProgram(program);
        return made;
    }

    // Needed for the uniforms below, and leaves this program current. Texture units are stored in
    // the program, so setting them once is enough.
    glUseProgram(program);
    for (const ShaderProperty& property : shader.properties) {
        // For a texture the slot is its unit, not a place among the floats.
        if (property.kind == PropertyKind::Texture) SetUnit(program, property.id.Name(), property.slot);
    }
    SetUnit(program, "instances", TextureUnit::Instances);
    SetUnit(program, "bones", TextureUnit::Bones);
    SetUnit(program, "shadowMaps", TextureUnit::ShadowMaps);
    SetUnit(program, "behind", TextureUnit::Behind);
    SetUnit(program, "depths", TextureUnit::Depth);
    SetUnit(program, "mask", TextureUnit::Mask);
    GLuint frame = glGetUniformBlockIndex(program, "Frame");
    // Binding point 0 is where the frame's block is expected; a program that does not use the
    // block has no index.
    if (frame != GL_INVALID_INDEX) glUniformBlockBinding(program, frame, 0);
    made.name = program;
    // A uniform that the program does not use gets -1, which glUniform calls ignore.
    made.firstTexel = glGetUniformLocation(program, "firstTexel");
    made.extra = glGetUniformLocation(program, "extra");
    return made;
}

} // namespace engine
