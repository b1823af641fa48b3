/*
 * Draws a picture by walking an XML tree and painting onto one shared picture, so later elements
 * work on what earlier ones left. Read sets up the picture and the outermost area; from there
 * ReadChildren and ReadElement call each other, with containers passing on a smaller, moved or
 * turned area and a scope of values. Shapes and letters become distance functions that
 * DrawMeasured turns into soft, coloured pixels, while models and scenes are photographed and
 * pasted. The folder, the definitions and the list of files are shared by the whole walk, also
 * across included files.
 */
#include "tools/content/PictureReader.h"

#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "tools/content/Attributes.h"
#include "tools/content/Lettering.h"
#include "tools/content/ModelReader.h"
#include "tools/content/Photo.h"
#include "tools/content/SceneReader.h"
#include "tools/content/ShadeBaker.h"

namespace content {
namespace {

// Lays a colour over a pixel, or adds its light.
void Blend(Color32& pixel, const Color& color, float alpha, const std::string& how) {
    // The colour's own alpha is not used here; a caller that wants it to count must pass it as
    // alpha.
    Color below(pixel);
    // Takes away alpha only and leaves the colour as it was.
    if (how == "erase") {
        pixel.a = below.WithAlpha(below.a * (1 - alpha)).To32().a;
        return;
    }
    // Keeps the alpha below, so what was clear stays clear and paint shows only on what is drawn
    // already.
    if (how == "inside") {
        pixel = Lerp(below, color.WithAlpha(below.a), alpha).To32();
        return;
    }
    // Alpha grows as when one layer covers another: 0.5 over 0.5 gives 0.75. This holds for "add"
    // too, which differs only in its colour.
    float sum = alpha + below.a * (1 - alpha);
    if (sum <= 0) return;
    Color mixed = (color * alpha + below * (below.a * (1 - alpha))) * (1 / sum);
    if (how == "add") mixed = below + color * alpha;
    pixel = mixed.WithAlpha(sum).To32();
}

// A soft random shift.
Vector2 Uneven(const Vector2& p) {
    constexpr int cells = 4096;
    // Two seeds let x and y shift independently. The scaling turns 0 to 1 into -1 to 1, so shapes
    // are not pushed to one side.
    return Vector2{GridNoise(p.x, p.y, cells, 3), GridNoise(p.x, p.y, cells, 4)} * 2 - Vector2{1, 1};
}

// What all shapes say about their colour.
struct Paint {
    // The gradient turns around the middle of the area: 0 in a group, whose coordinates begin
    // there, and 0.5 elsewhere.
    Paint(const engine::XmlNode& element, const Scope& scope, bool isGroup)
        : middle(isGroup ? 0 : 0.5f), how(TextOf(element, scope, "blend", "over")) {
        // Both ends start with the same colour, so without "to" there is no gradient.
        color = second = Color(ColorNamed(TextOf(element, scope, "color", "#ffffff"), scope));
        if (element.Attribute("to")) second = Color(ColorNamed(TextOf(element, scope, "to"), scope));
        alpha = NumberOf(element, scope, "alpha", 1);
        // Falls back on alpha, which must therefore be read first.
        secondAlpha = NumberOf(element, scope, "toalpha", alpha);
        float compass = engine::ToRadians(NumberOf(element, scope, "direction", 90));
        // The angle counts from the right, counterclockwise. The default of 90 gives (0, 1), a
        // gradient from bottom to top.
        along = {engine::Cos(compass), engine::Sin(compass)};
        range = PairOf(element, scope, "range", {0, 1});
    }
    void Lay(Color32& pixel, const Vector2& place, float cover) const {
        float part = Dot(place - Vector2{middle, middle}, along) + 0.5f;
        // Squeezes the gradient into the range: with 0.25 to 0.75, a part of 0.25 becomes 0, 0.5
        // stays 0.5, and beyond the range the end colours go on.
        part = engine::Clamp01((part - range.x) / (range.y - range.x));
        Blend(pixel, Lerp(color, second, part), cover * engine::Lerp(alpha, secondAlpha, part), how);
    }

