#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Template.h"

namespace Lotmark {

// Holds a template that others copy once the scene is there, so that a worker reads it with the scene.
class ReadWithScene final : public engine::Component {
    DESCRIBED(ReadWithScene)

public:
    engine::Ref<engine::Template> what;
};

} // namespace Lotmark
