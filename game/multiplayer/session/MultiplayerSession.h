#pragma once

#include "engine/render/Sprite.h"
#include "game/multiplayer/session/MultiplayerModule.h"
#include "game/multiplayer/world/SharedTown.h"

namespace Lotmark::Multiplayer {

// What the sources of the module share, and nobody else sees.
struct MultiplayerModule::Session {
    engine::Ref<MultiplayerConfigNode> multiplayerData = engine::Make<MultiplayerConfigNode>();
    std::vector<engine::Subscription> subscriptions;

    ConnectionObserver connectionObserver;
    SharedTown town;
    int reconnectTryCount = 0; // since the last room was entered
    bool mustFallBack = false; // failures force the next room to be offline
    bool isDisconnectingToReconnect = false;
    bool lastOfflineModeState = false;
    double manuallyDisconnectedTime = std::numeric_limits<double>::lowest(); // real time
    engine::RunningRoutine lookingUp, reconnecting, hidingWindow, tellingFallback;
    int netTime = -1; // whole seconds of the shared clock

    bool hasNetworkedCar = false; // the gameplay state's vehicle ends with the room
    Object networkedCar;
    std::map<int, engine::Ref<engine::Sprite>> FbAvatars; // by actor id
};

} // namespace Lotmark::Multiplayer
