#include "engine/render/drawing/ShaderPrograms.h"

#include "engine/base/Log.h"
#include "engine/render/Quality.h"

#include <epoxy/gl.h>

namespace engine {
namespace {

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

void SetUnit(GLuint program, const std::string& texture, int unit) {
    GLint place = glGetUniformLocation(program, texture.c_str());
    if (place >= 0) glUniform1i(place, unit);
}

std::uint32_t QualityVariant() {
    const QualityLevel& quality = Quality::Current();
    return (quality.shadowMaps > 0 ? ShaderVariant::Shadows : 0) |
           (quality.lamps > 0 ? ShaderVariant::Lamps : 0) |
           (quality.plainLight ? ShaderVariant::PlainLight : 0);
}

} // namespace

const ShaderProgram& ShaderPrograms::Get(const Shader& shader, std::uint32_t bits) {
    bits |= QualityVariant();
    for (const auto& [known, program] : shader.programs) {
        if (known == bits) return program;
    }
    shader.programs.emplace_back(bits, Make(shader, bits));
    return shader.programs.back().second;
}

std::string ShaderPrograms::Head(const Shader& shader, std::uint32_t bits, bool isVertex) {
    std::string head = "#version 330 core\n";
    for (std::size_t i = 0; i < shader.keywords.size(); i++) {
        if (bits >> i & 1) head += "#define " + shader.keywords[i] + "\n";
    }
    if (bits & ShaderVariant::Skinned) head += "#define SKINNED\n";
    if (bits & ShaderVariant::ShadowMap) head += "#define SHADOW_MAP\n";
    if (bits & ShaderVariant::Particles) head += "#define PARTICLES\n";
    if (bits & ShaderVariant::Faded) head += "#define FADED\n";
    if (bits & ShaderVariant::NoPicture) head += "#define NO_PICTURE\n";
    if (bits & ShaderVariant::Cut) head += "#define CUT\n";
    if (bits & ShaderVariant::Shadows) head += "#define SHADOWS\n";
    if (bits & ShaderVariant::Lamps) head += "#define LAMPS\n";
    if (bits & ShaderVariant::PlainLight) head += "#define PLAIN_LIGHT\n";
    if (shader.isCutout) head += "#define CUTOUT\n";
    head += "#define INSTANCE_VECTORS " + std::to_string(instanceVectors + shader.vectorCount) + "\n";

    // The material's values travel from the vertex to the fragment program as they are.
    std::string load = "#define LOAD_PROPERTIES(texel)";
    for (int i = 0; i < shader.vectorCount; i++) {
        std::string number = std::to_string(i);
        head += std::string("flat ") + (isVertex ? "out" : "in") + " vec4 property" + number + ";\n";
        load += " property" + number + " = texelFetch(instances, texel + " +
                std::to_string(instanceVectors + i) + ");";
    }
    head += load + "\n";
    for (const ShaderProperty& property : shader.properties) {
        const std::string& name = property.id.Name();
        if (property.kind == PropertyKind::Texture) {
            head += "uniform sampler2D " + name + ";\n";
        } else {
            head += "#define " + name + " property" + std::to_string(property.slot / 4);
            if (property.kind == PropertyKind::Float) head += std::string(".") + "xyzw"[property.slot % 4];
            head += "\n";
        }
    }
    return head;
}

ShaderProgram ShaderPrograms::Make(const Shader& shader, std::uint32_t bits) {
    ShaderProgram made;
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
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    GLint isGood = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &isGood);
    if (!isGood) {
        char reason[2000] = "";
        glGetProgramInfoLog(program, sizeof reason, nullptr, reason);
        LogError("shader " + shader.name + " does not link: " + reason);
        glDeleteProgram(program);
        return made;
    }

    glUseProgram(program);
    for (const ShaderProperty& property : shader.properties) {
        if (property.kind == PropertyKind::Texture) SetUnit(program, property.id.Name(), property.slot);
    }
    SetUnit(program, "instances", TextureUnit::Instances);
    SetUnit(program, "bones", TextureUnit::Bones);
    SetUnit(program, "shadowMaps", TextureUnit::ShadowMaps);
    SetUnit(program, "behind", TextureUnit::Behind);
    SetUnit(program, "depths", TextureUnit::Depth);
    SetUnit(program, "mask", TextureUnit::Mask);
    GLuint frame = glGetUniformBlockIndex(program, "Frame");
    if (frame != GL_INVALID_INDEX) glUniformBlockBinding(program, frame, 0);
    made.name = program;
    made.firstTexel = glGetUniformLocation(program, "firstTexel");
    made.extra = glGetUniformLocation(program, "extra");
    return made;
}

} // namespace engine
