/*
 * Sets the glow of all lamps once, then derives the one lit child from the game time in each
 * frame, so no counter is kept.
 */
#include "game/vehicles/effects/AlternatingLamps.h"

#include "engine/render/Renderer.h"
#include "game/vehicles/effects/LampProperties.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(AlternatingLamps) {
    c.Base<Component>().FIELD(turnTime).FIELD(intensity);
}

void AlternatingLamps::OnCreated() {
    Overrides glow;
    glow.Set(lampIntensityId, intensity);
    for (const Handle<Renderer>& lamp : Object().GetAllBelow<Renderer>(true)) lamp->SetOverrides(glow);
}

void AlternatingLamps::OnFrame() {
    const auto& lamps = Object().Children();
    // At 0.6 s and 0.25 s a turn this is 2: the third of three lamps.
    auto turn = std::size_t(GameTime() / turnTime);
    for (std::size_t i = 0; i < lamps.size(); ++i) lamps[i]->SetActive(i == turn % lamps.size());
}

} // namespace Lotmark
