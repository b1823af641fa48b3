/*
 * Holds a shader with the values, textures and keywords set for it. Reads and writes first ask the
 * shader whether it knows the property, and values of the material's own go before the shader's
 * defaults. Each real change passes through Changed, which raises the version and notes the id in
 * RenderChanges.
 */
#include "engine/render/Material.h"

#include "engine/render/CommonProperties.h"
#include "engine/render/drawing/RenderChanges.h"
#include "engine/render/files/MaterialReader.h"

namespace engine {
namespace {

// The scale and offset of a texture are a vector beside it.
PropertyId PlacingOf(PropertyId texture) {
    // "_MainTex" has its placing in "_MainTex_ST": scale in x and y, offset in z and w.
    return PropertyId::Of(texture.Name() + "_ST");
}

} // namespace

DESCRIBE(Material) {
    c.Name("Material").Base<Resource>();
    c.With(ReadFrom{{".material.xml"}, &MaterialReader::Read, &MaterialReader::Finish});
}

Material::Material() : id(int(RenderChanges::NextId())) {}
Material::Material(Ref<Shader> shader) : shader(std::move(shader)), id(int(RenderChanges::NextId())) {}

Ref<Material> Material::Copy() const {
    // The copy has an id of its own. Values are taken over directly and not through Set, which
    // would drop those that the present shader does not know.
    auto copy = Make<Material>(shader);
    copy->name = name + " (copy)";
    copy->values = values;
    copy->keywords = keywords;
    return copy;
}

Ref<Material> Material::SharedUi() {
    static const Ref<Material> shared = [] {
        auto made = Make<Material>(Shader::Find("ui"));
        made->name = "Ui";
        return made;
    }();
    return shared;
}

void Material::Changed() {
    version++;
    RenderChanges::Note(std::uint32_t(id));
}

void Material::Destroy() {
    Changed();
    EndLife();
}

Ref<Shader> Material::GetShader() const {
    static const Ref<Shader> lit = Shader::Find("lit");
    // May still be null if "lit" is not found, so callers check the result.
    return shader ? shader : lit;
}

void Material::SetShader(Ref<Shader> newShader) {
    // Null is ignored: a material that has a shader can get another but not lose it.
    if (!newShader || newShader == shader) return;
    shader = std::move(newShader);
    Changed();
}

bool Material::Has(PropertyId property) const {
    Ref<Shader> known = GetShader();
    return known && known->Find(property);
}

Vector4 Material::GetVector(PropertyId property) const {
    Ref<Shader> known = GetShader();
    const ShaderProperty* found = known ? known->Find(property) : nullptr;
    if (!found || found->kind == PropertyKind::Texture) return {};
    // A value that was never set comes from the shader's default.
    return values.Has(property) ? values.GetVector(property) : found->value;
}

engine::Color Material::GetColor(PropertyId property) const {
    Vector4 value = GetVector(property);
    return {value.x, value.y, value.z, value.w};
}

Ref<Texture> Material::GetTexture(PropertyId property) const {
    return Has(property) ? values.GetTexture(property) : nullptr;
}

void Material::Set(PropertyId property, float value) {
    Set(property, Vector4{value, 0, 0, 0});
}
void Material::Set(PropertyId property, const engine::Color& value) {
    Set(property, Vector4(value));
}
void Material::Set(PropertyId property, const Vector4& value) {
    // A first value is stored even if it equals the shader's default, so it stays when a shader
    // with another default follows. Setting the same value again notes no change.
    if (!Has(property) || (values.Has(property) && values.GetVector(property) == value)) return;
    values.Set(property, value);
    Changed();
}
void Material::Set(PropertyId property, Ref<Texture> texture) {
    if (!Has(property) || (values.Has(property) && values.GetTexture(property) == texture)) return;
    values.Set(property, std::move(texture));
    Changed();
}

Vector2 Material::TextureScale(PropertyId texture) const {
    Vector4 placing = GetVector(PlacingOf(texture));
    return {placing.x, placing.y};
}
Vector2 Material::TextureOffset(PropertyId texture) const {
    Vector4 placing = GetVector(PlacingOf(texture));
    return {placing.z, placing.w};
}
void Material::SetTextureScale(PropertyId texture, Vector2 scale) {
    // Both halves share one vector, so the offset is read first and written back with the new
    // scale.
    Vector2 offset = TextureOffset(texture);
    Set(PlacingOf(texture), Vector4{scale.x, scale.y, offset.x, offset.y});
}
void Material::SetTextureOffset(PropertyId texture, Vector2 offset) {
    Vector2 scale = TextureScale(texture);
    Set(PlacingOf(texture), Vector4{scale.x, scale.y, offset.x, offset.y});
}

engine::Color Material::Color() const {
    return GetColor(colorId);
}
void Material::SetColor(const engine::Color& color) {
    Set(colorId, color);
}
Ref<Texture> Material::MainTexture() const {
    return GetTexture(mainTextureId);
}
void Material::SetMainTexture(Ref<Texture> texture) {
    Set(mainTextureId, std::move(texture));
}

bool Material::HasKeyword(std::string_view keyword) const {
    return std::find(keywords.begin(), keywords.end(), keyword) != keywords.end();
}
void Material::SetKeyword(std::string_view keyword, bool on) {
    // Without this check, switching a keyword on twice would list it twice.
    if (on == HasKeyword(keyword)) return;
    if (on)
        keywords.emplace_back(keyword);
    else
        std::erase(keywords, keyword);
    Changed();
}
void Material::SetKeywords(std::vector<std::string> all) {
    keywords = std::move(all);
    Changed();
}

} // namespace engine
