#pragma once

#include "engine/base/Color.h"
#include "engine/scene/Component.h"

namespace engine {
class Sprite;
}

namespace Nembrio::UI {

// A main button that leads to nothing which the player can have looks like all others meanwhile.
class MainButton final : public engine::Component {
    DESCRIBED(MainButton)

public:
    // The look of the others.
    engine::Ref<engine::Sprite> sprite, outline;
    engine::Color color, ink;
    bool startsLeading = true;

    void SetLeading(bool leads);

    void OnCreated() override { SetLeading(startsLeading); }

private:
    bool isLeading = true;
};

} // namespace Nembrio::UI
