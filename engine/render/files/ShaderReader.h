#pragma once

#include "engine/render/Shader.h"

namespace engine {

// Reads a *.shader file: GLSL with lines of our own that say what a material may set and how the surface is
// drawn.
//   #color _Color 1 1 1 1     #vector _Way 0 0 0 0     #float _Gloss 0.2     #texture _MainTex white
//   #keyword SNOW_FEATURE
//   #draw transparent add     opaque, sky or transparent; alpha, add or multiply; nodepthwrite, nodepthtest,
//                             depthfirst, bothsides, nearer, cutout, behind: see the fields of Shader
//   #include "light.glsl"     from content/Shaders
//   #vertex, #fragment        begin the two programs; what stands before belongs to both
class ShaderReader {
public:
    static constexpr int maxVectors = 8;
    static constexpr int maxTextures = 4;

    // None, with the reason in the log, when it cannot be read.
    static Ref<Shader> Read(std::string_view text, const std::string& name);

private:
    explicit ShaderReader(Shader& shader) : shader(shader), source(&shader.sharedSource) {}
    void ReadLines(std::string_view text);
    bool ReadDirective(const std::vector<std::string>& words); // false for a line of GLSL
    void ReadDraw(const std::string& word);
    void AddProperty(const std::vector<std::string>& words, PropertyKind kind);
    void PlaceProperties();

    Shader& shader;
    std::string* source;
};

} // namespace engine
