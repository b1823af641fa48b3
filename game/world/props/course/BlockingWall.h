#pragma once

#include "engine/base/Color.h"
#include "engine/scene/Component.h"

namespace engine {
class Material;
}

namespace Lotmark {

// Moves the picture on a wall that closes a way. Of the walls that share a material, the first one does.
class BlockingWall final : public engine::Component {
    DESCRIBED(BlockingWall)

public:
    enum class AnimationType : std::int32_t { None = 0, Pointing = 1, Scaling = 2 };

    AnimationType animType = AnimationType::None;
    // The colours between which a pointing wall changes.
    engine::Color animationColor1{0, 0, 0, 1};
    engine::Color animationColor2{0, 1, 0, 1};

    void OnCreated() override;
    void OnDestroyed() override;

private:
    engine::Routine Point();
    engine::Routine Pulse();

    inline static std::vector<engine::Handle<BlockingWall>> activeAnims; // one wall for each material

    engine::Ref<engine::Material> mat;
};

} // namespace Lotmark
