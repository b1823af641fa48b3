#pragma once

#include "engine/audio/AudioGroup.h"
#include "engine/scene/Component.h"

namespace Lotmark {

// Lets the sounds of the player's car fade out while the pause menu stays open, also of one that comes
// meanwhile.
class EngineInPause final : public engine::Component {
    DESCRIBED(EngineInPause)

public:
    float patience = 4; // seconds until it begins
    float fadeOut = 2;  // seconds
    float fadeIn = 0.3f;

    void Begin();
    void End();

private:
    void Follow();
    void TakeSounds();

    engine::Ref<engine::AudioGroup> sounds = engine::Make<engine::AudioGroup>();
    bool isInPause = false;
    float waited = 0; // seconds
    engine::Subscription following;
};

} // namespace Lotmark
