#pragma once

#include "engine/render/files/ModelFile.h"
#include "engine/scene/Template.h"

namespace engine {

// A model file as a template: its nodes are objects with meshes, renderers, bones and cameras.
class ModelTemplate final : public Template {
    DESCRIBED(ModelTemplate)

public:
    static Ref<Resource> Read(const std::filesystem::path& file);
    static void Finish(Resource& resource);

private:
    std::shared_ptr<const ModelFile> model; // until it is finished
};

} // namespace engine
