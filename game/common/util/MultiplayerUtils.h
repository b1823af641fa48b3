#pragma once

#include <string>

namespace Lotmark::Multiplayer {

// Small things that the features of a room share.
class MultiplayerUtils {
public:
    static constexpr const char* UsualReconnectText = "Reconnecting";

    // What the reconnect window says until it next hides. It translates English words that are a key.
    static const std::string& ReconnectingDisplayText() { return reconnectText; }
    static void ChangeReconnectText(const std::string& text, bool isLocalized = false);

    static std::string MissionStartTimeProperty(const std::string& missionId); // a key of the room

private:
    inline static std::string reconnectText = UsualReconnectText;
};

} // namespace Lotmark::Multiplayer
