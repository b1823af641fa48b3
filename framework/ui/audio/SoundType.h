#pragma once

namespace Nembrio::Audio {

// Which of the player's volumes and mutes a sound follows.
enum class SoundType { Sfx, Music, Voice };

} // namespace Nembrio::Audio
