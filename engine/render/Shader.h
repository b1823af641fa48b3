#pragma once

#include "engine/base/Vector4.h"
#include "engine/render/PropertyId.h"
#include "engine/scene/Resources.h"

namespace engine {

enum class PropertyKind { Float, Vector, Color, Texture };

// One thing that a material may set.
struct ShaderProperty {
    PropertyId id;
    PropertyKind kind = PropertyKind::Float;
    Vector4 value;       // where the material sets none
    std::string texture; // "white", "black" or the path of a texture, likewise
    int slot = 0;        // of a texture among textures, of others among the floats of the material's vectors
};

// When a surface is drawn: those of one kind together, later kinds over earlier ones.
enum class DrawKind { Opaque, Sky, Transparent };
// A linked program, and where it takes what differs between draw calls.
struct ShaderProgram {
    std::uint32_t name = 0; // 0: it does not compile
    std::int32_t firstTexel = -1;
    std::int32_t extra = -1;
};

enum class Blending { None, Alpha, Add, Multiply };

// How a surface is drawn, read from content/Shaders. The program for the graphics card is made at first use,
// one for each set of keywords.
class Shader final : public Resource {
    DESCRIBED(Shader)

public:
    // By its own name or by an alias of content/Shaders/aliases.xml; none when unknown.
    static Ref<Shader> Find(std::string_view name);
    // Prepares the programs of these shaders, so that no frame waits for them.
    static void WarmUp(std::span<const std::string> names);

    // Keywords that count for all materials.
    static void SetGlobalKeyword(std::string_view keyword, bool on);
    static bool IsGlobalKeyword(std::string_view keyword);

    const std::string& Name() const { return name; }
    std::span<const ShaderProperty> Properties() const { return properties; }
    const ShaderProperty* Find(PropertyId id) const;
    std::span<const std::string> Keywords() const { return keywords; }
    DrawKind Kind() const { return kind; }
    bool IsDepthFirst() const { return depthFirst; } // so that no inside shows
    bool IsCutout() const { return isCutout; }       // its picture's alpha cuts holes, in shadows too
    bool NeedsBehind() const { return needsBehind; } // reads the picture drawn so far
    // One bit for each of its keywords that is on, here or for all materials.
    std::uint32_t KeywordBits(std::span<const std::string> switchedOn) const;

private:
    friend class ShaderReader;
    friend class ShaderPrograms;
    friend class Looks;
    friend class Painter;

    std::string name;
    std::vector<ShaderProperty> properties;
    std::vector<std::string> keywords;
    int vectorCount = 0; // what the material sets, four floats each
    int textureCount = 0;
    DrawKind kind = DrawKind::Opaque;
    Blending blending = Blending::None;
    bool writesDepth = true;
    bool testsDepth = true;
    bool depthFirst = false;
    bool bothSides = false;
    bool nearer = false; // drawn a little towards the camera, over what lies in the same plane
    bool isCutout = false;
    bool needsBehind = false;
    std::string sharedSource;
    std::string vertexSource;
    std::string fragmentSource;
    mutable std::vector<std::pair<std::uint32_t, ShaderProgram>> programs; // by keywords and variant
};

} // namespace engine
