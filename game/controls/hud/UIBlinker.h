#pragma once

#include "engine/ui/Image.h"
#include "framework/core/properties/SmartProperty.h"
#include "framework/ui/audio/ICoreAudioSource.h"

namespace Lotmark {

// The lamp of a turn signal on the dashboard: while a temporary property is on, its image blinks in step with
// another one that counts seconds, and the car's signal ticks.
class UIBlinker : public engine::Component {
    DESCRIBED(UIBlinker)

public:
    void OnCreated() override;
    void OnDestroyed() override { StopSound(); }

    float blinkSpeedMultiplier = 10; // radians per second
    std::string blinkerPropertyKey;
    std::string timePropertyKey;
    engine::Color colorOff;
    engine::Color colorOn;

private:
    void Blinker_ValueChanged(bool isOn);
    void OnUpdate();
    void GetBlinkersSound();
    void StopSound();

    engine::Ref<Nembrio::SmartProperty<float>> elapsedTime;
    engine::Handle<engine::Image> blinkerImage;
    std::string blinkersSound;
    engine::Ref<Nembrio::Audio::ICoreAudioSource> blinkersAudio;
};

} // namespace Lotmark
