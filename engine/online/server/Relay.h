#pragma once

#include "engine/online/server/Guest.h"
#include "engine/online/wire/WireWriter.h"

namespace engine::online {

enum class DropReason { NoRight, WrongKind, NotFinite, TooLarge, TooOften, Outdated, Count };

// What the rooms of one server share: the rights, the order, and the count of what was dropped.
class Relay {
public:
    explicit Relay(Rights rights) : rights(std::move(rights)) {}

    // The bytes of the next notice in order; they last until the next is made.
    template <class... F>
    ByteView Compose(Notice notice, Actor sender, const F&... fields) {
        return writer.Encode(notice, sender, ++order, fields...);
    }
    ByteView ComposeSnapshot(ViewId view, Actor sender, ByteView values) {
        return writer.Encode(view, sender, ++order, values);
    }

    // Answers false, for `return relay.Drop(...)`.
    bool Drop(DropReason reason) {
        ++dropped[std::size_t(reason)];
        return false;
    }
    std::uint64_t Dropped(DropReason reason) const { return dropped[std::size_t(reason)]; }

    const Rights rights;
    std::size_t propertySize = 0; // of all rooms
    std::uint64_t deliveries = 0; // of messages and snapshots, one for each who gets it

private:
    WireWriter writer;
    Order order = 0;
    std::array<std::uint64_t, std::size_t(DropReason::Count)> dropped{};
};

} // namespace engine::online
