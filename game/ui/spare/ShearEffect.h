#pragma once

#include "engine/ui/Graphic.h"

namespace Lotmark {

// Slants an element that has a height of its own, not a stretched one, and its pivot half way up. MarkMesh
// shows a change.
class ShearEffect : public engine::MeshEffect {
    DESCRIBED(ShearEffect)

public:
    void ChangeMesh(engine::UiMesh& mesh) override;

    float shear = 1; // units by which its top goes right; its bottom stays
};

// The same on a text; its own values have no effect.
class ShearEffectText : public ShearEffect {
    DESCRIBED(ShearEffectText)

public:
    float skewX = 0;
    float skewY = 0;
};

// A mesh effect that leaves the mesh as it is.
class SkewedMeshModifier : public engine::MeshEffect {
    DESCRIBED(SkewedMeshModifier)

public:
    void ChangeMesh(engine::UiMesh&) override {}
};

} // namespace Lotmark
