#include "tools/content/PictureReader.h"

#include "engine/base/Random.h"
#include "tools/content/Attributes.h"
#include "tools/content/ModelReader.h"
#include "tools/content/Photo.h"
#include "tools/content/SceneReader.h"
#include "tools/content/ShadeBaker.h"

#include <fstream>
#include <sstream>

namespace content {
namespace {

// Lays a colour over a pixel, or adds its light.
void Blend(Color32& pixel, const Color& color, float alpha, const std::string& how) {
    Color below(pixel);
    if (how == "erase") {
        pixel.a = below.WithAlpha(below.a * (1 - alpha)).To32().a;
        return;
    }
    float sum = alpha + below.a * (1 - alpha);
    if (sum <= 0) return;
    Color mixed = (color * alpha + below * (below.a * (1 - alpha))) * (1 / sum);
    if (how == "add") mixed = below + color * alpha;
    pixel = mixed.WithAlpha(sum).To32();
}

float DistanceToLine(const Vector2& p, const Vector2& a, const Vector2& b) {
    Vector2 way = b - a;
    float part = way.LengthSquared() > 0 ? engine::Clamp01(Dot(p - a, way) / way.LengthSquared()) : 0;
    return Distance(p, a + way * part);
}

// How far a point lies outside an outline; negative inside.
float DistanceToOutline(const Vector2& p, const std::vector<Vector2>& outline) {
    float distance = 1e9f;
    bool inside = false;
    for (size_t i = 0; i < outline.size(); i++) {
        const Vector2& a = outline[i];
        const Vector2& b = outline[(i + 1) % outline.size()];
        distance = std::min(distance, DistanceToLine(p, a, b));
        if ((a.y > p.y) != (b.y > p.y) && p.x < a.x + (b.x - a.x) * (p.y - a.y) / (b.y - a.y))
            inside = !inside;
    }
    return inside ? -distance : distance;
}

float DistanceToBox(const Vector2& p, const Vector2& centre, const Vector2& size, float radius) {
    Vector2 d{std::abs(p.x - centre.x) - size.x / 2 + radius, std::abs(p.y - centre.y) - size.y / 2 + radius};
    return Max(d, {0, 0}).Length() + std::min(std::max(d.x, d.y), 0.0f) - radius;
}

// Soft random values between the points of a grid that repeats after count cells.
float GridNoise(float x, float y, int count, int seed) {
    auto value = [&](int cx, int cy) {
        auto wrap = [&](int v) { return static_cast<uint32_t>((v % count + count) % count); };
        engine::Random random(wrap(cx) * 7919 + wrap(cy) * 104729 + static_cast<uint32_t>(seed) * 31);
        return random.Value();
    };
    int cx = static_cast<int>(std::floor(x));
    int cy = static_cast<int>(std::floor(y));
    float u = engine::SmoothStep(0, 1, x - static_cast<float>(cx));
    float v = engine::SmoothStep(0, 1, y - static_cast<float>(cy));
    float low = engine::Lerp(value(cx, cy), value(cx + 1, cy), u);
    float high = engine::Lerp(value(cx, cy + 1), value(cx + 1, cy + 1), u);
    return engine::Lerp(low, high, v);
}

} // namespace

void PictureReader::ForEachPixel(const Area& area, const auto& draw) {
    int left = std::max(static_cast<int>(area.x), 0);
    int bottom = std::max(static_cast<int>(area.y), 0);
    int right = std::min(static_cast<int>(area.x + area.width + 0.5f), picture.width);
    int top = std::min(static_cast<int>(area.y + area.height + 0.5f), picture.height);
    for (int y = bottom; y < top; y++) {
        for (int x = left; x < right; x++) {
            Vector2 place{(static_cast<float>(x) + 0.5f - area.x) / area.width,
                          (static_cast<float>(y) + 0.5f - area.y) / area.height};
            draw(picture.At(x, picture.height - 1 - y), place);
        }
    }
}

Picture PictureReader::Read(const std::filesystem::path& file) {
    std::ifstream stream(file);
    if (!stream) Fail("no file " + file.string());
    std::stringstream text;
    text << stream.rdbuf();
    files.insert(file.string());
    folder = file.parent_path();
    try {
        Node document = Node::Read(text.str());
        const Node* root = document.Root();
        if (!root || root->name != "picture") {
            throw engine::XmlError("the source of a picture starts with <picture>", 1);
        }
        Scope scope;
        int width = static_cast<int>(NumberOf(*root, scope, "width", 64));
        int height = static_cast<int>(NumberOf(*root, scope, "height", static_cast<float>(width)));
        if (width < 1 || height < 1 || width > 8192 || height > 8192)
            Fail("a picture has 1 to 8192 pixels a side");
        picture = Picture(width, height);
        for (const char* use : {"border", "pivot", "pixelsPerUnit", "wrap", "filter"}) {
            if (root->Attribute(use)) picture.uses[use] = TextOf(*root, scope, use);
        }
        ReadChildren(*root, scope, {0, 0, static_cast<float>(width), static_cast<float>(height)});
    } catch (const engine::XmlError& error) {
        throw PlacedError(file.string() + ":" + std::to_string(error.line) + ": " + error.what());
    }
    picture.SpreadColors();
    return std::move(picture);
}

void PictureReader::ReadChildren(const Node& element, const Scope& outer, const Area& area) {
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
        int count = static_cast<int>(NumberOf(element, scope, "count", 0));
        for (int i = 0; i < count; i++) {
            Scope inner(&scope);
            inner.Set(TextOf(element, scope, "var", "i"), i);
            ReadChildren(element, inner, area);
        }
    } else if (name == "area") {
        Vector2 at = PairOf(element, scope, "at", {0, 0});
        Vector2 size = PairOf(element, scope, "size", {1, 1});
        ReadChildren(element, scope,
                     {area.x + at.x * area.width, area.y + at.y * area.height, size.x * area.width,
                      size.y * area.height});
    } else if (name == "noise") {
        DrawNoise(element, scope, area);
    } else if (name == "dome") {
        DrawDome(element, scope, area);
    } else if (name == "model") {
        DrawModel(element, scope, area);
    } else if (name == "scene") {
        DrawScene(element, scope, area);
    } else {
        DrawShape(element, scope, area);
    }
}

