#pragma once

#include "engine/render/Mesh.h"
#include "engine/ui/Graphic.h"

namespace engine {

// Draws a caller's mesh at its place in the order: the caret and the selection of a text field.
class CanvasMesh final : public Graphic {
    DESCRIBED(CanvasMesh)

public:
    // Positions, colours and texture coordinates count. To be set again after the mesh was changed.
    void SetMesh(Ref<Mesh> newMesh);
    void SetTexture(Ref<Texture> newTexture);
    void Clear() { SetMesh(nullptr); }

    Ref<Texture> MainTexture() const override { return texture; }
    void OnCreated() override;

protected:
    void FillMesh(UiMesh& filled) override;

private:
    Ref<Mesh> source;
    Ref<Texture> texture;
};

} // namespace engine
