#include "game/vehicles/effects/Jolt.h"

#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "framework/ui/effects/Effect.h"

namespace Lotmark {

using namespace engine;
using Nembrio::Effects::Effect;

void Jolt(float strength) {
    strength = Clamp01(strength);
    if (input.LastDevice() == InputDevice::Gamepad) input.Rumble(int(60 + 300 * strength));

    Handle<Camera> camera = Camera::Main();
    Handle<Effect> shake = camera ? camera->Get<Effect>() : nullptr;
    if (!shake || (shake->IsPlaying() && 1 - shake->Progress() > strength)) return;
    // The shaking fades on its way, so a weak one begins late.
    shake->Restart();
    shake->Seek(1 - strength);
}

} // namespace Lotmark
