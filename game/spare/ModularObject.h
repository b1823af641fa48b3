#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// A thing that was put together from modules of one material.
class ModularObject final : public engine::Component {
    DESCRIBED(ModularObject)

public:
    void Combine(); // a child "combined" with one mesh takes their place
};

} // namespace Lotmark
