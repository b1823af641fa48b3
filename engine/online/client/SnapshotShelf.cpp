/*
 * Holds at most one encoded snapshot for each view, in no settled order. Put decides by order
 * number which one stays, the two Take calls remove what they return, and MoveTo empties this
 * shelf into another. Values stay encoded until Decode.
 */
#include "engine/online/client/SnapshotShelf.h"

#include "engine/base/Check.h"
#include "engine/online/wire/WireReader.h"

#include <algorithm>
#include <utility>

namespace engine::online {

void Snapshot::Hold(ByteView encoded) {
    Check(encoded.size() <= bytes.size(), "a snapshot overflows");
    size = encoded.size();
    std::ranges::copy(encoded, bytes.begin());
}

void Snapshot::Decode(Values& into) const {
    WireReader(Encoded()).Read(into);
}

// Order numbers 7, 9, 8 of one view leave 9. A full shelf turns away a new view, but still renews
// those it holds.
void SnapshotShelf::Put(const Snapshot& snapshot) {
    constexpr std::size_t MostViews = ViewsPerActor + limits::PlayersPerRoom * limits::OwnViews;
    auto held = std::ranges::find(snapshots, snapshot.view, &Snapshot::view);
    if (held == snapshots.end()) {
        if (snapshots.size() < MostViews) snapshots.push_back(snapshot);
    } else if (held->order < snapshot.order) {
        *held = snapshot;
    }
}

void SnapshotShelf::MoveTo(SnapshotShelf& other) {
    // The swap copies no snapshot, and gives this shelf the other's empty buffer to fill again.
    if (other.snapshots.empty()) return snapshots.swap(other.snapshots);
    for (const Snapshot& snapshot : snapshots) other.Put(snapshot);
    Clear();
}

std::optional<Snapshot> SnapshotShelf::TakeIf(const auto& fits) {
    auto found = std::find_if(snapshots.rbegin(), snapshots.rend(), fits);
    if (found == snapshots.rend()) return {};
    // The last snapshot fills the gap, so nothing else has to move.
    Snapshot taken = std::exchange(*found, snapshots.back());
    snapshots.pop_back();
    return taken;
}

std::optional<Snapshot> SnapshotShelf::Take(ViewId view) {
    return TakeIf([view](const Snapshot& snapshot) { return snapshot.view == view; });
}

std::optional<Snapshot> SnapshotShelf::TakeBefore(Order order) {
    return TakeIf([order](const Snapshot& snapshot) { return snapshot.order < order; });
}

void SnapshotShelf::DropOlderThan(Time oldest) {
    std::erase_if(snapshots, [oldest](const Snapshot& snapshot) { return snapshot.arrival < oldest; });
}

} // namespace engine::online
