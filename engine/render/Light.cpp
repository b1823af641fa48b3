/*
 * Keeps the enabled lights in a list and picks from it the directional light that suits a set of
 * layers best.
 */
#include "engine/render/Light.h"

#include "engine/render/EnabledList.h"
#include "engine/scene/Scene.h"

#include <bit>

namespace engine {

DESCRIBE(LightKind) {
    c.VALUE(Spot).VALUE(Directional).VALUE(Point);
}
DESCRIBE(ShadowKind) {
    c.VALUE(None).VALUE(Hard).VALUE(Soft);
}
DESCRIBE(Light) {
    c.Name("Light").Base<Component>();
    c.FIELD(kind).FIELD(color).FIELD(intensity).FIELD(bounceIntensity).FIELD(range).FIELD(spotAngle);
    c.FIELD(onlyAtNight).FIELD(mask).FIELD(shadows).FIELD(shadowStrength).FIELD(shadowBias);
    c.FIELD(shadowNormalBias);
}

void Light::OnEnabled() {
    EnabledList<Light>::Add(this);
}
void Light::OnDisabled() {
    EnabledList<Light>::Remove(this);
}

std::vector<Handle<Light>> Light::All() {
    return scenes.FindAll<Light>(true);
}

Handle<Light> Light::Sun(LayerMask layers) {
    auto fit = [layers](const Light& light) {
        // Pairs compare by their first number, then by the second. For layers 0111, masks 1111 and
        // 0111 give (3, -4) and (3, -3), so the narrower light wins.
        return std::pair(std::popcount((light.mask & layers).bits), -std::popcount(light.mask.bits));
    };
    Light* best = nullptr;
    for (Light* light : EnabledList<Light>::All()) {
        bool counts = light->kind == LightKind::Directional && (light->mask & layers).bits;
        // Only a strictly better light replaces the best, so of full equals the one enabled first
        // stays.
        if (counts && (!best || fit(*light) > fit(*best))) best = light;
    }
    return best;
}

} // namespace engine
