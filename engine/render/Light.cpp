#include "engine/render/Light.h"

#include "engine/render/EnabledList.h"
#include "engine/scene/Scene.h"

namespace engine {

DESCRIBE(LightKind) {
    c.VALUE(Spot).VALUE(Directional).VALUE(Point);
}
DESCRIBE(ShadowKind) {
    c.VALUE(None).VALUE(Hard).VALUE(Soft);
}
DESCRIBE(Light) {
    c.Name("Light").Base<Component>();
    c.FIELD(kind)
        .FIELD(color)
        .FIELD(intensity)
        .FIELD(bounceIntensity)
        .FIELD(range)
        .FIELD(spotAngle)
        .FIELD(onlyAtNight);
    c.FIELD(mask).FIELD(shadows).FIELD(shadowStrength).FIELD(shadowBias).FIELD(shadowNormalBias);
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

Handle<Light> Light::Sun() {
    for (Light* light : EnabledList<Light>::All()) {
        if (light->kind == LightKind::Directional) return light;
    }
    return nullptr;
}

} // namespace engine
