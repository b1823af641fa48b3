#pragma once

#include "engine/base/Event.h"
#include "engine/online/RoomClient.h"

#include <optional>

namespace Lotmark::Multiplayer {

// For a player in a room when a patch changes what all there must have alike. It brings him to those who have
// the same, under the name of his room, so that friends find each other again. Who is alone stays where he is
// until somebody else plays.
class PatchedContent {
public:
    PatchedContent();

    void NoteVersion(std::string connected); // the GameVersion with which he connects
    void Follow();                           // each frame in which he plays in a room

private:
    bool HasCompany();

    std::string version;
    bool isPatched = false;
    bool isOutdated = false;
    bool hadCompany = false;         // in his room since then
    std::optional<double> freeSince; // real time
    engine::Subscription patching;

    engine::online::RoomClient lookout;
    double nextCount = 0; // real time
    bool hasSeenOthers = false;
    std::array<engine::Subscription, 2> counting;
};

} // namespace Lotmark::Multiplayer
