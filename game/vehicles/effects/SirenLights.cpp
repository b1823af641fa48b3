/*
 * Shows and hides the object that holds the siren lights. Its active state is the only record, so
 * IsPlaying also notices when other code switches it.
 */
#include "game/vehicles/effects/SirenLights.h"

#include "framework/core/logging/Log.h"

namespace Lotmark {

DESCRIBE(SirenLights) {
    c.Base<engine::Component>().FIELD(sirenLights);
}

void SirenLights::OnCreated() {
    if (!sirenLights) Nembrio::Log::Error("Siren Lights not assigned!");
}

void SirenLights::Play() {
    if (sirenLights) sirenLights->SetActive(true);
}

void SirenLights::Stop() {
    if (sirenLights) sirenLights->SetActive(false);
}

bool SirenLights::IsPlaying() const {
    return sirenLights && sirenLights->IsActive();
}

} // namespace Lotmark
