#pragma once

#include "framework/networking/NetworkingTypes.h"
#include "game/ui/visibility/UIShowElementWithConditionFullfiled.h"

namespace Lotmark::Multiplayer {

// Holds on a server, and during the first lessons. Most games are offline: it is for what needs other
// players.
class ShowElementIfInternetAvailable final : public ShowElementWithConditionFullfiled {
    DESCRIBED(ShowElementIfInternetAvailable)

public:
    bool IsConditionFulfilled() override;
    void OnCreated() override;
};

// Holds in a joint mission. Before the first level its element is hidden.
class ShowElementIfMultiplayerMission final : public UIShowElementWithConditionFullfiled {
    DESCRIBED(ShowElementIfMultiplayerMission)

public:
    bool showInMainLevel = false; // holds in the open world too

    bool IsConditionFulfilled() override;
    void UpdateState() { SetState(); }
    void OnCreated() override;
};

// Holds in the level groups of free driving.
class ShowElementInFreeRoam final : public ShowElementWithConditionFullfiled {
    DESCRIBED(ShowElementInFreeRoam)

public:
    bool IsConditionFulfilled() override;
};

// Holds while the connection has this status.
class ShowElementInMultiplayer final : public ShowElementWithConditionFullfiled {
    DESCRIBED(ShowElementInMultiplayer)

public:
    Nembrio::Networking::ConnectionStatus status = {};

    bool IsConditionFulfilled() override;
};

} // namespace Lotmark::Multiplayer
