/*
 * Keeps two states of a room: confirmed changes only by what the server says, shown also by this
 * client's own writes before they are answered. Each own write waits in a queue for its answer.
 * While one waits, the confirmed state of its subject is normally not copied to shown, so an older
 * answer can't undo what he has just set. The last answer for a subject brings both together
 * again.
 */
#include "engine/online/client/RoomCopy.h"

#include "engine/online/wire/WireWriter.h"

#include <algorithm>

namespace engine::online {

namespace {

bool IsActorId(Actor actor) {
    return actor >= 1 && actor <= limits::LastActor;
}

bool IsActiveIn(const Room& room, Actor actor) {
    const RoomPlayer* player = room.Player(actor);
    return player && player->active;
}

} // namespace

bool RoomCopy::IsSound() const {
    const Room& room = confirmed;
    auto isPlayer = [&](const auto& player) {
        return IsActorId(player.first) && HasFittingProperties(player.first);
    };
    auto isView = [&](const auto& view) {
        auto [id, owner] = view;
        return IsSceneView(id) ? owner == 0 || room.Player(owner)
                               : owner == CreatorOf(id) && room.Player(owner);
    };
    return room.players.size() <= limits::PlayersPerRoom && IsActiveIn(room, me) &&
           IsActiveIn(room, room.master) && HasFittingProperties(0) &&
           std::ranges::all_of(room.players, isPlayer) && std::ranges::all_of(room.owners, isView);
}

bool RoomCopy::HasFittingProperties(Actor actor) const {
    return PropertySize(*confirmed.PropertiesOf(actor)) <=
           (actor ? limits::PlayerProperties : limits::RoomProperties);
}

ViewId RoomCopy::NextViewId(bool scene) {
    ViewId first = scene ? FirstSceneView : me * ViewsPerActor + 1;
    ViewId end = (CreatorOf(first) + 1) * ViewsPerActor;
    ViewId& last = scene ? lastSceneView : lastOwnView;
    for (int left = end - first; left > 0; --left) {
        // Goes on from the id given last, so a freed id isn't reused at once. If an actor had 1000
        // ids, actor 2 would run from 2001 to 2999 and then start again at 2001.
        last = last < first || last + 1 == end ? first : last + 1;
        if (!shown.owners.contains(last) && !IsUnanswered({Write::Kind::AddView, last})) return last;
    }
    return 0;
}

void RoomCopy::Expect(Write write, bool showsAtOnce) {
    if (showsAtOnce && write.Fits(shown)) write.ApplyTo(shown);
    write.value = {}; // only its subject matters from here on
    unanswered.push_back(std::move(write));
}

bool RoomCopy::IsUnanswered(const Write& write) const {
    return std::ranges::any_of(unanswered, [&](const Write& own) { return own.Overlaps(write); });
}

bool RoomCopy::Confirm(const Write& write, Actor writer) {
    if (!write.Fits(confirmed)) return false;
    write.ApplyTo(confirmed);
    // A view that another adds or destroys is there or gone, whatever this client has asked for.
    bool prevails = write.IsAboutView() && write.kind != Write::Kind::Transfer && writer != me;
    // With an own write to the same property underway, another's write changes only confirmed;
    // shown keeps his value until his last is answered.
    if (prevails || !IsUnanswered(write)) write.CopySubject(confirmed, shown);
    return write.kind != Write::Kind::Property || HasFittingProperties(write.subject);
}

void RoomCopy::SettleOldest() {
    Write write = std::move(unanswered.front());
    unanswered.pop_front();
    if (!IsUnanswered(write)) write.CopySubject(confirmed, shown);
}

bool RoomCopy::SetPresence(Actor actor, Presence presence, Actor master) {
    if (!IsActorId(actor) || actor == me || presence > Presence::Gone) return false;
    // A newcomer must arrive active and find a seat. One who is unknown can't become inactive or
    // go.
    if (!confirmed.Player(actor) &&
        (presence != Presence::Active || confirmed.players.size() == limits::PlayersPerRoom))
        return false;
    for (Room* room : {&confirmed, &shown}) {
        if (presence == Presence::Gone)
            room->RemovePlayer(actor);
        else
            room->players[actor].active = presence == Presence::Active;
    }
    // Checked after the change, so a player who has just gone or become inactive can't be named
    // master.
    return SetMaster(master);
}

bool RoomCopy::SetMaster(Actor master) {
    confirmed.master = shown.master = master;
    return IsActiveIn(confirmed, master);
}

} // namespace engine::online
