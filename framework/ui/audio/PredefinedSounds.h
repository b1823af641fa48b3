#pragma once

#include "framework/ui/audio/IPredefinedSounds.h"

namespace Nembrio::Audio {

// The key that the configuration gives to a role.
struct PredefinedSound final : IPredefinedSound {
    std::string key;

    void Play() const override;
    void Play(engine::Delegate<void()> playbackEnded) const override;
};

// All roles.
struct PredefinedSounds final : IPredefinedSounds {
    PredefinedSound buttonClick;

    const IPredefinedSound& ButtonClick() const override { return buttonClick; }
};

} // namespace Nembrio::Audio
