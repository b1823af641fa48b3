#pragma once

#include "engine/scene/Component.h"
#include "game/player/profile/RoomPlayer.h"

namespace Lotmark {

class UISimplePlayerPanel;

// Shows those who wait for a joint mission to start.
class UIMultiplayerMissionPlayers final : public engine::Component {
    DESCRIBED(UIMultiplayerMissionPlayers)

public:
    std::vector<engine::Handle<UISimplePlayerPanel>> playersPanels; // by slot
    int specialIndex = 0;                                           // of the local player's
    engine::Handle<engine::SceneObject> specialMark;                // on that one, once he has a slot

    void SetPlayers(const std::vector<RoomPlayer>& players); // by slot; none for a free one
};

} // namespace Lotmark
