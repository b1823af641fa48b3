#include "engine/render/Sprite.h"

#include "engine/base/Files.h"
#include "engine/render/files/PictureExtras.h"
#include "engine/render/files/PictureTexts.h"

namespace engine {
namespace {

// A picture file is also a sprite that shows all of it.
Ref<Resource> ReadSprite(const std::filesystem::path& file) {
    auto bytes = ReadBytes(file);
    Ref<Texture> texture = bytes ? Texture::FromFile(file) : nullptr;
    if (!texture) return nullptr;
    texture->SetWrap(TextureWrap::Clamp);
    auto sprite = Make<Sprite>(texture);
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
    if (texture) rect = {0, 0, float(texture->Width()), float(texture->Height())};
}

Rect Sprite::TextureRect() const {
    if (!texture || texture->Width() == 0 || texture->Height() == 0) return {0, 0, 1, 1};
    float width = float(texture->Width());
    float height = float(texture->Height());
    return {rect.x / width, rect.y / height, rect.width / width, rect.height / height};
}

} // namespace engine
