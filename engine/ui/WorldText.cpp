/*
 * Draws a text in the world through a CanvasPicture that exists while the component is enabled.
 * Setters merely mark the text; OnLateFrame rebuilds the mesh when it is marked or the layout is
 * outdated, and then refreshes layer, place and visibility. The glyphs are laid out at a fixed
 * pixel size and scaled to the wanted height.
 */
#include "engine/ui/WorldText.h"

#include "engine/render/Camera.h"
#include "engine/render/PictureAtlas.h"

namespace engine {
namespace {

constexpr int drawnSize = 64;          // pixels of a line, sharp from nearby
constexpr float readableHeights = 250; // from further away its letters are specks, and not worth a draw call

} // namespace

DESCRIBE(WorldText) {
    c.Name("WorldText").Base<Component>();
    c.FIELD(text).FIELD(font).FIELD(color).FIELD(height).FIELD(alignment);
}

void WorldText::SetText(std::string newText) {
    if (text == newText) return;
    text = std::move(newText);
    isMarked = true;
}
void WorldText::SetFont(Ref<engine::Font> newFont) {
    font = newFont;
    isMarked = true;
}
void WorldText::SetColor(const engine::Color& newColor) {
    if (color == newColor) return;
    color = newColor;
    isMarked = true;
}
void WorldText::SetHeight(float metres) {
    height = metres;
    isMarked = true;
}
void WorldText::SetAlignment(TextAlignment newAlignment) {
    alignment = newAlignment;
    isMarked = true;
}

void WorldText::OnEnabled() {
    picture = std::make_shared<CanvasPicture>();
    picture->mode = CanvasMode::World;
    isMarked = true;
}

void WorldText::OnDisabled() {
    picture.reset();
}

void WorldText::OnLateFrame() {
    if (isMarked || layout.IsOutdated()) Build();
    picture->layer = Object().Layer();
    picture->toWorld = Transform().World();
    Vector3 place = Transform().Position();
    // Measures the height in world space, so the object's scale counts: 0.2 metres unscaled are
    // readable up to 250 * 0.2 = 50 metres, at double scale up to 100.
    float reach = readableHeights * Distance(place, Transform().ToWorld({0, height, 0}));
    Handle<Camera> camera = Camera::Main();
    picture->isShown =
        !camera || camera->isOrthographic || Distance(place, camera->Transform().Position()) < reach;
}

void WorldText::Build() {
    isMarked = false;
    TextSettings settings;
    settings.font = font;
    settings.size = drawnSize;
    settings.color = color;
    settings.alignment = alignment;
    settings.wraps = settings.cutsOff = false;
    layout.Build(text, settings);
    picture->vertices.clear();
    picture->indices.clear();
    picture->batches.clear();
    // At height 0.2 a pixel is 0.2 / 64 = 0.003125 metres.
    float unit = height / drawnSize;
    for (const TextQuad& quad : layout.Quads()) {
        // The whole part of the coordinate is the atlas page, the rest the place in it: 2.25 is
        // page 2 at 0.25. The four corners subtract the first one's page, so a right edge at
        // exactly 3 becomes 1, not 0.
        int page = int(quad.corners[0].coordinates.x);
        Ref<Texture> texture = PictureAtlas::Page(page);
        // Neighbouring quads of one page share a batch; a return to an earlier page opens another
        // one.
        if (picture->batches.empty() || picture->batches.back().texture != texture) {
            CanvasBatch& batch = picture->batches.emplace_back();
            batch.firstIndex = std::uint32_t(picture->indices.size());
            batch.texture = texture;
        }
        auto first = std::uint32_t(picture->vertices.size());
        for (CanvasVertex corner : quad.corners) {
            corner.position *= unit;
            corner.coordinates.x -= float(page);
            picture->vertices.push_back(corner);
        }
        picture->indices.insert(picture->indices.end(),
                                {first, first + 1, first + 2, first + 2, first + 3, first});
        picture->batches.back().indexCount += 6;
    }
    picture->MarkChanged();
}

} // namespace engine
