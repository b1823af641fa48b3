/*
 * Registers a scene's look while it is enabled and hands out the one whose scene is active.
 */
#include "engine/render/SceneLook.h"

#include "engine/render/EnabledList.h"
#include "engine/scene/Scene.h"

namespace engine {

DESCRIBE(FogMode) {
    c.VALUE(Linear).VALUE(Exponential).VALUE(ExponentialSquared);
}
DESCRIBE(BakedLight) {
    c.Name("BakedLight").FIELD(color).FIELD(direction);
}
DESCRIBE(SceneLook) {
    c.Name("SceneLook").Base<Component>();
    c.FIELD(ambientColor).FIELD(ambientIntensity).FIELD(sky);
    c.FIELD(hasFog).FIELD(fogMode).FIELD(fogColor).FIELD(fogStart).FIELD(fogEnd).FIELD(fogDensity);
    c.FIELD(bakedLights);
}

float SceneLook::Daylight() const {
    // Without a sky, or with one that lacks this property, it counts as full day.
    static const PropertyId blendId = PropertyId::Of("_Blend");
    return sky && sky->Has(blendId) ? Clamp01(sky->GetFloat(blendId)) : 1;
}

void SceneLook::OnEnabled() {
    EnabledList<SceneLook>::Add(this);
}
void SceneLook::OnDisabled() {
    EnabledList<SceneLook>::Remove(this);
}

SceneLook& SceneLook::Active() {
    static SceneLook plain;
    Handle<engine::Scene> active = scenes.Active();
    // The first match in the list wins. The plain look is one shared object, so a value set on it
    // stays for later callers.
    for (SceneLook* look : EnabledList<SceneLook>::All()) {
        if (active == Handle<engine::Scene>(&look->Scene())) return *look;
    }
    return plain;
}

} // namespace engine
