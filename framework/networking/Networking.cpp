#include "framework/networking/Networking.h"

#include "framework/core/logging/Log.h"

namespace Nembrio::Networking {

using namespace engine;

Handle<IConnection> connection() {
    return nullptr;
}
ConnectionStatus connectionState() {
    return ConnectionStatus::NotConnected;
}
double timestamp() {
    return 0;
}
float inputDelay() {
    return 0;
}
int myID() {
    return -1;
}
Ref<IPlayer> myPlayer() {
    return nullptr;
}
Ref<IPlayer> GetPlayer(int) {
    return nullptr;
}
Ref<IPlayer> GetMasterClient() {
    return nullptr;
}
bool isMasterClient() {
    return false;
}
const PlayerList& players() {
    static const PlayerList nobody;
    return nobody;
}
int Sender() {
    return -1;
}
const ViewList& viewsList() {
    static const ViewList nothing;
    return nothing;
}
bool syncInProgress() {
    return false;
}
Value GetRoomProperty(std::string_view) {
    return {};
}
bool SetRoomProperty(std::string_view, Value) {
    return false;
}
void SendMessage(NetworkTargets, MessageId, Value, Value, Value) {
    Log::Warning("No connection avalible");
}
void SendMessage(NetworkTargets, Flush, MessageId, Value, Value, Value) {
    Log::Warning("No connection avalible");
}

} // namespace Nembrio::Networking
