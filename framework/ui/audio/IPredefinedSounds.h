#pragma once

#include "engine/base/Delegate.h"

namespace Nembrio::Audio {

// A sound that is known by its role; the configuration gives it a key.
class IPredefinedSound {
public:
    virtual ~IPredefinedSound() = default;

    virtual void Play() const = 0;
    virtual void Play(engine::Delegate<void()> playbackEnded) const = 0;
};

// The sounds of the framework's own controls.
class IPredefinedSounds {
public:
    virtual ~IPredefinedSounds() = default;

    virtual const IPredefinedSound& ButtonClick() const = 0;
};

} // namespace Nembrio::Audio
