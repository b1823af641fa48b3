#pragma once

#include "engine/scene/Component.h"

namespace PM {

// Takes partners out that the configuration excludes, on all machines or on some, or for versions of system
// or game.
class Exclusions : public engine::Component {
    DESCRIBED(Exclusions)

public:
    void ExcludePlugins();
};

} // namespace PM
