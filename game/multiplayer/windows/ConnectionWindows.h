#pragma once

#include "engine/scene/Routine.h"

#include <string>

namespace Lotmark::Multiplayer {

// What the player sees of a connection in trouble. A window is loaded when it is first shown, so a game
// without a server has none.
class ConnectionWindows {
public:
    // Keys, and names of templates in content/Multiplayer.
    static constexpr std::string_view Reconnect = "MultiplayerReconnectWindow";
    static constexpr std::string_view Disconnected = "DisconnectedWindow";
    static constexpr std::string_view NoInternet = "NoInternetWindow";

    static void Show(std::string_view key);
    static void Hide(std::string_view key);
    static bool IsUp(std::string_view key); // or on its way there

    // As soon as nothing covers it, and no joint mission runs.
    static engine::Routine TellOnTheRoad(std::string textKey);
};

} // namespace Lotmark::Multiplayer
