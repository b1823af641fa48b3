#pragma once

#include "engine/scene/SceneObject.h"

namespace PM {

// Keeps a control selected that goes for a moment, because what it shows changes.
class KeptSelection {
public:
    void Leave(const engine::SceneObject& control);
    void Return(engine::SceneObject& control); // nothing when the player has moved on

private:
    bool wasSelected = false;
};

} // namespace PM
