#pragma once

#include "engine/online/link/Listener.h"
#include "engine/online/link/ServerAddress.h"
#include "engine/online/link/UdpSocket.h"

#include <atomic>

namespace engine::online {

// A room server on a UDP port.
class Host {
public:
    // Listens on [HOST][:PORT]. Throws a line that tells a player what is wrong.
    Host(std::string_view address, const Path& keyFile, const Path& rightsFile = {});

    // Serves until Stop, and then says goodbye to all.
    void Run();
    // From any thread, and from a signal handler.
    void Stop();
    // From any thread: the directory has news.
    void Wake() const { socket.Wake(); }

    // Before Run, or on its thread.
    RoomServer& Rooms() { return server; }
    std::function<void()> eachMinute; // called on the thread of Run

    std::uint64_t TurnedAway() const { return listener.TurnedAway(); } // players, while it was full
    Endpoint Own() const { return socket.Own(); }
    ServerAddress AddressOnThisMachine() const;
    // The command by which others come in.
    std::string JoinCommand() const;

private:
    void Send(const Endpoint& to, ByteView packet);
    void Flush();

    UdpSocket socket;
    std::vector<UdpSocket::Packet> outgoing;
    KeyPair key;
    RoomServer server;
    Listener listener;
    std::atomic<bool> isStopped = false;
};

} // namespace engine::online
