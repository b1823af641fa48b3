#pragma once

#include "engine/online/Room.h"
#include "engine/online/wire/Protocol.h"

#include <optional>

namespace engine::online {

// The state of one view as it came, checked but not yet decoded.
struct Snapshot {
    ViewId view = 0;
    Actor sender = 0;
    Order order = 0;
    Time arrival{};
    bool wasKept = false; // it came in time, and has waited for its observer since
    std::size_t size = 0;
    std::array<std::uint8_t, limits::Snapshot> bytes;

    void Hold(ByteView encoded);
    ByteView Encoded() const { return {bytes.data(), size}; }
    void Decode(Values& into) const;
};

// Holds the newest snapshot of each view. It keeps its memory.
class SnapshotShelf {
public:
    void Put(const Snapshot&);
    void MoveTo(SnapshotShelf& other);
    std::optional<Snapshot> Take(ViewId);
    // Any one that the server has passed on before this.
    std::optional<Snapshot> TakeBefore(Order);
    void DropOlderThan(Time);
    void Clear() { snapshots.clear(); }

private:
    std::optional<Snapshot> TakeIf(const auto& fits);

    std::vector<Snapshot> snapshots;
};

} // namespace engine::online
