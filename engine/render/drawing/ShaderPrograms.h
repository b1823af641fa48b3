#pragma once

#include "engine/render/Shader.h"

namespace engine {

// Bits beside those of the keywords: how the same surface is drawn here.
struct ShaderVariant {
    static constexpr std::uint32_t Skinned = 1u << 31;
    static constexpr std::uint32_t ShadowMap = 1u << 30;
    static constexpr std::uint32_t Faded = 1u << 29;     // by a pattern of dots
    static constexpr std::uint32_t Particles = 1u << 28; // quads that face the camera
    static constexpr std::uint32_t NoPicture = 1u << 27; // its first texture is plain white
    static constexpr std::uint32_t Cut = 1u << 23;       // a canvas within a clip or a mask
    // These follow the level of quality. A processor runs both sides of a branch, so what is off must be
    // absent.
    static constexpr std::uint32_t Shadows = 1u << 26;
    static constexpr std::uint32_t Lamps = 1u << 25;
    static constexpr std::uint32_t PlainLight = 1u << 24;
    static constexpr std::uint32_t Unshadowed = 1u << 22; // though the level has shadows
    static constexpr std::uint32_t Soft = 1u << 21;       // particles, where they cut into something
    static constexpr std::uint32_t Bending = 1u << 20;    // drops, the picture behind them
};

// Texture units beside those of the materials.
struct TextureUnit {
    static constexpr int Instances = 4;
    static constexpr int Bones = 5;
    static constexpr int ShadowMaps = 6;
    static constexpr int Behind = 7; // the picture drawn so far
    static constexpr int Depth = 8;  // its depths
    static constexpr int Mask = 9;
};

// Makes the programs of shaders for the graphics card.
class ShaderPrograms {
public:
    // Vectors in front of the material's own in the data of each instance: matrix, and one of odds and ends.
    static constexpr int instanceVectors = 4;

    // What there is in the picture that is being drawn. A processor uses programs without the rest, since it
    // runs even a loop for no lamps once.
    inline static bool hasLamps = true, hasShadows = true;

    // The one for these keywords and variants, made at first use.
    static const ShaderProgram& Get(const Shader& shader, std::uint32_t bits);
    // Makes one ahead of its first use. The words are those that the log tells of a new program.
    static void WarmUp(std::string_view words);

private:
    static std::string Words(const Shader& shader, std::uint32_t bits);
    static ShaderProgram Make(const Shader& shader, std::uint32_t bits);
    static std::string Head(const Shader& shader, std::uint32_t bits, bool isVertex);
};

} // namespace engine
