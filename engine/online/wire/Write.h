#pragma once

#include "engine/online/Room.h"

namespace engine::online {

// One change to a room, as a player asks for it and as the server then tells it to all.
struct Write {
    enum class Kind : std::uint8_t {
        Open,        // value: bool
        Visible,     // value: bool
        Property,    // subject: actor
        AddView,     // subject: view
        Transfer,    // subject: view; value: the new owner
        DestroyView, // subject: view
    };

    Kind kind = Kind::Open;
    std::int32_t subject = 0;
    std::string key = {};
    Value value = {};

    bool IsAboutView() const { return kind >= Kind::AddView; }
    // Whether it is well formed, and names only players and views that it can have in this room.
    bool Fits(const Room&) const;
    void ApplyTo(Room&) const;

    // Whether both change the same flag, property or view.
    bool Overlaps(const Write&) const;
    // Makes that flag, property or view in one room as it is in the other.
    void CopySubject(const Room& from, Room& to) const;
};

} // namespace engine::online
