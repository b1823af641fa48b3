#pragma once

#include "engine/scene/Component.h"
#include "game/garage/customizing/PartType.h"

namespace engine {
class Sprite;
}

namespace Lotmark::Customization {

// The button of one kind of part.
class CompatibilePart final : public engine::Component {
    DESCRIBED(CompatibilePart)

public:
    PartType type = PartType::HOOD;
    engine::Ref<engine::Sprite> icon;

    std::string Name() const; // key of a text
    void SetActive(bool active);
};

} // namespace Lotmark::Customization
