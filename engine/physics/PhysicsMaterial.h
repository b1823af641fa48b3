#pragma once

#include "engine/scene/Resources.h"

namespace engine {

// How a surface rubs and bounces. One path gives one shared object, so surfaces are told apart by identity. A
// touching pair uses the mean of both sides.
class PhysicsMaterial final : public Resource {
    DESCRIBED(PhysicsMaterial)

public:
    float friction = 0.6f;
    float bounciness = 0; // 0 stays where it lands, 1 comes back as fast

    static Ref<PhysicsMaterial> Default(); // of colliders without one
    // Makes one in code and lets it be found under the name.
    static Ref<PhysicsMaterial> Create(std::string name, float friction = 0.6f, float bounciness = 0);
};

} // namespace engine
