/*
 * Makes a material from the attributes of one XML element, in two steps. Read only stores the
 * attributes as text in the material's unread list and asks for no shader or texture. Finish takes
 * that list out again, gives the material its shader and then applies keywords and properties
 * through SetFromText, which converts each text by the kind that the shader declares.
 */
#include "engine/render/files/MaterialReader.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/base/Xml.h"
#include "engine/reflect/Value.h"
#include "engine/render/GivenShaders.h"

namespace engine {

// Null means that the file gave no text; a document without a root element throws instead. The
// name of the root element is not checked.
Ref<Resource> MaterialReader::Read(const std::filesystem::path& file) {
    auto text = ReadText(file);
    if (!text) return nullptr;
    XmlNode document = XmlNode::Read(*text);
    const XmlNode* root = document.Root();
    if (!root) throw std::runtime_error("there is no element <material>");
    auto material = Make<Material>();
    material->name = Replace(file.filename().string(), ".material.xml", "");
    for (const XmlAttribute& attribute : root->attributes)
        material->unread.emplace_back(attribute.name, attribute.value);
    return material;
}

void MaterialReader::Finish(Resource& resource) {
    auto& material = static_cast<Material&>(resource);
    auto attributes = std::exchange(material.unread, {});
    // The shader goes first, wherever it stands among the attributes: SetFromText looks every
    // property up in it and refuses them all without one.
    for (const auto& [name, text] : attributes) {
        if (name != "shader") continue;
        if (!GivenShaders::Give(material, text))
            LogError("material " + material.name + " names the unknown shader " + text);
    }
    for (const auto& [name, text] : attributes) {
        if (name == "keywords") {
            material.SetKeywords(SplitAtAny(text, " ", EmptyParts::Drop));
        } else if (name != "shader" && !SetFromText(material, name, text)) {
            LogError("material " + material.name + ": " + name + " cannot be " + text);
        }
    }
}

bool MaterialReader::SetFromText(Material& material, const std::string& property, const std::string& text) {
    PropertyId id = PropertyId::Of(property);
    Ref<Shader> shader = material.GetShader();
    const ShaderProperty* known = shader ? shader->Find(id) : nullptr;
    if (!known) return false;
    switch (known->kind) {
    case PropertyKind::Texture: {
        Ref<Texture> texture = resources.Load<Texture>(text);
        // A texture that did not load is still set, as null, and the false result makes Finish log
        // it. The other kinds leave the material as it was when the text does not parse.
        material.Set(id, texture);
        return bool(texture);
    }
    case PropertyKind::Float: {
        Value value = Value::FromText(ClassOf<float>(), text);
        if (value) material.Set(id, value.Get<float>());
        return bool(value);
    }
    case PropertyKind::Color: {
        Value value = Value::FromText(ClassOf<Color>(), text);
        if (value) material.Set(id, value.Get<Color>());
        return bool(value);
    }
    default: {
        Value value = Value::FromText(ClassOf<Vector4>(), text);
        if (value) material.Set(id, value.Get<Vector4>());
        return bool(value);
    }
    }
}

} // namespace engine
