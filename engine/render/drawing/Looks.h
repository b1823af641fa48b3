#pragma once

#include "engine/render/Material.h"
#include "engine/render/files/ShaderReader.h"

namespace engine {

// What a draw call sets once for all its instances: program, textures and the shader's ways of drawing.
struct Look {
    Ref<Shader> shader;
    std::uint32_t bits = 0; // keywords and variant
    std::array<Handle<Texture>, ShaderReader::maxTextures> textures;

    bool operator==(const Look&) const = default;
};

// What one renderer shows with one material: the look, and the values that travel with its instance.
struct Surface {
    std::uint32_t look = 0;
    std::uint32_t vectorCount = 0;
    std::array<Vector4, ShaderReader::maxVectors> values;

    bool IsFaded() const; // by a pattern of dots
    bool operator==(const Surface&) const = default;
};

// Numbers all looks in use, so that equal ones are found by comparing numbers.
class Looks {
public:
    // Without a material the surface is plain grey.
    static Surface Make(const Material* material, const Overrides& overrides);
    static const Look& Get(std::uint32_t number);
    static std::uint32_t Number(const Look& look);

private:
    static Handle<Texture> Missing(const std::string& name);
};

} // namespace engine
