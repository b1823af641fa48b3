#pragma once

#include "engine/scene/Component.h"

#include <array>

namespace Nembrio::Audio {
class ICoreAudioSource;
}

namespace Kordyn {

class Drivetrain;
class SoundController;

// Pipes and cabin hum along where the engine meets a tone of their own, so that its voice changes on the way
// up and not only its pitch. The sound controller on its object keeps the sources.
class EngineResonance final : public engine::Component {
    DESCRIBED(EngineResonance)

public:
    std::string toneKey = "resonance";    // of the audio configuration: a hum of 100 Hz
    std::vector<float> tones = {95, 190}; // Hz, that pipes and cabin have
    float width = 0.25f;                  // octaves to either side
    float volume = 0.3f;

    void OnStarted() override;
    void OnPhysicsStep() override;

private:
    float AnswerTo(float frequency) const; // 0..1

    engine::Handle<SoundController> sounds;
    engine::Handle<Drivetrain> drivetrain;
    std::array<engine::Ref<Nembrio::Audio::ICoreAudioSource>, 2> orders; // the firing, and twice as fast
    float firesPerTurn = 2;
};

} // namespace Kordyn
