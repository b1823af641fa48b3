#pragma once

#include "engine/online/link/Endpoint.h"
#include "engine/online/server/Allowance.h"
#include "engine/online/server/JoinWish.h"
#include "engine/online/server/Rights.h"
#include "engine/online/wire/Channel.h"

#include <bitset>

namespace engine::online {

class ServedRoom;

// What the server knows of one connected client.
struct Guest {
    static constexpr double SavedSeconds = 30;
    static Allowance OneASecond() { return {1, 5}; }

    Guest(Channel& channel, const PublicKey& key, const Endpoint& household)
        : channel(channel), key(key), household(household) {}

    // What he has not read yet.
    std::size_t Waiting() const { return channel.Backlog() + outbox.messages.size(); }

    Channel& channel;
    const PublicKey key;
    const Endpoint household;
    std::optional<Realm> realm; // known after his hello
    bool isThrownOut = false;
    bool isReplaced = false; // by a newer link with his key

    std::optional<Time> passingSince; // he has come to a full server, which only sends him on
    std::optional<JoinWish> wish;     // while other servers are asked
    std::optional<Endpoint> sentTo;   // another server; who asks again has not got in there
    Time sentSince{};

    ServedRoom* room = nullptr;
    Actor actor = 0;
    std::bitset<256> groups{1};             // whose snapshots he gets
    std::optional<RoomSearch> failedSearch; // if that was his last join

    Parcel outbox;                   // until his room's turn
    std::optional<Time> behindSince; // too much has waited for him all the time
    std::uint64_t messagesRead = 0;

    // A newcomer has saved nothing yet, or many together could flood a room at once.
    Allowance messages{200, 200 * SavedSeconds, 200};
    Allowance bytes{16 * limits::KiB, 16 * limits::KiB* SavedSeconds, 16 * limits::KiB};
    Allowance joins = OneASecond();
    Allowance probes{20, 200};
    std::map<const Rights::Rule*, Allowance> limitedCalls;
};

} // namespace engine::online
