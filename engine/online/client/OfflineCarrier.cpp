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
    server.Advance(now);
    while (!serverEnd.down.Front() && server.Read(guest, now)) server.Deliver(guest, now);
    std::optional<MessageQueue::Message> next = serverEnd.down.Front();
    if (!next) return false;
    message.assign(next->bytes.begin(), next->bytes.end());
    serverEnd.down.Pop();
    return true;
}

} // namespace engine::online
