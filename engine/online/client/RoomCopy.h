#pragma once

#include "engine/online/wire/Protocol.h"
#include "engine/online/wire/Write.h"

#include <deque>

namespace engine::online {

// A client's copy of his room: what the server has confirmed, and over it his own writes that have no answer
// yet.
class RoomCopy {
public:
    RoomCopy(Room room, Actor me) : me(me), confirmed(room), shown(std::move(room)) {}

    // Whether a server that keeps the rules can have sent this room.
    bool IsSound() const;

    const Room& Confirmed() const { return confirmed; }
    const Room& Shown() const { return shown; }

    // The next id of the ring that is not in use, or 0.
    ViewId NextViewId(bool scene);
    // His own write, on its way to the server.
    void Expect(Write, bool showsAtOnce);

    const Write* OldestUnanswered() const { return unanswered.empty() ? nullptr : &unanswered.front(); }
    // It has its answer; what the server holds shows again, unless a later write covers it.
    void SettleOldest();

    // These are false for what no such server says.
    bool Confirm(const Write&, Actor writer);
    bool SetPresence(Actor, Presence, Actor master);
    bool SetMaster(Actor);

    const Actor me;

private:
    bool IsUnanswered(const Write&) const;
    bool HasFittingProperties(Actor) const;

    Room confirmed;
    Room shown;
    std::deque<Write> unanswered;
    ViewId lastSceneView = 0;
    ViewId lastOwnView = 0;
};

} // namespace engine::online
