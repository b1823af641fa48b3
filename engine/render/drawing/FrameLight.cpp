#include "engine/render/drawing/FrameLight.h"

#include "engine/render/EnabledList.h"
#include "engine/render/Quality.h"
#include "engine/render/SceneLook.h"

namespace engine {
namespace {

const PropertyId skyTintId = PropertyId::Of("_Tint");
const PropertyId cloudsId = PropertyId::Of("_Clouds");

// What the sky adds to the shade while the sun stands low: blue, against the sun's orange.
const Vector3 duskShade{1.3f, 2.1f, 4};

struct Candidate {
    const Light* light;
    float intensity;
    float weight; // how bright it is from where the camera stands
};

void FillLamps(FrameBlock& block, const Camera& camera) {
    static std::vector<Candidate> lamps;
    lamps.clear();
    float night = SmoothStep(0, 1, (0.7f - block.ambient.w) / 0.4f);
    Vector3 eye = camera.Transform().Position();
    Vector3 ahead = camera.Transform().Forward();
    for (const Light* light : EnabledList<Light>::All()) {
        float intensity = light->intensity * (light->onlyAtNight ? night : 1);
        bool shines = light->kind != LightKind::Directional && intensity > 0 && light->range > 0;
        if (!shines || !(light->mask & camera.mask).bits) continue;
        Vector3 way = light->Transform().Position() - eye;
        if (Dot(way, ahead) < -light->range) continue;
        float distance = std::max(way.Length() - light->range * 0.5f, 1.0f);
        lamps.push_back({light, intensity, intensity * light->range / distance});
    }
    std::size_t count = std::min({lamps.size(), std::size_t(Quality::Current().lamps), block.lamps.size()});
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

} // namespace

Vector3 ToLinear(const Color& color) {
    auto part = [](float c) { return c * (c * (c * 0.305306011f + 0.682171111f) + 0.012522878f); };
    return {part(color.r), part(color.g), part(color.b)};
}

void FillLight(FrameBlock& block, const Camera& camera) {
    const SceneLook& look = SceneLook::Active();
    Vector3 tint =
        look.sky && look.sky->Has(skyTintId) ? ToLinear(look.sky->GetColor(skyTintId)) : Vector3::One();
    block.sky = With(tint, look.sky ? look.sky->GetFloat(cloudsId) : 0);
    block.ambient = With(ToLinear(look.ambientColor) * look.ambientIntensity, look.Daylight());

    block.sunWay = {0, 1, 0, 0};
    block.sunColor = {};
    if (Handle<Light> sun = Light::Sun(camera.mask)) {
        Vector3 way = sun->Transform().Forward() * -1;
        float dusk = look.Daylight() * (1 - SmoothStep(0, 1, (way.y - 0.05f) / 0.5f));
        Vector3 shade = Lerp(Vector3::One(), duskShade, dusk);
        block.ambient = {block.ambient.x * shade.x, block.ambient.y * shade.y, block.ambient.z * shade.z,
                         block.ambient.w};
        block.sunWay = With(way, sun->shadowStrength);
        // Below the horizon it lights nothing, whatever its intensity.
        float share = SmoothStep(0, 1, (way.y + 0.05f) / 0.15f);
        block.sunColor =
            With(ToLinear(sun->color) * (sun->intensity * share), sun->shadows == ShadowKind::Soft ? 1 : 0);
    }

    block.fogColor = {look.fogColor.r, look.fogColor.g, look.fogColor.b,
                      look.hasFog ? float(look.fogMode) : 0};
    block.fogRange = {look.fogStart, look.fogEnd, look.fogDensity, camera.isOrthographic ? 1e9f : camera.far};
    FillLamps(block, camera);
}

} // namespace engine
