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
    int slot = 0;        // place of a float among all floats (four to a vector), of a texture among textures
};

// When a surface is drawn: those of one kind together, later kinds over earlier ones.
enum class DrawKind { Opaque, Sky, Transparent };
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

private:
    friend class ShaderReader;
    friend class ShaderPrograms;

    std::string name;
    std::vector<ShaderProperty> properties;
    std::vector<std::string> keywords;
    int vectorCount = 0; // the floats, vectors and colours together, four floats each
    int textureCount = 0;
    DrawKind kind = DrawKind::Opaque;
    Blending blending = Blending::None;
    bool writesDepth = true;
    bool testsDepth = true;
    bool depthFirst = false; // once for the depth alone, so that no inside shows
    bool bothSides = false;
    bool nearer = false; // drawn a little towards the camera, over what lies in the same plane
    std::string vertexSource;
    std::string fragmentSource;
    std::uint32_t number = 0; // for sorting
};

} // namespace engine
