/*
 * Turns engine speed into two hum frequencies in each physics step, and makes each as loud as the
 * nearest of the tones lets it be. The sources come from the sound controller in OnStarted, and a
 * step does nothing while either is missing.
 */
#include "game/vehicles/effects/EngineResonance.h"

#include "framework/ui/audio/ICoreAudioSource.h"
#include "game/vehicles/effects/ProfiledSoundController.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"
#include "game/vehicles/setup/VehicleAudioProfile.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(EngineResonance) {
    c.Base<Component>().FIELD(toneKey).FIELD(tones).FIELD(width).FIELD(volume);
}

void EngineResonance::OnStarted() {
    sounds = Get<SoundController>();
    drivetrain = Get<Drivetrain>();
    auto profiled = Get<ProfiledSoundController>();
    if (profiled && profiled->AudioProfile()) firesPerTurn = profiled->AudioProfile()->firesPerTurn;
    for (auto& order : orders) order = sounds->CreateAudioSource(toneKey, true, false);
}

void EngineResonance::OnPhysicsStep() {
    constexpr float toneOfFile = 100; // Hz
    constexpr float coasting = 0.3f;  // share of the volume
    if (!drivetrain || !orders[0] || !orders[1] || sounds->IsFinished()) return;
    // 3000 rpm with 2 fires a turn is 100 Hz, so the two sources play at pitch 1 and 2.
    const float firing = drivetrain->rpm / 60 * firesPerTurn;
    const float strength = volume * Lerp(coasting, 1, Clamp01(drivetrain->throttle)) * sounds->Presence();
    for (std::size_t i = 0; i < orders.size(); ++i) {
        const float frequency = firing * float(i + 1);
        orders[i]->SetPitch(frequency / toneOfFile);
        orders[i]->SetVolume(strength * AnswerTo(frequency));
        orders[i]->Play();
    }
}

float EngineResonance::AnswerTo(float frequency) const {
    float answer = 0;
    for (float tone : tones) {
        // Distance in octaves, measured in widths: one width away the answer is Exp(-1), about
        // 0.37. The floor of 1 Hz keeps the logarithm finite when the engine stands still.
        const float away = Ln(std::max(frequency, 1.0f) / tone) / Ln(2) / width;
        answer = std::max(answer, Exp(-away * away));
    }
    return answer;
}

} // namespace Kordyn
