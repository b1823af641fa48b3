#include "engine/render/drawing/Looks.h"

#include "engine/render/drawing/ShaderPrograms.h"

namespace engine {
namespace {

const PropertyId alphaId = PropertyId::Of("_Alpha");

struct HashOfLook {
    std::size_t operator()(const Look& look) const {
        std::size_t hash = std::hash<Ref<Shader>>()(look.shader) * 31 + look.bits;
        for (const Handle<Texture>& texture : look.textures)
            hash = hash * 1000003 + std::hash<Handle<Texture>>()(texture);
        return hash;
    }
};

// They stay for good: a look is small and holds no texture.
std::deque<Look> looks(1); // the first stands for none
std::unordered_map<Look, std::uint32_t, HashOfLook> numbers;

} // namespace

bool Surface::IsFaded() const {
    return Looks::Get(look).bits & ShaderVariant::Faded;
}

const Look& Looks::Get(std::uint32_t number) {
    return looks[number];
}

std::uint32_t Looks::Number(const Look& look) {
    if (auto known = numbers.find(look); known != numbers.end()) return known->second;
    auto number = std::uint32_t(looks.size());
    // A deque that grows at its end doesn't move its elements, so references handed out by Get
    // survive this.
    looks.push_back(look);
    numbers.emplace(look, number);
    return number;
}

Handle<Texture> Looks::Missing(const std::string& name) {
    static std::unordered_map<std::string, Ref<Texture>> textures;
    // A reference to the map's own entry: a name that fails to load keeps white there and is not
    // loaded again.
    Ref<Texture>& texture = textures[name];
    if (!texture && name != "white") {
        texture = name == "black" ? engine::Make<Texture>(4, 4, Color32{0, 0, 0, 255})
                                  : resources.Load<Texture>(name);
    }
    if (!texture) texture = Texture::White();
    return texture;
}

Surface Looks::Make(const Material* material, const Overrides& overrides) {
    static const Ref<Material> grey = [] {
        auto made = engine::Make<Material>();
        made->SetColor(Color::Grey());
        return made;
    }();
    if (!material) material = grey.Get();
    Ref<Shader> shader = material->GetShader();
    Surface surface;
    // Look 0 has no shader, and Painter::Use gives no program for it.
    if (!shader) return surface;
    surface.vectorCount = std::uint32_t(shader->vectorCount);

    Look look;
    look.shader = shader;
    look.bits = shader->KeywordBits(material->keywords);
    float* values = &surface.values[0].x;
    for (const ShaderProperty& property : shader->properties) {
        const Overrides::Entry* value = overrides.Find(property.id);
        if (!value) value = material->values.Find(property.id);
        if (property.kind == PropertyKind::Texture) {
            look.textures[property.slot] =
                value && value->texture ? Handle<Texture>(value->texture) : Missing(property.texture);
            continue;
        }
        const Vector4& shown = value ? value->value : property.value;
        // Slots count single floats for both kinds: a float in slot 6 is z of values[1], a vector
        // in slot 8 is values[2].
        if (property.kind == PropertyKind::Float)
            values[property.slot] = shown.x;
        else
            surface.values[property.slot / 4] = shown;
        bool fades = property.id == alphaId && shown.x < 1 && shader->kind == DrawKind::Opaque;
        if (fades) look.bits |= ShaderVariant::Faded;
    }
    if (shader->kind == DrawKind::Opaque && look.textures[0].Get() == Texture::White().Get())
        look.bits |= ShaderVariant::NoPicture;
    surface.look = Number(look);
    return surface;
}

} // namespace engine
