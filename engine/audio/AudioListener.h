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

    // Exchanges the sides of what is heard from a place in the world, for a mirrored picture.
    static bool IsMirrored();
    static void SetMirrored(bool mirrored);

    void OnEnabled() override;
    void OnDisabled() override;
};

} // namespace engine
