#pragma once

#include "engine/base/Ref.h"

namespace Nembrio::Networking {
class IPlayer;
}

namespace Lotmark {

// Whose profile is meant. None is the local player, who has one outside of any room too.
using RoomPlayer = engine::Ref<Nembrio::Networking::IPlayer>;

bool IsLocal(const RoomPlayer& player);

} // namespace Lotmark
