/*
 * Makes sprites from picture files without decoding their pixels. ReadSprite reads the head for
 * size and filter, gives the sprite a texture that remembers the file's path, and then takes
 * border, pivot and scale from texts stored in the picture. TextureRect later turns the sprite's
 * pixels into texture coordinates.
 */
#include "engine/render/Sprite.h"

#include "engine/base/Files.h"
#include "engine/render/PictureFile.h"
#include "engine/render/files/PictureExtras.h"
#include "engine/render/files/PictureTexts.h"

namespace engine {
namespace {

// Most sprites belong to windows that nobody opens, so the pixels are read when they first show.
class PictureOfSprite final : public Texture {
public:
    PictureOfSprite(const Texture& head, std::filesystem::path path)
        : Texture(head.Width(), head.Height(), std::vector<Color32>()) {
        // With clamping, filtering at an edge does not mix in the opposite edge.
        wrap = TextureWrap::Clamp;
        filter = head.Filter();
        file = std::move(path);
    }
};

// A picture file is also a sprite that shows all of it.
Ref<Resource> ReadSprite(const std::filesystem::path& file) {
    auto bytes = ReadBytes(file);
    PictureOptions options = OwnPicture;
    options.pixels = false;
    // A file that cannot be read or is no picture ends in null here, so the bytes surely exist
    // further down.
    Ref<Texture> head = bytes ? ReadPictureNow(*bytes, options) : nullptr;
    if (!head) return nullptr;
    Ref<Texture> texture = Make<PictureOfSprite>(*head, file);
    auto sprite = Make<Sprite>(texture);
    // These replace the constructor's defaults; a key that is not in the file leaves its default,
    // and unknown keys are passed over.
    for (const auto& [key, text] : ReadPictureTexts(*bytes)) {
        if (key == pictureextras::Border)
            Place{&ClassOf<Vector4>(), &sprite->border}.AssignText(text);
        else if (key == pictureextras::Pivot)
            Place{&ClassOf<Vector2>(), &sprite->pivot}.AssignText(text);
        else if (key == pictureextras::PixelsPerUnit)
            Place{&ClassOf<float>(), &sprite->pixelsPerUnit}.AssignText(text);
    }
    sprite->name = file.stem().string();
    return sprite;
}

} // namespace

DESCRIBE(Sprite) {
    c.Name("Sprite").Base<Resource>();
    c.With(ReadFrom{{".png", ".jpg", ".jpeg"}, ReadSprite}); // of the class, so before the fields
    c.FIELD(texture).FIELD(rect).FIELD(pivot).FIELD(pixelsPerUnit).FIELD(border);
}

Sprite::Sprite(Ref<Texture> texture, Vector2 pivot, float pixelsPerUnit)
    : texture(texture), pivot(pivot), pixelsPerUnit(pixelsPerUnit) {
    // Without a texture the rectangle keeps its default.
    if (texture) rect = {0, 0, float(texture->Width()), float(texture->Height())};
}

Rect Sprite::TextureRect() const {
    // Without a size to divide by, the answer is the whole texture. In a texture of 256 x 128, the
    // rectangle 64, 32, 128, 64 becomes 0.25, 0.25, 0.5, 0.5.
    if (!texture || texture->Width() == 0 || texture->Height() == 0) return {0, 0, 1, 1};
    float width = float(texture->Width());
    float height = float(texture->Height());
    return {rect.x / width, rect.y / height, rect.width / width, rect.height / height};
}

} // namespace engine
