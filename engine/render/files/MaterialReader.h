#pragma once

#include "engine/render/Material.h"

#include <filesystem>

namespace engine {

// Reads <material shader="lit" keywords="A B" _Gloss="0.4" _MainTex="Pictures/leaf"/>: each further attribute
// is a property of the shader.
class MaterialReader {
public:
    static Ref<Resource> Read(const std::filesystem::path& file); // on any thread
    static void Finish(Resource& material);                       // on the main thread: shader and textures

    // The value of a property as a text has it; false when the shader lacks the property or the text is
    // wrong.
    static bool SetFromText(Material& material, const std::string& property, const std::string& text);
};

} // namespace engine
