/*
 * Checks one change against a room, carries it out, and compares or copies just the part of the
 * room that it touches. Flags, properties and view owners are the three sorts of parts; the kinds
 * about views all work on the entry of the subject in room.owners.
 */
#include "engine/online/wire/Write.h"

namespace engine::online {

bool Write::Fits(const Room& room) const {
    switch (kind) {
    case Kind::Open:
    case Kind::Visible: return value.As<bool>();
    case Kind::Property: return room.PropertiesOf(subject);
    case Kind::AddView:
        if (room.owners.contains(subject)) return false;
        // A view of a player needs its creator in the room, and multiples of ViewsPerActor are
        // refused.
        return IsSceneView(subject) || (room.Player(CreatorOf(subject)) && subject % ViewsPerActor != 0);
    case Kind::Transfer: {
        // 0 is accepted as owner without a player of that number.
        Actor owner = value.Or(-1);
        return IsSceneView(subject) && room.owners.contains(subject) && (owner == 0 || room.Player(owner));
    }
    case Kind::DestroyView: return room.owners.contains(subject);
    }
    return false;
}

// Checks nothing itself: a Transfer of an unknown view would add it to the owners, so Fits has to
// come first.
void Write::ApplyTo(Room& room) const {
    switch (kind) {
    case Kind::Open: room.open = value.Or(false); break;
    case Kind::Visible: room.visible = value.Or(false); break;
    case Kind::Property: room.SetProperty(subject, key, value); break;
    case Kind::AddView: room.owners[subject] = CreatorOf(subject); break;
    case Kind::Transfer: room.owners[subject] = value.Or(0); break;
    case Kind::DestroyView: room.owners.erase(subject); break;
    }
}

bool Write::Overlaps(const Write& other) const {
    // The kind does not matter between views: adding and destroying the same one overlap.
    if (IsAboutView()) return other.IsAboutView() && subject == other.subject;
    return kind == other.kind && subject == other.subject && key == other.key;
}

// Absence is copied too: a view that `from` lacks is erased in `to`.
void Write::CopySubject(const Room& from, Room& to) const {
    if (kind == Kind::Open)
        to.open = from.open;
    else if (kind == Kind::Visible)
        to.visible = from.visible;
    else if (kind == Kind::Property)
        to.SetProperty(subject, key, from.Property(subject, key));
    else if (auto view = from.owners.find(subject); view != from.owners.end())
        to.owners[subject] = view->second;
    else
        to.owners.erase(subject);
}

} // namespace engine::online
