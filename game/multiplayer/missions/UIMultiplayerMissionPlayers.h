#pragma once

#include "engine/scene/Component.h"
#include "game/player/profile/RoomPlayer.h"

namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

// Names those who wait for a joint mission to start.
class UIMultiplayerMissionPlayers final : public engine::Component {
    DESCRIBED(UIMultiplayerMissionPlayers)

public:
    std::vector<engine::Handle<Nembrio::UI::Label>> playersPanels; // by slot

    void SetPlayers(const std::vector<RoomPlayer>& players); // by slot; none for a free one
};

} // namespace Lotmark
