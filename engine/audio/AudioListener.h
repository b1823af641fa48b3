#pragma once

#include "engine/scene/Component.h"

namespace engine {

// The ears. Of several, the one enabled last counts; with none, sounds are heard from where the last one was.
class AudioListener final : public Component {
    DESCRIBED(AudioListener)

public:
    static Handle<AudioListener> Current();

    // Holds all sources where they are, except those that ignore it. They still count as playing.
    static bool IsPaused();
    static void SetPaused(bool paused);

    void OnEnabled() override;
    void OnDisabled() override;
};

} // namespace engine
