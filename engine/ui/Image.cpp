/*
 * Builds the mesh that shows a sprite, or a plain rectangle without one, on a canvas. The setters
 * store a value and mark what it touches; FillMesh later reads the stored state, picks one way to
 * build the mesh and passes on to FillSliced or FillFilled where needed. A large picture that
 * covers its whole texture is split into a grid, and cells without visible pixels are left out.
 * That pixel scan is kept per texture and shared by all images.
 */
#include "engine/ui/Image.h"

#include "engine/ui/Canvas.h"

#include <bitset>

namespace engine {
namespace {

// Units of the canvas for one pixel of a sprite.
float UnitsPerPixel(const Image& image, const Sprite& sprite) {
    Handle<Canvas> canvas = image.Canvas();
    Handle<CanvasScaler> scaler = canvas ? canvas->Root()->Get<CanvasScaler>() : nullptr;
    float reference = scaler ? scaler->ReferencePixelsPerUnit() : 100;
    // Without a scaler the reference is 100, so a sprite with 200 pixels per unit gives 0.5. The
    // lower bound keeps a sprite with 0 from dividing by zero.
    return reference / std::max(sprite.pixelsPerUnit, 0.01f);
}

Ref<Material> LookOf(const char* shader) {
    return Make<Material>(Shader::Find(shader));
}

// Where a ray from the middle of a square of half size 1 leaves it; clockwise from the top.
Vector2 OnSquare(float degrees) {
    float x = Sin(ToRadians(degrees));
    float y = Cos(ToRadians(degrees));
    // The longer side becomes 1: 45 degrees gives (0.71, 0.71) and so the corner (1, 1). Sine and
    // cosine are never both zero.
    return Vector2{x, y} / std::max(std::abs(x), std::abs(y));
}

// A large picture is divided, so that its empty parts cost nothing to draw.
constexpr int cellsPerSide = 12;
using Cells = std::bitset<cellsPerSide * cellsPerSide>;

Cells CellsWithPixels(const Texture& texture) {
    constexpr int margin = 4; // pixels into which the smaller copies spread
    Cells cells;
    for (int y = 0; y < texture.Height(); ++y) {
        for (int x = 0; x < texture.Width(); ++x) {
            if (texture.Pixel(x, y).a == 0) continue;
            for (int nearX : {x - margin, x + margin}) {
                for (int nearY : {y - margin, y + margin}) {
                    // In a texture 120 pixels wide a cell takes 10, so a pixel at x = 38 looks at
                    // 34 and 42 and marks columns 3 and 4. Near an edge the shifted place can lie
                    // outside, hence the clamp.
                    int column = std::clamp(nearX * cellsPerSide / texture.Width(), 0, cellsPerSide - 1);
                    int row = std::clamp(nearY * cellsPerSide / texture.Height(), 0, cellsPerSide - 1);
                    cells.set(std::size_t(row * cellsPerSide + column));
                }
            }
        }
    }
    return cells;
}

// Those to draw; all of them for a picture that is small or changes.
Cells CellsToDraw(const engine::Rect& area, const Texture& texture) {
    constexpr float leastSize = 100; // units
    constexpr int leastPixels = 64;
    static auto& known = *new std::unordered_map<Identity, std::pair<std::uint32_t, Cells>>;
    bool isLarge = std::min(area.width, area.height) > leastSize &&
                   std::min(texture.Width(), texture.Height()) >= leastPixels;
    if (!isLarge || !texture.HasPixels()) return Cells().set();
    auto found = known.find(texture.Identity());
    if (found == known.end())
        found =
            known.emplace(texture.Identity(), std::pair(texture.Version(), CellsWithPixels(texture))).first;
    // A changed texture is not scanned again; while its version differs from the stored one, it is
    // drawn whole.
    return found->second.first == texture.Version() ? found->second.second : Cells().set();
}

} // namespace

DESCRIBE(ImageKind) {
    c.VALUE(Simple).VALUE(Sliced).VALUE(Filled);
}
DESCRIBE(FillMethod) {
    c.VALUE(Horizontal).VALUE(Vertical).VALUE(Round);
}
DESCRIBE(Image) {
    c.Name("Image").Base<Graphic>();
    c.FIELD(sprite).FIELD(kind).FIELD(fillMethod).FIELD(fillsFromEnd).FIELD(fillAmount);
    c.FIELD(keepsAspect).FIELD(hasShine).FIELD(isGrey);
}

void Image::SetSprite(Ref<Sprite> newSprite) {
    if (sprite == newSprite) return;
    sprite = newSprite;
    MarkAll();
}
void Image::SetOverrideSprite(Ref<Sprite> newSprite) {
    if (overrideSprite == newSprite) return;
    overrideSprite = newSprite;
    MarkAll();
}
void Image::SetKind(ImageKind newKind) {
    if (kind == newKind) return;
    kind = newKind;
    MarkMesh();
}
void Image::SetFill(FillMethod method, bool fromEnd) {
    fillMethod = method;
    fillsFromEnd = fromEnd;
    MarkMesh();
}
void Image::SetFillAmount(float amount) {
    // Clamped before the comparison, so that 1.2 on a full image does not rebuild the mesh.
    amount = Clamp01(amount);
    if (fillAmount == amount) return;
    fillAmount = amount;
    MarkMesh();
}
void Image::SetShine(bool on) {
    if (hasShine == on) return;
    hasShine = on;
    MarkMaterial();
}
void Image::SetGrey(bool on) {
    if (isGrey == on) return;
    isGrey = on;
    MarkMaterial();
}

Ref<Material> Image::MaterialInUse() const {
    // Both materials are made on first use and shared by all images. Grey wins when both are on.
    static const Ref<engine::Material> grey = LookOf("ui_grey");
    static const Ref<engine::Material> shine = LookOf("ui_shine");
    return isGrey ? grey : hasShine ? shine : Material();
}

Ref<Texture> Image::MainTexture() const {
    Ref<Sprite> shown = SpriteInUse();
    return shown ? shown->texture : nullptr;
}

void Image::FillMesh(UiMesh& mesh) {
    Ref<Sprite> shown = SpriteInUse();
    engine::Rect area = Rect().Area();
    // Slicing comes first and ignores keepsAspect. A sliced image without borders goes on like a
    // simple one.
    if (shown && kind == ImageKind::Sliced && shown->border != Vector4()) return FillSliced(mesh, *shown);
    if (shown && keepsAspect && shown->rect.width > 0 && shown->rect.height > 0) {
        // The smaller scale fits both sides: a 50 by 50 sprite in an area of 200 by 100 is doubled
        // to 100 by 100 and centred.
        Vector2 size =
            shown->rect.Size() * std::min(area.width / shown->rect.width, area.height / shown->rect.height);
        Vector2 min = area.Centre() - size / 2;
        area = {min.x, min.y, size.x, size.y};
    }
    engine::Rect coordinates = shown ? shown->TextureRect() : engine::Rect{0, 0, 1, 1};
    if (kind == ImageKind::Filled && fillAmount < 1) return FillFilled(mesh, area, coordinates);
    // The cells are counted over the whole texture, so they hold only for a sprite that covers all
    // of it.
    bool isWhole = shown && coordinates == engine::Rect{0, 0, 1, 1};
    Cells cells = isWhole ? CellsToDraw(area, *shown->texture) : Cells().set();
    if (cells.all()) return mesh.AddQuad(area, coordinates, Color().To32());
    // Neighbours share their corners to the last bit, so that no line shows between them.
    auto corner = [&, tint = Color().To32()](std::size_t column, std::size_t row) {
        Vector2 share = Vector2{float(column), float(row)} / cellsPerSide;
        Vector2 place = area.Min() + engine::Scale(share, area.Size());
        return CanvasVertex{{place.x, place.y, 0}, share, tint};
    };
    for (std::size_t i = 0; i < cells.size(); ++i) {
        std::size_t x = i % cellsPerSide, y = i / cellsPerSide;
        if (cells[i]) mesh.AddQuad(corner(x, y), corner(x, y + 1), corner(x + 1, y + 1), corner(x + 1, y));
    }
}

void Image::FillSliced(UiMesh& mesh, const Sprite& shown) const {
    engine::Rect area = Rect().Area();
    engine::Rect part = shown.TextureRect();
    float unit = UnitsPerPixel(*this, shown);
    // Borders that do not fit shrink together.
    auto cuts = [unit](float start, float length, float low, float high) {
        // Borders of 20 and 20 units in a length of 30 shrink by 0.75 to 15 each, which leaves no
        // middle. The tiny bound avoids a division by zero when both borders are 0.
        float shrink = std::min(1.0f, length / std::max((low + high) * unit, 1e-6f));
        return std::array{start, start + low * unit * shrink, start + length - high * unit * shrink,
                          start + length};
    };
    const Vector4& border = shown.border; // left, bottom, right, top
    std::array x = cuts(area.x, area.width, border.x, border.z);
    std::array y = cuts(area.y, area.height, border.y, border.w);
    // Texture coordinates per sprite pixel. The borders keep their full size in the texture even
    // when they shrink on the canvas.
    float uPixel = part.width / std::max(shown.rect.width, 1.0f);
    float vPixel = part.height / std::max(shown.rect.height, 1.0f);
    std::array u = {part.x, part.x + border.x * uPixel, part.Max().x - border.z * uPixel, part.Max().x};
    std::array v = {part.y, part.y + border.y * vPixel, part.Max().y - border.w * vPixel, part.Max().y};
    Color32 tint = Color().To32();
    for (std::size_t row = 0; row < 3; ++row) {
        for (std::size_t column = 0; column < 3; ++column) {
            if (x[column + 1] <= x[column] || y[row + 1] <= y[row]) continue;
            mesh.AddQuad(engine::Rect::FromMinMax({x[column], y[row]}, {x[column + 1], y[row + 1]}),
                         engine::Rect::FromMinMax({u[column], v[row]}, {u[column + 1], v[row + 1]}), tint);
        }
    }
}

void Image::FillFilled(UiMesh& mesh, const engine::Rect& area, const engine::Rect& coordinates) const {
    if (fillAmount <= 0) return;
    Color32 tint = Color().To32();
    if (fillMethod != FillMethod::Round) {
        auto cut = [this](engine::Rect rect) {
            float& start = fillMethod == FillMethod::Horizontal ? rect.x : rect.y;
            float& length = fillMethod == FillMethod::Horizontal ? rect.width : rect.height;
            // Place and texture are cut alike, so the picture is cropped, not squeezed. From the
            // end, 0.25 of a width of 200 starts at 150 and is 50 long; the start has to move
            // before the length shrinks.
            if (fillsFromEnd) start += length * (1 - fillAmount);
            length *= fillAmount;
            return rect;
        };
        return mesh.AddQuad(cut(area), cut(coordinates), tint);
    }
    auto add = [&](Vector2 onSquare) {
        Vector2 share = (onSquare + Vector2::One()) / 2;
        Vector2 place = area.Min() + engine::Scale(share, area.Size());
        mesh.vertices.push_back(
            {{place.x, place.y, 0}, coordinates.Min() + engine::Scale(share, coordinates.Size()), tint});
    };
    // Vertex 0 is the middle of a fan. Indices count from 0 and the last loop runs over all
    // vertices, so the mesh must be empty on entry.
    add({0, 0});
    float end = fillAmount * 360;
    float direction = fillsFromEnd ? -1 : 1;
    add(OnSquare(0));
    // Each corner passed before the end needs a vertex, or the outline would cut across it. At 0.5
    // the end is 180, so 45 and 135 are added and three triangles follow.
    for (float corner = 45; corner < end; corner += 90) add(OnSquare(corner * direction));
    add(OnSquare(end * direction));
    for (std::uint32_t i = 1; i + 1 < mesh.vertices.size(); ++i) mesh.AddTriangle(0, i, i + 1);
}

} // namespace engine
