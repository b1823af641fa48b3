/*
 * Runs the server inside the client's own receiving, so its answers need no thread or line.
 */
#include "engine/online/client/OfflineCarrier.h"

#include "engine/base/Clock.h"

namespace engine::online {

OfflineCarrier::OfflineCarrier(Rights rights)
    : server(std::move(rights)), guest(server.Admit(serverEnd, PublicKey{})) {}

Time OfflineCarrier::Now() {
    return std::chrono::round<Time>(std::chrono::duration<double>(Clock::UnscaledTime()));
}

bool OfflineCarrier::Receive(Bytes& message, SnapshotShelf&) {
    Time now = Now();
    // Timed work comes first; then the server reads message after message, only until an answer
    // waits.
    server.Advance(now);
    while (!serverEnd.down.Front() && server.Read(guest, now)) server.Deliver(guest, now);
    return serverEnd.down.Take(message);
}

} // namespace engine::online
