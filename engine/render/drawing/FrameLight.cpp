/*
 * Works out the lighting part of the frame block for one camera. FillLight first writes the
 * scene's own ambient light, fog and sun, then replaces most of it by the light of the hour if the
 * scene is outdoors, and picks the lamps last. The order matters: the later steps read what the
 * first one left in the block, such as the daylight in above.w, the sun's place and the mode of
 * the fog.
 */
#include "engine/render/drawing/FrameLight.h"

#include "engine/render/DayTable.h"
#include "engine/render/EnabledList.h"
#include "engine/render/Quality.h"
#include "engine/render/SceneLook.h"
#include "engine/render/ToneCurve.h"

namespace engine {
namespace {

const PropertyId cloudsId = PropertyId::Of("_Clouds");

constexpr Vector3 moonWay{0.36f, 0.80f, -0.48f};
constexpr float shadowStrength = 0.95f; // of the sun in the sky

// What ambient light becomes in a scene without a sky.
constexpr Vector3 indoorsAbove{0.86f, 0.95f, 1.18f}, indoorsBelow{0.86f, 0.84f, 0.84f};

struct Candidate {
    const Light* light;
    float intensity;
    float weight; // how bright it is from where the camera stands
};

void FillLamps(FrameBlock& block, const Camera& camera) {
    static std::vector<Candidate> lamps;
    lamps.clear();
    // Daylight of 0.7 or more gives 0 and 0.3 or less gives 1; at 0.5 the lamps for the night have
    // half their intensity.
    float night = SmoothStep(0, 1, (0.7f - block.above.w) / 0.4f);
    Vector3 eye = camera.Transform().Position();
    Vector3 ahead = camera.Transform().Forward();
    for (const Light* light : EnabledList<Light>::All()) {
        float intensity = light->intensity * (light->onlyAtNight ? night : 1);
        bool shines = light->kind != LightKind::Directional && intensity > 0 && light->range > 0;
        if (!shines || !(light->mask & camera.mask).bits) continue;
        Vector3 way = light->Transform().Position() - eye;
        // Drops a lamp only if its whole range lies behind the camera: with a range of 10 metres,
        // one 12 metres behind goes and one 8 metres behind stays, as it may still light what is
        // ahead.
        if (Dot(way, ahead) < -light->range) continue;
        // A lamp of range 10 that is 25 metres away counts as 20 away and weighs half its
        // intensity. The lower limit of 1 keeps the division sound when the camera stands inside
        // the range.
        float distance = std::max(way.Length() - light->range * 0.5f, 1.0f);
        lamps.push_back({light, intensity, intensity * light->range / distance});
    }
    std::size_t count = std::min({lamps.size(), std::size_t(Quality::Current().lamps), block.lamps.size()});
    // Only the first count lamps need their order. Entries of the block past that number keep
    // their old contents, so counts.x is what tells how many are valid.
    std::partial_sort(lamps.begin(), lamps.begin() + std::ptrdiff_t(count), lamps.end(),
                      [](const Candidate& a, const Candidate& b) { return a.weight > b.weight; });
    for (std::size_t i = 0; i < count; i++) {
        const Light& light = *lamps[i].light;
        bool isSpot = light.kind == LightKind::Spot;
        block.lamps[i].place = With(light.Transform().Position(), light.range);
        block.lamps[i].color = With(ToLinear(light.color) * lamps[i].intensity, 0);
        block.lamps[i].way =
            With(light.Transform().Forward(), isSpot ? Cos(ToRadians(light.spotAngle * 0.5f)) : -2);
    }
    block.counts.x = float(count);
}

// The light that a scene gives itself.
void FillOwnLight(FrameBlock& block, const SceneLook& look, const Light* sun) {
    Vector3 ambient = ToLinear(look.ambientColor) * look.ambientIntensity;
    block.above = With(Scale(ambient, indoorsAbove), look.Daylight());
    block.below = With(Scale(ambient, indoorsBelow), 0);
    block.skyTop = block.skyMiddle = block.skyEdge = block.skySunSide = block.above;
    block.hazeEdge = {look.fogColor.r, look.fogColor.g, look.fogColor.b,
                      look.hasFog ? float(look.fogMode) : 0};
    block.hazeSunSide = block.hazeEdge;
    // Without a sun the direction still has a valid length, while the colour stays black.
    block.sunWay = {0, 1, 0, 0};
    block.sunColor = {};
    if (sun) {
        block.sunWay = With(sun->Transform().Forward() * -1, sun->shadowStrength);
        block.sunColor =
            With(ToLinear(sun->color) * sun->intensity, sun->shadows == ShadowKind::Soft ? 1 : 0);
    }
    block.sunPlace = block.sunWay;
}

// Light never comes in flatter than this, or the ground would stay dark while the sun is low.
Vector3 Lifted(const Vector3& way) {
    // At the horizon the height becomes 0.3, at 0.5 it becomes 0.5375, and at 1 it stays. The
    // sideways part is then rescaled to unit length in all, which keeps the compass direction; the
    // 1e-3 guards the division when the way points straight up.
    float height = std::max(way.y, 0.0f), rest = 1 - height;
    height += 0.3f * rest * rest * rest;
    Vector2 side =
        way.XZ() * (std::sqrt(std::max(1 - height * height, 0.0f)) / std::max(way.XZ().Length(), 1e-3f));
    return Vector3{side.x, height, side.y}.Normalized();
}

// The light of the hour under the open sky.
void FillDaylight(FrameBlock& block, const SceneLook& look, const Light* sun) {
    Vector3 place = block.sunPlace.XYZ();
    float clouds = look.sky->GetFloat(cloudsId);
    DayLight light = DayTable::Get().At(place.y, clouds);
    bool isMoon = place.y < DayTable::moonrise;
    if (sun) {
        // Only sunWay changes here; sunPlace keeps the true direction. Below moonrise the light
        // comes from one fixed direction and its shadows have strength 0.
        block.sunWay = isMoon ? With(moonWay, 0) : With(Lifted(place), shadowStrength);
        block.sunColor = With(light.sun, block.sunColor.w);
    }
    block.above = With(light.above, block.above.w);
    block.below = With(light.below, 0);
    block.skyTop = With(light.top, clouds);
    block.skyMiddle = With(light.middle, 0);
    block.skyEdge = With(light.edge, 0);
    block.skySunSide = With(light.sunSide, 0);
    // The haze is kept in display values, unlike the sky's colours, hence the tone curve. Its w
    // still carries the mode of the fog from FillOwnLight.
    block.hazeEdge = With(ToneCurve::Shown(light.edge), block.hazeEdge.w);
    block.hazeSunSide = With(ToneCurve::Shown(light.sunSide), 0);
}

} // namespace

Vector3 ToLinear(const Color& color) {
    // A cubic that comes close to the sRGB curve without a power function: 0 stays 0, 0.5 becomes
    // about 0.215 and 1 stays 1.
    auto part = [](float c) { return c * (c * (c * 0.305306011f + 0.682171111f) + 0.012522878f); };
    return {part(color.r), part(color.g), part(color.b)};
}

void FillLight(FrameBlock& block, const Camera& camera) {
    const SceneLook& look = SceneLook::Active();
    Handle<Light> sun = Light::Sun(camera.mask);
    FillOwnLight(block, look, sun.Get());
    // A light for certain layers is no sun: what is shown in it keeps it at all hours.
    bool isOutdoors = look.sky && (!sun || sun->mask == LayerMask::All());
    if (isOutdoors) FillDaylight(block, look, sun.Get());
    block.fogRange = {look.fogStart, look.fogEnd, look.fogDensity, camera.isOrthographic ? 1e9f : camera.far};
    FillLamps(block, camera);
}

} // namespace engine
