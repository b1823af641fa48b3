/*
 * Renders models to pictures by casting rays at one shared scene of triangles. Models are first
 * added and the scene built; after that, taking a picture only reads it, so several threads can
 * draw rows at once. Each pixel averages nine rays, and each ray is shaded by sun, ambient light
 * and a sky reflection, going on through clear facets. Facets and their models are remembered by
 * address, so they must outlive the photo and must not move. The contact sheet puts this together:
 * four fitted views of a model beside a figure for scale.
 */
#include "tools/content/Photo.h"

#include "engine/render/ToneCurve.h"
#include "tools/content/Shapes.h"

#include <thread>

namespace content {
namespace {

const Vector3 sunDirection = Vector3{0.45f, 0.75f, 0.5f}.Normalized();
constexpr Vector3 sunColor{2.0f, 1.85f, 1.6f};

// The table is filled once, on first use, which C++ makes safe across threads. A channel of 128
// becomes about 0.22; alpha is dropped.
Vector3 ToLinear(const Color32& c) {
    static const std::array<float, 256> light = [] {
        std::array<float, 256> made{};
        for (size_t i = 0; i < made.size(); i++) made[i] = engine::Pow(static_cast<float>(i) / 255.0f, 2.2f);
        return made;
    }();
    return {light[c.r], light[c.g], light[c.b]};
}

// Negative light is cut to zero before the tone curve. Adding 0.5 rounds to the nearest step, and
// alpha skips the curve.
Color32 ToDisplay(const Vector3& light, float alpha) {
    Vector3 shown = engine::ToneCurve::Shown(Max(light, {}));
    auto channel = [](float value) { return static_cast<uint8_t>(engine::Clamp01(value) * 255 + 0.5f); };
    return {channel(shown.x), channel(shown.y), channel(shown.z), channel(alpha)};
}

// A plain figure that shows how large things are.
Model MakePerson() {
    Model person;
    person.materials.push_back({.name = "Main"});
    Finish finish{.color = {120, 125, 135, 255}};
    Facets facets = MakeTurned({{0, 0},
                                {0.14f, 0},
                                {0.13f, 0.45f},
                                {0.17f, 0.9f},
                                {0.15f, 1.1f},
                                {0.22f, 1.42f},
                                {0.08f, 1.5f},
                                {0.06f, 1.55f},
                                {0.1f, 1.62f},
                                {0.1f, 1.72f},
                                {0.05f, 1.8f},
                                {0, 1.8f}},
                               10, false, finish);
    person.meshes.push_back({"Person", facets});
    person.nodes.push_back({.name = "Person", .mesh = 0});
    return person;
}

} // namespace

// Adding the same model again at another place is fine, since its facets keep the same owner.
void Photo::Add(const Model& model, const Matrix4& place) {
    for (size_t i = 0; i < model.nodes.size(); i++) {
        const ModelNode& node = model.nodes[i];
        // Switched-off objects and all levels of detail but the first do not show.
        bool isHidden = model.LevelOf(static_cast<int>(i)) > 0;
        // Starts at the node itself and climbs to the root, so one inactive ancestor hides
        // everything below it.
        for (int up = static_cast<int>(i); up >= 0; up = model.nodes[up].parent)
            isHidden |= !model.nodes[up].active;
        if (node.mesh < 0 || isHidden) continue;
        const Facets& facets = model.meshes[node.mesh].facets;
        scene.Add(facets, place * model.WorldOf(static_cast<int>(i)), [](const Facet&) { return true; });
        for (const Facet& facet : facets) ownerOf[&facet] = &model;
    }
}

Vector3 Photo::Sky(const Vector3& direction) const {
    float height = engine::Clamp01(direction.y * 1.6f);
    Vector3 sky = Lerp(Vector3{0.80f, 0.86f, 0.92f}, Vector3{0.22f, 0.42f, 0.78f}, std::sqrt(height));
    Vector3 ground{0.20f, 0.19f, 0.18f};
    return Lerp(ground, sky, engine::Clamp01(direction.y * 12 + 0.5f));
}

// Clear facets let the sun through undimmed. Each round restarts just past the last hit, or the
// ray would meet the same facet again. After four clear facets the point counts as lit.
bool Photo::IsInSun(const Vector3& point) const {
    Vector3 origin = point;
    for (int i = 0; i < 4; i++) {
        RayHit hit = scene.Cast(origin, sunDirection, 200);
        if (hit.triangle < 0) return true;
        const Facet* facet = scene.Triangle(hit.triangle).facet;
        if (!ownerOf.at(facet)->IsClear(*facet)) return false;
        origin += sunDirection * (hit.distance + 1e-3f);
    }
    return true;
}

// Paint multiplies the facet's own colour by the model's paint, while contrast parts turn nearly
// black if all three paint channels reach 0.64. The material tint then applies to every kind.
Vector3 Photo::SurfaceColor(const RayTriangle& triangle, const RayHit& hit) const {
    const Facet& facet = *triangle.facet;
    const Model& model = *ownerOf.at(&facet);
    Vector3 color = ToLinear(facet.finish.color);
    if (facet.finish.kind == SurfaceKind::Paint) color = Scale(color, ToLinear(model.paint.To32()));
    bool isPale = std::min({model.paint.r, model.paint.g, model.paint.b}) >= 0.64f;
    if (facet.finish.kind == SurfaceKind::Contrast && isPale) color = Vector3{0.01f, 0.01f, 0.01f};
    if (facet.finish.kind == SurfaceKind::BrakeLamp) color *= 0.7f;
    const Color& tint = model.materials[facet.finish.material].color;
    color = Scale(color, ToLinear(tint.WithAlpha(1).To32()));
    if (facet.shades.empty()) return color;
    // The hit's u and v weigh the second and third corner, and the first gets the rest. The
    // blended shade is raised to 2.2 like the colours, so 0.5 leaves about 0.22 of the light.
    float shade = facet.shades[triangle.points[0]] * (1 - hit.u - hit.v) +
                  facet.shades[triangle.points[1]] * hit.u + facet.shades[triangle.points[2]] * hit.v;
    return color * engine::Pow(shade, 2.2f);
}

// The depth counts the clear facets already passed. An alpha of 0 marks a ray that adds nothing to
// the picture.
Photo::Light Photo::Look(const Vector3& origin, const Vector3& direction, bool withGround, int depth) const {
    RayHit hit = scene.Cast(origin, direction, 2000, true);
    float toGround = (ground - origin.y) / direction.y;
    // The ground must be nearer by a small margin, so a surface lying level with it wins instead
    // of flickering.
    if (withGround && direction.y < 0 && toGround < hit.distance * 0.9999f &&
        toGround > 0) { // roads lie on it
        Vector3 point = origin + direction * toGround;
        // Measures the distance to the nearest whole coordinate: x = 2.995 is 0.005 from 3 and so
        // on a line. Lines are 0.024 wide.
        bool isLine = std::abs(point.x - std::floor(point.x + 0.5f)) < 0.012f ||
                      std::abs(point.z - std::floor(point.z + 0.5f)) < 0.012f;
        Vector3 color = Vector3{0.30f, 0.31f, 0.33f} * (isLine ? 0.75f : 1);
        float light = IsInSun(point + Vector3{0, 1e-3f, 0}) ? 1 : 0;
        Vector3 lit = Scale(color, Vector3{0.35f, 0.40f, 0.5f} + sunColor * (light * sunDirection.y * 0.6f));
        // Ground fades into the sky near the horizon and is gone at a distance of 300, which hides
        // where it ends.
        float haze = engine::Clamp01(Distance(point, origin) / 300);
        return {Lerp(lit, Sky({0, 0.05f, 1}), haze)};
    }
    // Without ground, a direct miss stays transparent, but a miss behind a clear facet still shows
    // sky.
    if (hit.triangle < 0) return withGround || depth > 0 ? Light{Sky(direction)} : Light{{}, 0};

    const RayTriangle& triangle = scene.Triangle(hit.triangle);
    Vector3 point = origin + direction * hit.distance;
    const Facet& facet = *triangle.facet;
    SurfaceKind kind = facet.finish.kind;
    // Only the first surface is filtered. One that is left out still covers what lies behind it.
    if (onlyPaint && depth == 0 && kind != SurfaceKind::Paint &&
        !(withContrast && kind == SurfaceKind::Contrast))
        return {{}, 0};
    Vector3 normal = triangle.NormalAt(hit);
    bool isClear = ownerOf.at(&facet)->IsClear(facet);

    Vector3 color = SurfaceColor(triangle, hit);
    float sun = std::max(Dot(normal, sunDirection), 0.0f);
    // The start is lifted off the surface so that the triangle does not shade itself. Surfaces
    // turned away from the sun need no cast.
    if (sun > 0 && !IsInSun(point + triangle.normal * 2e-3f)) sun = 0;
    Vector3 ambient =
        Lerp(Vector3{0.26f, 0.24f, 0.22f}, Vector3{0.50f, 0.56f, 0.66f}, normal.y * 0.5f + 0.5f);
    Light light{Scale(color, ambient + sunColor * (sun * 0.6f))};

    bool mirrors = isClear || kind == SurfaceKind::Paint || kind == SurfaceKind::Contrast ||
                   kind == SurfaceKind::Shiny || kind == SurfaceKind::Window;
    // Ends the recursion: a fourth clear facet in a row is shaded like a solid one.
    if (!mirrors || depth > 2) return light;
    float facing = std::abs(Dot(normal, direction));
    // Zero when seen head-on, one when seen edge-on. At facing 0.5 it is 0.0625, which gives clear
    // facets a mirror share of about 0.16.
    float grazing = engine::Pow(1 - facing, 4);
    float mirror = kind == SurfaceKind::Shiny ? 0.35f + 0.5f * grazing : 0.05f + 0.5f * grazing;
    if (isClear || kind == SurfaceKind::Window) mirror = 0.12f + 0.7f * grazing;
    // Reflections show only the sky, never other facets, so they cost no further cast.
    Vector3 reflected = Sky(Reflect(direction, normal));
    if (isClear) {
        Light behind = Look(point + direction * 1e-3f, direction, withGround, depth + 1);
        return {Lerp(behind.color * 0.75f, reflected, mirror), std::max(behind.alpha, 0.5f)};
    }
    light.color = Lerp(light.color, reflected, mirror);
    return light;
}

std::vector<Vector3> Photo::Corners() const {
    std::vector<Vector3> corners;
    for (int i = 0; i < scene.Count(); i++) {
        const Vector3* c = scene.Triangle(i).corners;
        corners.insert(corners.end(), c, c + 3);
    }
    return corners;
}

Picture Photo::Take(const Viewpoint& view, int width, int height, bool withGround) const {
    Picture picture(width, height);
    Quaternion look = Quaternion::LookRotation(view.target - view.position);
    // The size of a pixel on a plane one unit ahead: 90 degrees over 500 rows gives 0.004.
    float scale = engine::Tan(engine::ToRadians(view.verticalDegrees) / 2) * 2 / static_cast<float>(height);
    auto drawRow = [&](int y) {
        for (int x = 0; x < width; x++) {
            Vector3 color;
            float alpha = 0;
            constexpr int samples = 3;
            for (int i = 0; i < samples * samples; i++) {
                float px = static_cast<float>(x) + (static_cast<float>(i % samples) + 0.5f) / samples;
                float py = static_cast<float>(y) + (static_cast<float>(i / samples) + 0.5f) / samples;
                Vector3 ray{(px - static_cast<float>(width) / 2) * scale,
                            (static_cast<float>(height) / 2 - py) * scale, 1};
                Light light = Look(view.position, (look * ray).Normalized(), withGround, 0);
                // Very bright spots are cut before mixing, or their edges would stay jagged.
                color += Min(light.color, Vector3::One() * 2) * light.alpha;
                alpha += light.alpha;
            }
            // Colours were weighted by alpha, so this takes the mean of the rays that hit. With
            // three of nine hitting, the colour is theirs alone and alpha is a third, and edges do
            // not darken.
            if (alpha > 0) color /= alpha;
            picture.At(x, y) = ToDisplay(color, alpha / (samples * samples));
        }
    };
    std::vector<std::jthread> workers;
    std::atomic<int> next = 0;
    // The hardware count may be reported as 0, hence the lower bound.
    for (unsigned i = 0; i < std::clamp(std::thread::hardware_concurrency(), 1u, 4u); i++) {
        workers.emplace_back([&] {
            // The atomic counter gives each row to exactly one thread, so no two write the same
            // pixel.
            for (int y = next++; y < height; y = next++) drawRow(y);
        });
    }
    // Joins the threads. This must come before the return, as they still write to the picture and
    // use the counter, which would be destroyed before them.
    workers.clear();
    return picture;
}

// All points lie between four planes through the eye. Each pair of them says where it may stand at most.
Viewpoint ViewAll(const Photo& photo, float compass, float height, float aspect) {
    Viewpoint view;
    const Vector3 centre = photo.Bounds().centre;
    const Vector3 back = Quaternion::Euler(-height, compass, 0) * Vector3::Forward();
    const Quaternion look = Quaternion::LookRotation(-back);
    const float up = engine::Tan(engine::ToRadians(view.verticalDegrees) / 2), aside = up * aspect;
    Vector2 least = Vector2::One() * 1e9f, most = least * -1;
    for (const Vector3& corner : photo.Corners()) {
        const Vector3 local = look.Inverse() * (corner - centre);
        // Half the view's extent grows by this much with depth. For an eye at distance d, x must
        // lie between corner.x - aside * (z + d) and corner.x + aside * (z + d), and likewise for
        // y.
        const Vector2 reach{aside * local.z, up * local.z};
        least = Min(least, local.XY() + reach);
        most = Max(most, local.XY() - reach);
    }
    const Vector2 room = least - most;
    // The room is negative while the planes cross too early, and backing off widens it by twice
    // the slope. With aside 0.5 and corners at x = -1 and 1, room is -2 and the distance 2, plus
    // 3% margin.
    const float distance = -std::min(room.x / aside, room.y / up) / 2 * 1.03f;
    const Vector2 middle = (least + most) / 2;
    view.position = centre + look * Vector3{middle.x, middle.y, -distance};
    view.target = view.position - back;
    return view;
}

Picture MakeContactSheet(const Model& model) {
    Model person = MakePerson();
    Photo alone;
    // The model is built alone first, because the figure's place depends on bounds that must not
    // include the figure.
    alone.Add(model);
    alone.Build();
    engine::Box bounds = alone.Bounds();
    Photo photo;
    photo.Add(model);
    photo.Add(person, Matrix4::Translate(
                          {bounds.Min().x - 0.45f, std::max(bounds.Min().y, 0.0f), bounds.Max().z * 0.6f}));
    photo.Build();
    // Streets lie on the ground of the town; here it is a little lower.
    if (!model.onGround) photo.SetGround(bounds.Min().y - 0.01f);

    constexpr int width = 760;
    constexpr int height = 500;
    Picture sheet(width * 2, height * 2);
    // Compass direction and height of each view, in degrees.
    constexpr Vector2 sides[] = {{35, 14}, {90, 6}, {215, 16}, {0, 8}};
    for (int i = 0; i < 4; i++) {
        Viewpoint view = ViewAll(photo, sides[i].x, sides[i].y, float(width) / height);
        Picture tile = photo.Take(view, width, height, true);
        for (int y = 0; y < height; y++) {
            // Tiles fill row by row: i = 2 starts at column 0, row 500.
            for (int x = 0; x < width; x++) sheet.At(i % 2 * width + x, i / 2 * height + y) = tile.At(x, y);
        }
    }
    return sheet;
}

} // namespace content
