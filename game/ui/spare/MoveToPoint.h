#pragma once

#include "engine/ui/RectTransform.h"

namespace Lotmark {

// Puts a rectangle back on its place each time that it is enabled.
class MoveToPoint final : public engine::Component {
    DESCRIBED(MoveToPoint)

public:
    engine::Vector2 position;
    engine::Handle<engine::RectTransform> target;

    void OnEnabled() override;
};

} // namespace Lotmark