void PictureReader::DrawShape(const Node& element, const Scope& scope, const Area& area) {
    const std::string& name = element.name;
    Color color(ColorNamed(TextOf(element, scope, "color", "#ffffff"), scope));
    Color second = element.Attribute("to") ? Color(ColorNamed(TextOf(element, scope, "to"), scope)) : color;
    float alpha = NumberOf(element, scope, "alpha", 1);
    float secondAlpha = NumberOf(element, scope, "toalpha", alpha);
    float compass = NumberOf(element, scope, "direction", 90);
    std::string how = TextOf(element, scope, "blend", "over");
    // Distances are measured in heights of the area, so that circles stay round in wide ones.
    float aspect = area.width / area.height;
    float soft = std::max(NumberOf(element, scope, "soft", 0), 1.2f / area.height);
    float ring = NumberOf(element, scope, "ring", 0);
    float power = NumberOf(element, scope, "power", 1);
    Vector2 at = PairOf(element, scope, "at", {0.5f, 0.5f});
    Vector2 size = PairOf(element, scope, "size", {1, 1});
    float radius = NumberOf(element, scope, "radius", 0);
    std::vector<Vector2> points;
    if (element.Attribute("points")) points = OutlineOf(element, scope, "points");
    for (Vector2* p : {&at, &size}) p->x *= aspect;
    for (Vector2& p : points) p.x *= aspect;
    Vector2 along{engine::Cos(engine::ToRadians(compass)), engine::Sin(engine::ToRadians(compass))};

    auto distanceTo = [&](const Vector2& p) {
        if (name == "fill") return -1.0f;
        if (name == "circle" || name == "glow") return Distance(p, at) - radius;
        if (name == "box") return DistanceToBox(p, at, size, radius);
        if (name == "polygon") return DistanceToOutline(p, points) - radius;
        if (name == "line") {
            float nearest = 1e9f;
            for (size_t i = 0; i + 1 < points.size(); i++)
                nearest = std::min(nearest, DistanceToLine(p, points[i], points[i + 1]));
            return nearest - radius;
        }
        Fail("unknown element");
    };
    ForEachPixel(area, [&](Color32& pixel, const Vector2& place) {
        Vector2 p{place.x * aspect, place.y};
        float distance = distanceTo(p);
        if (ring > 0) distance = std::abs(distance + ring / 2) - ring / 2;
        float cover = engine::Clamp01(0.5f - distance / soft);
        if (name == "glow") cover = engine::Pow(engine::Clamp01(-distance / radius), power);
        float part = engine::Clamp01(Dot(place - Vector2{0.5f, 0.5f}, along) + 0.5f);
        Blend(pixel, Lerp(color, second, part), cover * engine::Lerp(alpha, secondAlpha, part), how);
    });
}

