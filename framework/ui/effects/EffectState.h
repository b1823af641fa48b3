#pragma once

namespace Nembrio::Effects {

// The way in which an effect or a transition runs. A show is forward, a hide reverse.
enum class EffectState { Idle = 0, Forward = 1, Reverse = 2 };

} // namespace Nembrio::Effects
