/*
 * Keeps the enabled flares in a list and lets a linked light follow their brightness late in each
 * frame: brightness 0.5 with lightPerBrightness 4 gives intensity 2.
 */
#include "engine/render/LensFlare.h"

#include "engine/render/EnabledList.h"

namespace engine {

DESCRIBE(LensFlare) {
    c.Name("LensFlare").Base<Component>();
    c.FIELD(brightness).FIELD(color).FIELD(size).FIELD(spread).FIELD(picture).FIELD(light);
    c.FIELD(lightPerBrightness);
}

void LensFlare::OnEnabled() {
    EnabledList<LensFlare>::Add(this);
}

void LensFlare::OnLateFrame() {
    if (light) light->intensity = brightness * lightPerBrightness;
}

void LensFlare::OnDisabled() {
    EnabledList<LensFlare>::Remove(this);
    // The light is a component of its own and would otherwise keep its last intensity.
    if (light) light->intensity = 0;
}

} // namespace engine
