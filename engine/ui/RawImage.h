#pragma once

#include "engine/ui/Graphic.h"

namespace engine {

// Draws any texture over the rectangle, also one that a camera draws into. Its corners may be round.
class RawImage : public Graphic {
    DESCRIBED(RawImage)

public:
    Ref<Texture> GetTexture() const { return texture; }
    void SetTexture(Ref<Texture> newTexture);
    // The part that shows, in 0..1 of the texture.
    engine::Rect Part() const { return part; }
    void SetPart(const engine::Rect& newPart);

    Ref<Texture> MainTexture() const override { return texture; }

protected:
    void FillMesh(UiMesh& mesh) override;

private:
    Ref<Texture> texture;
    engine::Rect part = {0, 0, 1, 1};
    float roundness = 0; // of its corners: 1 makes it a disc
};

} // namespace engine
