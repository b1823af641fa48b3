/*
 * Runs a room server in a single loop: packets go to the listener, then its timers advance, and
 * its answers are flushed after both. The listener sends through Send, which gathers packets in
 * `outgoing` until a batch is full or the loop flushes.
 */
#include "engine/online/link/Host.h"

#include "engine/base/Log.h"

#include <thread>

namespace engine::online {

using namespace std::chrono_literals;

namespace {

// Being woken for each packet costs more than the packet. So a server with many links lets them gather.
constexpr std::size_t ManyLinks = 100;
constexpr Time GatheringTime = 1500us;

} // namespace

// The listener takes the server and the key, so both must stay declared before it.
Host::Host(std::string_view address, const Path& keyFile, const Path& rightsFile)
    : socket(ServerAddress::ParseOwn(address)), key(KeyPair::OfFile(keyFile)),
      server(Rights::Load(rightsFile)),
      listener(server, key, [this](const Endpoint& to, ByteView packet) { Send(to, packet); }) {}

void Host::Run() {
    Time nextMinute = SteadyNow() + 1min;
    while (!isStopped) {
        std::size_t received = socket.Receive(
            [this](const Endpoint& from, ByteView packet) { listener.Receive(from, packet, SteadyNow()); });
        Flush();
        listener.Advance(SteadyNow());
        Flush();
        Time now = SteadyNow();
        if (now >= nextMinute) {
            // Counted from now, so a long delay brings one call and not a row of them.
            nextMinute = now + 1min;
            if (eachMinute) eachMinute();
        }
        // A full batch suggests that more packets wait, so the loop goes round without a pause.
        if (received == UdpSocket::PacketsAtOnce) continue;
        Time next = std::min(nextMinute, listener.NextTimer().value_or(nextMinute));
        // A timer due in 0.4 ms shortens the pause to that. Wake does not end this sleep, but it
        // lasts 1.5 ms at most.
        if (listener.LinkCount() >= ManyLinks)
            std::this_thread::sleep_for(std::min(GatheringTime, next - now));
        else
            socket.Wait(next);
    }
    LogInfo("The server ends, and sends away " + std::to_string(server.GuestCount()) + " players.");
    listener.CloseAll(SteadyNow());
    // The goodbyes may still be in `outgoing`, and no further round would send them.
    Flush();
}

void Host::Send(const Endpoint& to, ByteView packet) {
    outgoing.emplace_back(to, packet);
    if (outgoing.size() == UdpSocket::PacketsAtOnce) Flush();
}

void Host::Flush() {
    socket.Send(outgoing);
    outgoing.clear();
}

void Host::Stop() {
    // Set before the wake, so that the woken loop finds it.
    isStopped = true;
    socket.Wake();
}

ServerAddress Host::AddressOnThisMachine() const {
    Endpoint own = socket.Own();
    return {(own.IsAny() ? Endpoint::Loopback() : own).HostText(), own.port, key.Public()};
}

std::string Host::JoinCommand() const {
    ServerAddress address = AddressOnThisMachine();
    // Loopback would lead other machines to themselves.
    if (socket.Own().IsAny()) address.host = Endpoint::OfThisMachine(address.port).HostText();
    return "./play --join " + address.Text();
}

} // namespace engine::online
