#pragma once

#include "engine/scene/Resources.h"

namespace engine {

// One volume for all sources that play into it.
class AudioGroup final : public Resource {
    DESCRIBED(AudioGroup)

public:
    std::string name;
    float volume = 1; // 0 to 1
};

} // namespace engine
