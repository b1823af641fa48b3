#pragma once

#include "engine/scene/Component.h"

namespace Nembrio::Audio {
class ICoreAudioSource;
}

namespace Lotmark {

// Sits on a menu's window. The menu music plays while at least one such window is shown, and goes on later
// where it faded out.
class PlayBackgroundMusic final : public engine::Component {
    DESCRIBED(PlayBackgroundMusic)

public:
    static constexpr float fadeInTime = 1.3f; // seconds
    static constexpr float fadeOutTime = 1.7f;

    // Made on first use; none when the configuration has no such sound.
    static engine::Ref<Nembrio::Audio::ICoreAudioSource> Music();
    // One vote for the music, and one taken back.
    static void EnableMusic();
    static void DisableMusic();

    void Detach(); // from its window, with its votes

    void OnCreated() override;
    void OnDestroyed() override { Detach(); }

private:
    void OnShown();
    void OnHidden();

    int votes = 0;
    engine::Subscription shown;
    engine::Subscription hidden;
};

} // namespace Lotmark
