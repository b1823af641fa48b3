#pragma once

#include "engine/render/files/ModelFile.h"

namespace engine {

// Turns glTF into our space: x the other way, triangles too, and cameras that look along +z.
class GltfReader {
public:
    static std::shared_ptr<ModelFile> Read(const std::filesystem::path& file);
};

} // namespace engine
