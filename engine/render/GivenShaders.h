#pragma once

#include <string_view>

namespace engine {

class Material;

// Many aliases mean one shader. This remembers by which name a material was given its own.
class GivenShaders {
public:
    static bool Give(Material& material, std::string_view nameOrAlias); // false for an unknown one
    static std::string_view NameOf(const Material& material); // the alias, or else the shader's name
};

} // namespace engine
