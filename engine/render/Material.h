#pragma once

#include "engine/render/Overrides.h"
#include "engine/render/Shader.h"

namespace engine {

// What a surface looks like: a shader with values for its properties. Read from content/Materials and from
// model files, or made by code. Reading a property that the shader lacks gives 0 or none; writing it does
// nothing.
class Material final : public Resource {
    DESCRIBED(Material)

public:
    Material(); // with the shader "lit"
    explicit Material(Ref<Shader> shader);
    // A copy is named like its source with something added behind.
    Ref<Material> Copy() const;

    static Ref<Material> SharedUi(); // of all user interface elements without one of their own

    std::string name;
    int Id() const { return id; } // stays the same while it lives

    Ref<Shader> GetShader() const;
    // Values that the new shader knows too stay; the others come back with the old shader.
    void SetShader(Ref<Shader> newShader);

    bool Has(PropertyId property) const;
    float GetFloat(PropertyId property) const { return GetVector(property).x; }
    Vector4 GetVector(PropertyId property) const;
    engine::Color GetColor(PropertyId property) const;
    Ref<Texture> GetTexture(PropertyId property) const;
    void Set(PropertyId property, float value);
    void Set(PropertyId property, const Vector4& value);
    void Set(PropertyId property, const engine::Color& value);
    void Set(PropertyId property, Ref<Texture> texture);

    // Of a texture: how it is laid on the surface.
    Vector2 TextureScale(PropertyId texture) const;
    Vector2 TextureOffset(PropertyId texture) const;
    void SetTextureScale(PropertyId texture, Vector2 scale);
    void SetTextureOffset(PropertyId texture, Vector2 offset);

    // "_Color" and "_MainTex", for short.
    engine::Color Color() const;
    void SetColor(const engine::Color& color);
    Ref<Texture> MainTexture() const;
    void SetMainTexture(Ref<Texture> texture);

    std::span<const std::string> Keywords() const { return keywords; } // those switched on
    bool HasKeyword(std::string_view keyword) const;
    void SetKeyword(std::string_view keyword, bool on);
    void SetKeywords(std::vector<std::string> all);

    void Destroy();

private:
    friend class MaterialReader;
    friend class Looks;

    void Changed();

    Ref<Shader> shader;
    Overrides values; // also those that only an earlier shader knew
    std::vector<std::string> keywords;
    std::vector<std::pair<std::string, std::string>> unread; // of its file, until it is finished
    int id;
    std::uint32_t version = 1;
};

} // namespace engine
