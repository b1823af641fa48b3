#include "engine/online/link/Host.h"

namespace engine::online {

Host::Host(std::string_view address, const Path& keyFile, const Path& rightsFile)
    : socket(ServerAddress::ParseOwn(address)), key(KeyPair::OfFile(keyFile)),
      server(Rights::Load(rightsFile)),
      listener(server, key, [this](const Endpoint& to, ByteView packet) { socket.Send(to, packet); }) {}

void Host::Run() {
    while (!isStopped) {
        socket.Wait(listener.NextTimer());
        socket.Receive(
            [this](const Endpoint& from, ByteView packet) { listener.Receive(from, packet, SteadyNow()); });
        listener.Advance(SteadyNow());
    }
    listener.CloseAll(SteadyNow());
}

void Host::Stop() {
    isStopped = true;
    socket.Wake();
}

ServerAddress Host::AddressOnThisMachine() const {
    Endpoint own = socket.Own();
    return {(own.IsAny() ? Endpoint::Loopback() : own).HostText(), own.port, key.Public()};
}

std::string Host::JoinCommand() const {
    ServerAddress address = AddressOnThisMachine();
    if (socket.Own().IsAny()) address.host = Endpoint::OfThisMachine(address.port).HostText();
    return "./play --join " + address.Text();
}

} // namespace engine::online
