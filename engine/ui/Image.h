#pragma once

#include "engine/render/Sprite.h"
#include "engine/ui/Graphic.h"

namespace engine {

enum class ImageKind { Simple = 0, Sliced = 1, Filled = 2 };
enum class FillMethod { Horizontal = 0, Vertical = 1, Round = 2 };

// Draws a sprite over the rectangle: stretched, with borders that keep their size, or filled up to an amount.
// Without a sprite it is a plain rectangle.
class Image : public Graphic {
    DESCRIBED(Image)

public:
    Ref<Sprite> GetSprite() const { return sprite; }
    void SetSprite(Ref<Sprite> newSprite);
    // Wins over the sprite while it is set.
    Ref<Sprite> OverrideSprite() const { return overrideSprite; }
    void SetOverrideSprite(Ref<Sprite> newSprite);
    Ref<Sprite> SpriteInUse() const { return overrideSprite ? overrideSprite : sprite; }

    ImageKind Kind() const { return kind; }
    void SetKind(ImageKind newKind);
    FillMethod Fill() const { return fillMethod; }
    void SetFill(FillMethod method, bool fromEnd = false);
    float FillAmount() const { return fillAmount; }
    void SetFillAmount(float amount); // held within 0..1

    // A shine that runs over the picture, and a picture without colours.
    bool HasShine() const { return hasShine; }
    void SetShine(bool on);
    void SetGrey(bool on);

    Ref<engine::Material> MaterialInUse() const override;
    Ref<Texture> MainTexture() const override;

protected:
    void FillMesh(UiMesh& mesh) override;

private:
    void FillSliced(UiMesh& mesh, const Sprite& shown) const;
    void FillFilled(UiMesh& mesh, const engine::Rect& area, const engine::Rect& coordinates) const;

    Ref<Sprite> sprite;
    Ref<Sprite> overrideSprite;
    ImageKind kind = ImageKind::Simple;
    FillMethod fillMethod = FillMethod::Horizontal;
    bool fillsFromEnd = false; // from the right, the top or counter-clockwise
    float fillAmount = 1;
    bool keepsAspect = false;
    bool hasShine = false;
    bool isGrey = false;
};

} // namespace engine
