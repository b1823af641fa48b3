/*
 * Gives waypoint marks made of models or particles their own ways to fade, take colour and measure
 * themselves. The tinted kinds record each material's colour on creation and later write overrides
 * computed from it, so fading never accumulates. The flag differs just in how it is measured, and
 * the ring reads two particular colours as signals to finish or start again.
 */
#include "game/missions/waypoints/ModelWaypointVisuals.h"

#include "engine/render/Material.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Renderer.h"
#include "game/common/util/Util.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(TintedWaypointVisual) {
    c.Base<WaypointVisual>().FIELD(renderers).FIELD(materialColorPorperty);
}
DESCRIBE(ParticleWaypointVisualColumn) {
    c.Base<TintedWaypointVisual>();
}
DESCRIBE(ParticleWaypointVisualLetter) {
    c.Base<TintedWaypointVisual>();
}
DESCRIBE(FBXWaypointVisual) {
    c.Base<TintedWaypointVisual>();
}
DESCRIBE(FlagWaypointVisual) {
    c.Base<WaypointVisual>();
}
DESCRIBE(ParticleWaypointVisualCircle) {
    c.Base<WaypointVisual>().FIELD(particles);
}

void TintedWaypointVisual::OnCreated() {
    WaypointVisual::OnCreated();
    if (materialColorPorperty.empty()) materialColorPorperty = UsualColorProperty();
    if (renderers.empty()) renderers = Object().GetAllBelow<Renderer>();
    // Done before the colours are read, so that defaultColors[i] belongs to renderers[i]; Tint
    // relies on that.
    std::erase_if(renderers, [](const Handle<Renderer>& each) { return !each || !each->SharedMaterial(); });
    for (const Handle<Renderer>& renderer : renderers)
        defaultColors.push_back(renderer->SharedMaterial()->GetColor(PropertyId::Of(materialColorPorperty)));
    if (!defaultColors.empty()) AdoptColor(defaultColors.front());
}

void TintedWaypointVisual::Tint(const std::optional<engine::Color>& hue) {
    PropertyId property = PropertyId::Of(materialColorPorperty);
    Overrides values;
    for (std::size_t i = 0; i < defaultColors.size(); ++i) {
        // A given hue replaces the colour but not the opacity, which comes from the material and
        // the visibility: 0.8 at visibility 0.5 gives 0.4. The hue's own alpha is ignored.
        values.Set(property, hue.value_or(defaultColors[i]).WithAlpha(defaultColors[i].a * Visibility()));
        renderers[i]->SetOverrides(values);
    }
}

Vector3 ParticleWaypointVisualColumn::MeasureBounds() const {
    return Util::CalculateObjectBoundsSR(Object()).size;
}

Vector3 ParticleWaypointVisualLetter::ScaleFor(const Vector3& size) const {
    // A waypoint of 6 by 5 by 6 is scaled as if it were 2 by 1 by 6.
    return WaypointVisual::ScaleFor({size.x / 3, size.y * 0.2f, size.z});
}

Vector3 FlagWaypointVisual::MeasureBounds() const {
    return Util::CalculateObjectBoundsSR(Object()).size;
}

void ParticleWaypointVisualCircle::ApplyColor() {
    // Colours other than these two leave the ring in its present state.
    if (Color() == engine::Color::Green()) ShowDone(true);
    if (Color() == waitingColor) ShowDone(false);
}

void ParticleWaypointVisualCircle::ShowDone(bool isDone) {
    // Needs both the ring and the effect; with fewer, nothing changes.
    if (particles.size() < 2) return;
    ParticleSystem& ring = *particles[0];
    // When done, the ring stops looping and emitting, but its object stays active.
    ring.loops = ring.emits = !isDone;
    particles[1]->Object().SetActive(isDone);
    if (isDone) return;
    ring.Object().SetActive(true);
    ring.Play();
}

} // namespace Lotmark
