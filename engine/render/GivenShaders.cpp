/*
 * Gives materials their shaders by name or alias and keeps the alias beside the material's id,
 * since the shader itself knows only its own name.
 */
#include "engine/render/GivenShaders.h"

#include "engine/render/Material.h"

#include <map>

namespace engine {

namespace {

std::map<int, std::string> aliasesByMaterial;

} // namespace

bool GivenShaders::Give(Material& material, std::string_view nameOrAlias) {
    Ref<Shader> shader = Shader::Find(nameOrAlias);
    if (!shader) return false;
    material.SetShader(shader);
    if (shader->Name() == nameOrAlias)
        aliasesByMaterial.erase(material.Id());
    else
        aliasesByMaterial[material.Id()] = nameOrAlias;
    return true;
}

std::string_view GivenShaders::NameOf(const Material& material) {
    auto alias = aliasesByMaterial.find(material.Id());
    // The material may have got another shader since by SetShader, so an alias counts only while
    // it still leads to the present one.
    if (alias != aliasesByMaterial.end() && Shader::Find(alias->second) == material.GetShader())
        return alias->second;
    return material.GetShader() ? std::string_view(material.GetShader()->Name()) : "";
}

} // namespace engine
