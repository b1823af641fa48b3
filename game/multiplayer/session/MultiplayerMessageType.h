#pragma once

namespace Lotmark {

// The messages that the games of a room send each other.
enum class MultiplayerMessageType { MultiHitMissionFinished = 14111 };

} // namespace Lotmark
