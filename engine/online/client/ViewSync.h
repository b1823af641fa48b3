#pragma once

#include "engine/online/RoomClient.h"
#include "engine/online/client/RoomCopy.h"
#include "engine/online/client/SnapshotShelf.h"
#include "engine/online/wire/Parcel.h"
#include "engine/online/wire/WireWriter.h"

#include <bitset>

namespace engine::online {

// A client's observers: takes snapshots from those of the views that he controls, and gives them to the
// others. An observer may do anything in its call, also leave the room.
class ViewSync {
public:
    explicit ViewSync(const std::optional<RoomCopy>& copy) : copy(copy) {}

    void Observe(ViewId, Group, ViewObserver);
    void StopObserving(ViewId view) { observed.erase(view); }
    void Resend(ViewId);
    // False if it had no observer.
    bool End(ViewId);
    void EndAll();

    // Encodes the snapshots that are due into `taken`.
    void TakeSnapshots(Time now, float rotationPrecision);
    // Moves them into datagrams.
    void Pack(Parcel&, std::uint64_t messagesBefore);

    // Snapshots from before this are of another room.
    void BeginAt(Order order) { joinedAt = order; }
    // His snapshots from before this are late from now on.
    void NoteMessage(Actor sender, Order order) { lastMessages[sender] = order; }
    void Forget(Actor sender) { lastMessages.erase(sender); }
    // Hands out what has arrived, as far as the server passed it on before this; sets `sender` meanwhile.
    void DeliverBefore(Order, Actor& sender);

    SnapshotShelf arrived;
    std::bitset<256> sentGroups{1};
    std::bitset<256> receivedGroups{1};

private:
    struct Observed {
        Group group = 0;
        ViewObserver observer;
        Values lastSent = {};
        Time sentAt{};
        Order lastRead = 0;
    };

    bool Controls(ViewId view) const { return copy && copy->Shown().ControllerOf(view) == copy->me; }
    void TakeSnapshot(ViewId, Time now, float rotationPrecision);
    bool IsLate(const Snapshot&) const;

    const std::optional<RoomCopy>& copy;
    std::map<ViewId, Observed> observed;
    SnapshotShelf kept; // for views without observer
    std::map<Actor, Order> lastMessages;
    Order joinedAt = 0;
    std::uint64_t tick = 0;

    struct Taken {
        Group group;
        Snapshot snapshot;
    };
    std::vector<Taken> taken;
    Values written, read; // kept for their memory
    WireWriter header, record;
};

} // namespace engine::online
