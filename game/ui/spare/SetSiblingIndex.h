#pragma once

#include "engine/scene/SceneObject.h"

namespace Lotmark {

// Brings an object in front of its siblings whenever this one appears.
class SetSiblingIndex final : public engine::Component {
    DESCRIBED(SetSiblingIndex)

public:
    engine::Handle<engine::SceneObject> target;

    void OnEnabled() override;
};

} // namespace Lotmark