    float middle, alpha, secondAlpha;
    Color color, second;
    Vector2 along, range;
    std::string how;
};

} // namespace

PictureReader::Bounds PictureReader::BoundsOf(const Area& area) const {
    // A group has no end, so its shapes may lie anywhere in the picture.
    if (area.isGroup) return {0, 0, picture.width, picture.height};
    // After a turn or a mirroring, right and up may point in any direction, so the box is taken
    // from all four corners.
    Vector2 low = area.origin, high = area.origin;
    for (const Vector2& corner : {area.right, area.up, area.right + area.up}) {
        low = Min(low, area.origin + corner);
        high = Max(high, area.origin + corner);
    }
    // Cut to the picture; right and top are the first pixels outside. Rounding the high side keeps
    // a pixel if its middle is within: 10.6 gives 11, 10.4 gives 10.
    return {std::max(static_cast<int>(low.x), 0), std::max(static_cast<int>(low.y), 0),
            std::min(static_cast<int>(high.x + 0.5f), picture.width),
            std::min(static_cast<int>(high.y + 0.5f), picture.height)};
}

void PictureReader::ForEachPixel(const Area& area, const auto& draw) {
    Bounds bounds = BoundsOf(area);
    for (int y = bounds.bottom; y < bounds.top; y++) {
        for (int x = bounds.left; x < bounds.right; x++) {
            // Measured at the middle of the pixel, hence the halves.
            Vector2 place = area.PlaceOf({static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f});
            // Areas count y from below and the picture stores its top row first: at a height of
            // 64, y = 0 is row 63.
            draw(picture.At(x, picture.height - 1 - y), place);
        }
    }
}

// Halves the block in both directions until a part is wholly outside, wholly inside or small. One
// measurement in the middle decides for a whole block, which works only if the distance changes no
// faster than the place moves, counted in heights of the area.
void PictureReader::ForEachCovered(const Area& area, const Bounds& block, float reach, const auto& distanceTo,
                                   const auto& coverAt, const auto& draw) {
    constexpr int smallest = 8; // pixels a side
    int width = block.right - block.left, height = block.top - block.bottom;
    if (width <= 0 || height <= 0) return;
    Vector2 size{static_cast<float>(width), static_cast<float>(height)};
    Vector2 middle = Vector2{static_cast<float>(block.left), static_cast<float>(block.bottom)} + size / 2;
    float distance = distanceTo(area.PlaceOf(middle));
    // Half the diagonal, the farthest a pixel can be from the middle, brought from pixels to
    // heights of the area like the distances.
    float radius = size.Length() / 2 / area.Height();
    // For a circle of radius 0.25 in the middle of a 64 pixel square, the lower left block of 16
    // pixels has a distance of 0.28 and a radius of 0.18. The 0.10 left over is more than a sharp
    // edge reaches, so the block is dropped.
    if (distance - radius > reach) return;
    bool isInside = distance + radius < -reach;
    if (!isInside && std::max(width, height) > smallest) {
        // A side that is small already is not cut: the line falls on the block's end, and the
        // empty parts return at once.
        int x = width > smallest ? block.left + width / 2 : block.right;
        int y = height > smallest ? block.bottom + height / 2 : block.top;
        for (const Bounds& part :
             {Bounds{block.left, block.bottom, x, y}, Bounds{x, block.bottom, block.right, y},
              Bounds{block.left, y, x, block.top}, Bounds{x, y, block.right, block.top}})
            ForEachCovered(area, part, reach, distanceTo, coverAt, draw);
        return;
    }
    for (int y = block.bottom; y < block.top; y++) {
        for (int x = block.left; x < block.right; x++) {
            Vector2 place = area.PlaceOf({static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f});
            // Wholly inside, the cover is 1 without asking, which saves the measuring in large
            // shapes.
            float cover = isInside ? 1 : coverAt(place);
            if (cover > 0) draw(picture.At(x, picture.height - 1 - y), place, cover);
        }
    }
}

engine::XmlNode PictureReader::ReadRoot(const std::filesystem::path& file) {
    std::optional<std::string> text = engine::ReadText(file);
    if (!text) Fail("no file " + file.string());
    // Noted before the text is parsed, so a file with broken XML is listed as well.
    files.insert(file.string());
    Node document = Node::Read(*text);
    if (!document.Root() || document.Root()->name != "picture")
        throw engine::XmlError("the source of a picture starts with <picture>", 1);
    // Returned as a copy, since the document ends with this function.
    return *document.Root();
}

Picture PictureReader::Read(const std::filesystem::path& file, int width, int height) {
    // Set before anything is read: included files, models and scenes are all looked up from here.
    folder = file.parent_path();
    try {
        Node root = ReadRoot(file);
        Scope scope;
        // Zero means that the caller leaves the size to the source; a missing height follows the
        // width.
        if (width == 0) width = static_cast<int>(NumberOf(root, scope, "width", 64));
        if (height == 0)
            height = static_cast<int>(NumberOf(root, scope, "height", static_cast<float>(width)));
        if (width < 1 || height < 1 || width > 8192 || height > 8192)
            Fail("a picture has 1 to 8192 pixels a side");
        picture = Picture(width, height);
        // Only what the source states is noted. ToPng later writes these notes into the file.
        for (const char* use : {"border", "pivot", "pixelsPerUnit", "wrap", "filter"}) {
            if (root.Attribute(use)) picture.uses[use] = TextOf(root, scope, use);
        }
        auto right = static_cast<float>(width), up = static_cast<float>(height);
        // Set after the size is known, so the root's own attributes cannot use them. A picture of
        // 128 by 64 has an aspect of 2.
        scope.Set("aspect", right / up);
        scope.Set("high", up);
        ReadChildren(root, scope, {{0, 0}, {right, 0}, {0, up}});
    } catch (const engine::XmlError& error) {
        throw PlacedError(file.string() + ":" + std::to_string(error.line) + ": " + error.what());
    }
    // Comes last, when it is settled which pixels stay clear.
    picture.SpreadColors();
    return std::move(picture);
}

void PictureReader::ReadChildren(const Node& element, const Scope& outer, const Area& area) {
    // A scope of its own for each element: what "set" puts in is seen by the children read after
    // it and is gone when the element ends.
    Scope scope(&outer);
    ForEachChild(element, scope, [&](const Node& child) {
        if (child.name == "set")
            scope.Set(TextOf(child, scope, "name"), TextOf(child, scope, "value"));
        else
            ReadElement(child, scope, area);
    });
}

void PictureReader::ReadElement(const Node& element, const Scope& scope, const Area& area) {
    const std::string& name = element.name;
    if (name == "repeat") {
        std::vector<float> values = NumbersOf(element, scope, "of");
        // Without a count there is one round for each value. The variable takes the values in
        // turn, or 0, 1, 2 and so on if there are none.
        int count = static_cast<int>(NumberOf(element, scope, "count", static_cast<float>(values.size())));
        for (int i = 0; i < count; i++) {
            Scope inner(&scope);
            inner.Set(TextOf(element, scope, "var", "i"), values.empty() ? i : double(values[i]));
            ReadChildren(element, inner, area);
        }
    } else if (name == "area") {
        Vector2 at = PairOf(element, scope, "at", {0, 0});
        Vector2 size = PairOf(element, scope, "size", {1, 1});
        // In an area 64 pixels wide, "at" 0.5 and "size" 0.5 across make one that begins at 32 and
        // is 32 wide. Its children again count from 0 to 1.
        ReadChildren(
            element, scope,
            {area.origin + area.right * at.x + area.up * at.y, area.right * size.x, area.up * size.y});
    } else if (name == "group") {
        Vector2 at = PairOf(element, scope, "at", area.isGroup ? Vector2{0, 0} : Vector2{0.5f, 0.5f});
        float size = NumberOf(element, scope, "size", 1);
        float turn = engine::ToRadians(NumberOf(element, scope, "turn", 0));
        // Makes both directions equally long, so that a turn does not distort. In an area of 128
        // by 64, size 0.5 gives 32 pixels for up and for right.
        Vector2 up = area.up * size, right = area.right * (size * area.Height() / area.Width());
        // Turns counterclockwise around the place of the group.
        Area inner{area.origin + area.right * at.x + area.up * at.y,
                   right * engine::Cos(turn) + up * engine::Sin(turn),
                   up * engine::Cos(turn) - right * engine::Sin(turn), true};
        // Mirrors after the turn, along the group's own x direction.
        if (FlagOf(element, scope, "mirror")) inner.right = -inner.right;
        ReadChildren(element, scope, inner);
    } else if (name == "include") {
        // Paths start at the folder of the main file, even in a file that is itself included. The
        // included children see the values here, but what they set ends with them; what they
        // define remains.
        ReadChildren(ReadRoot((folder / TextOf(element, scope, "file")).lexically_normal()), scope, area);
    } else if (name == "define") {
        // Kept for the rest of the reading, whatever element it stands in, and not tied to a
        // scope. It must be met before its first use.
        definitions.Set(TextOf(element, scope, "name"), element);
    } else if (name == "use") {
        Use(element, scope, area);
    } else if (name == "pixels") {
        DrawPixels(element, scope, area);
    } else if (name == "layer") {
        DrawLayer(element, scope, area);
    } else if (name == "text") {
        DrawText(element, scope, area);
    } else if (name == "noise") {
        DrawNoise(element, scope, area);
    } else if (name == "dome") {
        DrawDome(element, scope, area);
    } else if (name == "model") {
        DrawModel(element, scope, area);
    } else if (name == "scene") {
        DrawScene(element, scope, area);
    } else {
        // Names that no branch knows end up here too, and DrawShape reports them.
        DrawShape(element, scope, area);
    }
}

void PictureReader::Use(const Node& element, const Scope& scope, const Area& area) {
    const Node* definition = definitions.Find(TextOf(element, scope, "name"));
    if (!definition) Fail("nothing is defined as \"" + TextOf(element, scope, "name") + "\"");
    Scope inner(&scope);
    // The definition's attributes come first as defaults, then those of the use replace them.
    // Attributes that the definition does not have are ignored.
    for (const Node* values : {definition, &element}) {
        for (const engine::XmlAttribute& attribute : values->attributes) {
            if (attribute.name != "name" && attribute.name != "if" && definition->Attribute(attribute.name))
                inner.Set(attribute.name, scope.Text(attribute.value));
        }
    }
    Node content = *definition; // it may define more
    ReadChildren(content, inner, area);
}

// Draws what is inside apart from the rest, lets it throw a shadow, and lays it over the picture.
void PictureReader::DrawLayer(const Node& element, const Scope& scope, const Area& area) {
    // The children draw into a clear picture as if it were the real one. What was there, with its
    // notes, waits in this local variable, so layers can lie within layers.
    Picture below = std::exchange(picture, Picture(picture.width, picture.height));
    ReadChildren(element, scope, area);
    // Given in heights of the area: 0.05 in one of 200 pixels blurs over 10. "coarse" below counts
    // in pixels, and its default of 1 changes nothing.
    picture.Blur(NumberOf(element, scope, "blur", 0) * area.Height());
    picture.Coarsen(static_cast<int>(NumberOf(element, scope, "coarse", 1)));
    Paint paint(element, scope, area.isGroup);
    if (element.Attribute("shadow")) {
        // Copied after blurring and coarsening, so that the shadow has the shape that is finally
        // seen.
        Picture shadow = picture;
        Color color(ColorNamed(TextOf(element, scope, "shadow"), scope));
        // Only the alpha of the layer matters; its colours give way to that of the shadow.
        for (Color32& pixel : shadow.pixels) pixel = color.WithAlpha(Color(pixel).a).To32();
        shadow.Blur(NumberOf(element, scope, "soft", 0.01f) * area.Height());
        Vector2 drop = PairOf(element, scope, "drop", {0, -0.01f}) * area.Height();
        // Lay counts downwards while "drop" counts upwards, hence the minus: a drop of -0.05 in an
        // area of 200 pixels moves the shadow 10 pixels down. It goes on before the layer so that
        // it lies beneath, and "dark" alone sets its strength, not the layer's alpha.
        below.Lay(shadow, static_cast<int>(drop.x), static_cast<int>(-drop.y),
                  NumberOf(element, scope, "dark", 0.5f));
    }
    below.Lay(picture, 0, 0, paint.alpha);
    picture = std::move(below);
}

void PictureReader::DrawShape(const Node& element, const Scope& scope, const Area& area) {
    const std::string& name = element.name;
    // Distances are measured in heights of the area, so that circles stay round in wide ones.
    float aspect = area.isGroup ? 1 : area.Width() / area.Height();
    Vector2 at = PairOf(element, scope, "at", area.isGroup ? Vector2{0, 0} : Vector2{0.5f, 0.5f});
    Vector2 size = PairOf(element, scope, "size", {1, 1});
    Vector2 ends = PairOf(element, scope, "ends", {1, 1});
    float radius = NumberOf(element, scope, "radius", 0);
    std::vector<Outline> outlines(1);
    if (element.Attribute("points")) outlines[0] = OutlineOf(element, scope, "points");
    if (FlagOf(element, scope, "curved")) outlines[0] = Curved(outlines[0], name == "polygon");
    // DrawMeasured stretches the places in the same way before it measures. In an area twice as
    // wide as high, the middle is at x = 1; radii are in heights already and stay as they are.
    for (Vector2* p : {&at, &size}) p->x *= aspect;
    for (Vector2& p : outlines[0]) p.x *= aspect;

    // The measures refer to the local variables here, so they may be used only until this function
    // returns.
    std::function<float(const Vector2&)> measure;
    if (name == "fill") {
        // Far inside everywhere, so without a ring whole blocks are filled without measuring
        // single pixels.
        measure = [](const Vector2&) { return -1e9f; };
    } else if (name == "circle" || name == "glow") {
        measure = [&](const Vector2& p) { return Distance(p, at) - radius; };
    } else if (name == "box") {
        measure = [&](const Vector2& p) { return DistanceToBox(p, at, size, radius); };
    } else if (name == "polygon") {
        // Taking the radius away moves the edge outwards and rounds the corners.
        measure = [&](const Vector2& p) { return DistanceToOutlines(p, outlines) - radius; };
    } else if (name == "line") {
        measure = [&](const Vector2& p) { return DistanceToStroke(p, outlines[0], radius, ends); };
    } else {
        Fail("unknown element");
    }
    DrawMeasured(element, scope, area, measure);
}

void PictureReader::DrawMeasured(const Node& element, const Scope& scope, const Area& area,
                                 const std::function<float(const Vector2&)>& measure) {
    float aspect = area.isGroup ? 1 : area.Width() / area.Height();
    // At least 1.2 pixels wide, so that hard edges are smoothed too.
    float soft = std::max(NumberOf(element, scope, "soft", 0), 1.2f / area.Height());
    float ring = NumberOf(element, scope, "ring", 0);
    Vector2 wobble = PairOf(element, scope, "wobble", {0, 0}); // how far, and how often in a height
    bool isGlow = element.name == "glow";
    float power = NumberOf(element, scope, "power", 1);
    float radius = isGlow ? NumberOf(element, scope, "radius", 0) : 0;

    auto distanceTo = [&](const Vector2& place) {
        float distance = measure({place.x * aspect, place.y});
        // Leaves a band just inside the edge. With a ring of 0.1, distances of 0 and -0.1 both
        // become 0, -0.05 stays inside, and -0.2 becomes 0.1, which is outside.
        return ring > 0 ? std::abs(distance + ring / 2) - ring / 2 : distance;
    };
    auto coverAt = [&](Vector2 place) {
        // Moves the place that is measured, which bends the edge. The colour still goes by the
        // true place, so gradients stay even.
        if (wobble.x > 0) place += Uneven(place * wobble.y) * wobble.x;
        float distance = distanceTo(place);
        // Full in the middle and 0 at the radius; halfway, a power of 2 gives 0.25.
        if (isGlow) return engine::Pow(engine::Clamp01(-distance / radius), power);
        // The edge itself is half covered; half of "soft" farther in it is 1, as far out it is 0.
        return engine::Clamp01(0.5f - distance / soft);
    };
    Paint paint(element, scope, area.isGroup);
    // No distance of a glow is below minus its radius, so with that as reach no block counts as
    // wholly inside and each pixel fades by itself. Other shapes need measuring only within the
    // soft edge, widened by the wobble.
    ForEachCovered(
        area, BoundsOf(area), isGlow ? radius : soft / 2 + wobble.x, distanceTo, coverAt,
        [&](Color32& pixel, const Vector2& place, float cover) { paint.Lay(pixel, place, cover); });
}

// A figure of squares, row by row; "colors" names the colour of each letter, and other letters stay clear.
void PictureReader::DrawPixels(const Node& element, const Scope& scope, const Area& area) {
    std::vector<std::string> rows =
        engine::SplitAtAny(TextOf(element, scope, "rows"), " \t\n", engine::EmptyParts::Drop);
    std::vector<std::string> names =
        engine::SplitAtAny(TextOf(element, scope, "colors"), " \t\n", engine::EmptyParts::Drop);
    std::map<char, Color32> colors;
    // Pairs of a letter and its colour; a last letter without a colour is passed over.
    for (size_t i = 0; i + 1 < names.size(); i += 2) colors[names[i][0]] = ColorNamed(names[i + 1], scope);
    Vector2 at = PairOf(element, scope, "at", {0, 0});
    // The first row sets the width for all. With no rows at all, at() throws.
    auto width = static_cast<float>(rows.at(0).size()), height = static_cast<float>(rows.size());
    // One square is as large as the whole area, so 5 letters in 3 rows reach over 5 widths and 3
    // heights of it.
    Area figure{area.origin + area.right * at.x + area.up * at.y, area.right * width, area.up * height};
    ForEachPixel(figure, [&](Color32& pixel, const Vector2& place) {
        // Rows are written from the top, places count from below. The 0.001 keeps the far edge in
        // the last row: 3 rows give 2.999 and so row 2.
        auto row = static_cast<size_t>(engine::Clamp01(1 - place.y) * (height - 0.001f));
        auto column = static_cast<size_t>(engine::Clamp01(place.x) * (width - 0.001f));
        auto color = column < rows[row].size() ? colors.find(rows[row][column]) : colors.end();
        // Replaces the pixel without blending, so the squares keep hard edges.
        if (color != colors.end()) pixel = color->second;
    });
}

// Letters in a row around a place; "bend" lays the row over a hill of so many degrees.
void PictureReader::DrawText(const Node& element, const Scope& scope, const Area& area) {
    std::vector<Letter> letters = ReadLetters(TextOf(element, scope, "font"), TextOf(element, scope, "text"));
    float size = NumberOf(element, scope, "size", 0.1f);
    float spacing = NumberOf(element, scope, "spacing", 0);
    float bend = engine::ToRadians(NumberOf(element, scope, "bend", 0));
    // Begins with minus one gap, as there is one gap fewer than letters: three of width 1 with a
    // spacing of 0.1 make 3.2.
    float width = -spacing;
    for (const Letter& letter : letters) width += letter.width + spacing;

    float radius = NumberOf(element, scope, "radius", 0);
    Vector2 at = PairOf(element, scope, "at", area.isGroup ? Vector2{0, 0} : Vector2{0.5f, 0.5f});
    if (!area.isGroup) at.x *= area.Width() / area.Height();
    float from = -width / 2;
    for (Letter& letter : letters) {
        float middle = from + letter.width / 2;
        // Letters left of the middle turn counterclockwise, those on the right clockwise, in
        // proportion to how far out they stand.
        float turn = -bend * middle / width;
        // A place on a circle whose arc of "bend" is as long as the row, with its top at the
        // middle. Without a bend the radius would be endless, so the straight row is a case of its
        // own.
        Vector2 place = bend != 0 ? Vector2{-engine::Sin(turn), engine::Cos(turn) - 1} * (width / bend)
                                  : Vector2{middle, 0};
        for (Outline& outline : letter.outlines) {
            for (Vector2& p : outline) {
                // Turned around the middle of its foot, so that each letter stands upright on the
                // curve.
                Vector2 own{p.x - letter.width / 2, p.y};
                p = at + (place + Vector2{own.x * engine::Cos(turn) - own.y * engine::Sin(turn),
                                          own.x * engine::Sin(turn) + own.y * engine::Cos(turn)}) *
                             size;
            }
        }
        // Moves on before letters without outlines are skipped, so that a blank keeps its width.
        from += letter.width + spacing;
        if (letter.outlines.empty()) continue;
        DrawMeasured(element, scope, area,
                     [&](const Vector2& p) { return DistanceToOutlines(p, letter.outlines) - radius; });
    }
}

// Makes what is drawn already uneven: "amount" of its alpha or its brightness goes where the noise is low.
void PictureReader::DrawNoise(const Node& element, const Scope& scope, const Area& area) {
    Vector2 cells = PairOf(element, scope, "cells", {4, 4});
    int layers = static_cast<int>(NumberOf(element, scope, "layers", 3));
    int seed = static_cast<int>(NumberOf(element, scope, "seed", 1));
    float amount = NumberOf(element, scope, "amount", 0.5f);
    float contrast = NumberOf(element, scope, "contrast", 1);
    bool onColor = TextOf(element, scope, "on", "alpha") == "color";
    // Works on all that the current picture holds in this area; within a layer that is only what
    // the layer has drawn.
    ForEachPixel(area, [&](Color32& pixel, const Vector2& place) {
        float sum = 0;
        float weight = 0;
        for (int layer = 0; layer < layers; layer++) {
            // Each layer is twice as fine as the one before, counts half as much and has its own
            // seed.
            float scale = static_cast<float>(1 << layer);
            int count = static_cast<int>(std::max(cells.x, cells.y) * scale);
            sum +=
                GridNoise(place.x * cells.x * scale, place.y * cells.y * scale, count, seed + layer) / scale;
            weight += 1 / scale;
        }
        // Dividing by the weights, 1.75 for three layers, brings the sum back to the range of one
        // noise. The contrast then spreads it around 0.5: at contrast 1, 0.7 becomes 0.9.
        float value = engine::Clamp01((sum / weight - 0.5f) * 2 * contrast + 0.5f);
        Color color(pixel);
        // With an amount of 0.5 the lowest noise halves the value and the highest leaves it as it
        // is.
        float factor = 1 - amount * (1 - value);
        pixel = (onColor ? Color(color.r * factor, color.g * factor, color.b * factor, color.a)
                         : color.WithAlpha(color.a * factor))
                    .To32();
    });
}

// A drop of water: red and green tell how its surface leans, for the shader that bends the picture behind it.
void PictureReader::DrawDome(const Node& element, const Scope& scope, const Area& area) {
    Vector2 at = PairOf(element, scope, "at", {0.5f, 0.5f});
    Vector2 size = PairOf(element, scope, "size", {0.8f, 0.8f});
    float drip = NumberOf(element, scope, "drip", 0);
    ForEachPixel(area, [&](Color32& pixel, const Vector2& place) {
        // From -1 to 1 across the drop, since "size" is its whole width and height.
        Vector2 d{(place.x - at.x) / size.x * 2, (place.y - at.y) / size.y * 2};
        // Hanging drops are narrower above.
        d.x *= 1 + drip * std::max(d.y, 0.0f);
        float length = d.Length();
        if (length > 1.05f) return;
        // Full up to a length of 0.875, then fading to 0 at 1.
        float alpha = engine::Clamp01((1 - length) * 8);
        // The square keeps the middle nearly flat and makes the rim steep.
        float lean = length * length;
        Vector2 bend = d.Normalized() * lean;
        // A lean from -1 to 1 is stored as 0 to 1, so 0.5 in red and green means level.
        Blend(pixel, Color(0.5f + bend.x * 0.5f, 0.5f + bend.y * 0.5f, 1), alpha, "over");
    });
}

void PictureReader::DrawModel(const Node& element, const Scope& scope, const Area& area) {
    ModelReader reader;
    Model model = reader.Read((folder / TextOf(element, scope, "file")).lexically_normal());
    // The model's files count as sources of this picture too.
    files.insert(reader.Files().begin(), reader.Files().end());
    if (element.Attribute("paint")) model.paint = Color(ColorNamed(TextOf(element, scope, "paint"), scope));
    BakeShades(model);
    Photo photo;
    // The photo refers to the model, which is declared first and so outlives it.
    photo.Add(model);
    photo.Build();
    if (NumberOf(element, scope, "onlyPaint", 0) > 0)
        photo.ShowOnlyPaint(NumberOf(element, scope, "withContrast", 0) > 0);
    Viewpoint view = ViewAll(photo, NumberOf(element, scope, "compass", 35),
                             NumberOf(element, scope, "height", 12), area.Width() / area.Height());
    // Taken in the size of the area, about one pixel for each pixel of the picture, and without
    // ground, so that what is drawn already shows around the model.
    Paste(photo.Take(view, static_cast<int>(area.Width()), static_cast<int>(area.Height()), false), area);
}

// The scene from straight above, with +z upwards in the picture.
void PictureReader::DrawScene(const Node& element, const Scope& scope, const Area& area) {
    SceneReader reader(TextOf(element, scope, "content"), folder);
    reader.Read((folder / TextOf(element, scope, "file")).lexically_normal());
    files.insert(reader.Files().begin(), reader.Files().end());
    Photo photo;
    reader.AddTo(photo);
    photo.Build();
    Vector2 centre = PairOf(element, scope, "centre", {0, 0});
    float scale = NumberOf(element, scope, "scale", 1); // pixels for each metre
    constexpr float height = 1500;
    // The angle at which the area's height in metres just fits from the camera down to height 0:
    // 512 pixels at scale 2 are 256 m, which gives about 9.8 degrees. Things that rise above 0
    // look slightly larger.
    float degrees = engine::ToDegrees(2 * engine::Atan(area.Height() / scale / 2 / height));
    // The second number of "centre" is a z, not a height.
    Viewpoint view{{centre.x, height, centre.y}, {centre.x, 0, centre.y}, degrees};
    Paste(photo.Take(view, static_cast<int>(area.Width()), static_cast<int>(area.Height()), false), area);
}

void PictureReader::Paste(const Picture& part, const Area& area) {
    ForEachPixel(area, [&](Color32& pixel, const Vector2& place) {
        // Takes the nearest pixel without smoothing; the limit keeps a place of 1 within the last
        // column.
        int x = std::min(static_cast<int>(place.x * static_cast<float>(part.width)), part.width - 1);
        int y = std::min(static_cast<int>((1 - place.y) * static_cast<float>(part.height)), part.height - 1);
        Color color(part.At(x, y));
        // Blend does not look at the colour's alpha, so it is passed on by itself; clear parts of
        // the photo change nothing.
        Blend(pixel, color, color.a, "over");
    });
}

} // namespace content