// Makes what is drawn already uneven: "amount" of its alpha or its brightness goes where the noise is low.
void PictureReader::DrawNoise(const Node& element, const Scope& scope, const Area& area) {
    Vector2 cells = PairOf(element, scope, "cells", {4, 4});
    int layers = static_cast<int>(NumberOf(element, scope, "layers", 3));
    int seed = static_cast<int>(NumberOf(element, scope, "seed", 1));
    float amount = NumberOf(element, scope, "amount", 0.5f);
    float contrast = NumberOf(element, scope, "contrast", 1);
    bool onColor = TextOf(element, scope, "on", "alpha") == "color";
    ForEachPixel(area, [&](Color32& pixel, const Vector2& place) {
        float sum = 0;
        float weight = 0;
        for (int layer = 0; layer < layers; layer++) {
            float scale = static_cast<float>(1 << layer);
            int count = static_cast<int>(std::max(cells.x, cells.y) * scale);
            sum +=
                GridNoise(place.x * cells.x * scale, place.y * cells.y * scale, count, seed + layer) / scale;
            weight += 1 / scale;
        }
        float value = engine::Clamp01((sum / weight - 0.5f) * 2 * contrast + 0.5f);
        Color color(pixel);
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
        Vector2 d{(place.x - at.x) / size.x * 2, (place.y - at.y) / size.y * 2};
        // Hanging drops are narrower above.
        d.x *= 1 + drip * std::max(d.y, 0.0f);
        float length = d.Length();
        if (length > 1.05f) return;
        float alpha = engine::Clamp01((1 - length) * 8);
        float lean = length * length;
        Vector2 bend = d.Normalized() * lean;
        Blend(pixel, Color(0.5f + bend.x * 0.5f, 0.5f + bend.y * 0.5f, 1), alpha, "over");
    });
}

void PictureReader::DrawModel(const Node& element, const Scope& scope, const Area& area) {
    ModelReader reader;
    Model model = reader.Read((folder / TextOf(element, scope, "file")).lexically_normal());
    files.insert(reader.Files().begin(), reader.Files().end());
    if (element.Attribute("paint")) model.paint = Color(ColorNamed(TextOf(element, scope, "paint"), scope));
    BakeShades(model);
    Photo photo;
    photo.Add(model);
    photo.Build();
    Viewpoint view = ViewAll(photo, NumberOf(element, scope, "compass", 35),
                             NumberOf(element, scope, "height", 12), area.width / area.height);
    Paste(photo.Take(view, static_cast<int>(area.width), static_cast<int>(area.height), false), area);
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
    float degrees = engine::ToDegrees(2 * engine::Atan(area.height / scale / 2 / height));
    Viewpoint view{{centre.x, height, centre.y}, {centre.x, 0, centre.y}, degrees};
    Paste(photo.Take(view, static_cast<int>(area.width), static_cast<int>(area.height), false), area);
}

void PictureReader::Paste(const Picture& part, const Area& area) {
    ForEachPixel(area, [&](Color32& pixel, const Vector2& place) {
        int x = std::min(static_cast<int>(place.x * static_cast<float>(part.width)), part.width - 1);
        int y = std::min(static_cast<int>((1 - place.y) * static_cast<float>(part.height)), part.height - 1);
        Color color(part.At(x, y));
        Blend(pixel, color, color.a, "over");
    });
}

} // namespace content
