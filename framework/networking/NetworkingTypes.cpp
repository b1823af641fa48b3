/*
 * Makes the networking enumerations and three interfaces known to reflection, so that other
 * descriptions can refer to them.
 */
#include "framework/networking/NetworkingTypes.h"

#include "engine/reflect/Describe.h"
#include "framework/networking/IConnection.h"
#include "framework/networking/INetworkingView.h"
#include "framework/networking/IPlayer.h"

namespace Nembrio::Networking {

// The enumerators are listed by hand, so a new or renamed one has to be entered here too.
DESCRIBE(ConnectionMode) {
    c.VALUE(Veltran).VALUE(Matchmaking).VALUE(CustomMatchmaking);
}
DESCRIBE(ConnectionStatus) {
    c.VALUE(NotConnected).VALUE(InLobby).VALUE(InRoom).VALUE(InGame);
}
DESCRIBE(NetworkTargets) {
    c.VALUE(Others).VALUE(All);
}
DESCRIBE(StartGameMode) {
    c.VALUE(Normal).VALUE(ConnectingAfterStart).VALUE(Reconnecting);
}
DESCRIBE(SyncMode) {
    c.VALUE(None).VALUE(PositionRotation).VALUE(RigidbodyPrediction).VALUE(SimulatedPhysicsPredition);
}

// Nothing but the type is made known; NetworkingView names INetworkingView as a base.
DESCRIBE(IConnection) {}
DESCRIBE(INetworkingView) {}
DESCRIBE(IPlayer) {}

} // namespace Nembrio::Networking
