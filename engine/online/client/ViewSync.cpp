/*
 * Carries the state of views between observers and datagrams. On the way out, TakeSnapshots lets
 * the observers of controlled views write, encodes the result into `taken`, and Pack empties that
 * into a parcel. On the way in, DeliverBefore goes through `arrived`, drops what is late, sets
 * aside in `kept` what has no observer yet, and has the rest read. An observer may change the map
 * during its call, so no iterator from before a call is used after it.
 */
#include "engine/online/client/ViewSync.h"

#include "engine/base/Guarded.h"

#include <algorithm>
#include <utility>

namespace engine::online {

using namespace std::chrono_literals;

namespace {

constexpr Time UnchangedInterval = 950ms; // the tenth tick, also when it comes a little early
constexpr Time KeptSnapshotLife = 10s;

// The comparison is with what was last sent, not with the last look, so a slow turn adds up. With
// a precision of 1, turns of 0.4 each differ by 0.4, 0.8 and 1.2, and the third is sent.
bool LooksTheSame(const Values& a, const Values& b, float rotationPrecision) {
    return std::ranges::equal(a, b, [&](const Value& first, const Value& second) {
        if (first == second) return true;
        const Quaternion *from = first.As<Quaternion>(), *to = second.As<Quaternion>();
        return from && to && Angle(*from, *to) < rotationPrecision;
    });
}

// By value, since the observer may be replaced in its own call.
template <class D, class... A>
void TellObserver(D handler, A&... arguments) {
    Tell(handler, arguments...);
}

} // namespace

void ViewSync::Observe(ViewId view, Group group, ViewObserver observer) {
    Observed& entry = observed[view];
    entry.group = group;
    entry.observer = std::move(observer);
    // An empty list never equals a written one, so the next snapshot goes out even if nothing has
    // changed.
    entry.lastSent.clear();
    // It waits in `arrived` for the next DeliverBefore, like one that has just come.
    if (std::optional<Snapshot> early = kept.Take(view)) arrived.Put(*early);
}

void ViewSync::Resend(ViewId view) {
    if (auto found = observed.find(view); found != observed.end()) found->second.lastSent.clear();
}

bool ViewSync::End(ViewId view) {
    kept.Take(view);
    // The entry leaves the map before the observer hears of it, so he may observe the same view
    // again in that call.
    auto entry = observed.extract(view);
    if (entry) TellObserver(entry.mapped().observer.ended);
    return bool(entry);
}

void ViewSync::EndAll() {
    kept.Clear();
    arrived.Clear();
    taken.clear();
    lastMessages.clear();
    while (!observed.empty()) End(observed.begin()->first);
}

void ViewSync::TakeSnapshots(Time now, float rotationPrecision) {
    kept.DropOlderThan(now - KeptSnapshotLife);
    if (!copy || copy->Shown().ActivePlayers() < 2) return;
    for (auto next = observed.begin(); next != observed.end();) {
        ViewId view = next->first;
        if (Controls(view) && sentGroups[next->second.group])
            TakeSnapshot(view, now, rotationPrecision);
        else
            next->second.lastSent.clear();
        // The call may have erased this entry or its neighbours, so the way on is found by number.
        // If view 5 of 3, 5 and 9 ends itself and 9, this gives the end.
        next = observed.upper_bound(view);
    }
}

void ViewSync::TakeSnapshot(ViewId view, Time now, float rotationPrecision) {
    written.clear();
    TellObserver(observed.at(view).observer.write, written);
    auto found = observed.find(view);
    if (found == observed.end() || written.empty()) return;
    Observed& entry = found->second;
    // An unchanged view is skipped 900 ms after its last snapshot, but sent again at 950 ms.
    if (now - entry.sentAt < UnchangedInterval && LooksTheSame(written, entry.lastSent, rotationPrecision))
        return;
    ByteView bytes = record.Encode(written);
    // Nothing is noted as sent here, so the view is tried again the next time.
    if (bytes.size() > limits::Snapshot) return;
    entry.lastSent = written;
    entry.sentAt = now;
    Taken& next = taken.emplace_back();
    next.group = entry.group;
    next.snapshot.view = view;
    next.snapshot.Hold(bytes);
}

void ViewSync::Pack(Parcel& parcel, std::uint64_t messagesBefore) {
    if (taken.empty()) return;
    // The header has a writer of its own, since `start` is still needed while the records are
    // encoded. With 10 snapshots, tick 1 then begins at index 7 (37 % 10) and tick 2 at index 4
    // (74 % 10).
    ByteView start = header.Encode(DatagramKind::Snapshots, messagesBefore, ++tick);
    // A line that takes only some of the datagrams must not starve the same views each time.
    std::rotate(taken.begin(), taken.begin() + tick * 37 % taken.size(), taken.end());
    for (const auto& [group, snapshot] : taken)
        parcel.AddRecord(start, record.Encode(snapshot.view, group, snapshot.Encoded()));
    taken.clear();
}

bool ViewSync::IsLate(const Snapshot& snapshot) const {
    // Messages that its sender sent while it waited must not make it late.
    if (snapshot.wasKept) return false;
    auto message = lastMessages.find(snapshot.sender);
    return snapshot.order < joinedAt || (message != lastMessages.end() && snapshot.order < message->second);
}

void ViewSync::DeliverBefore(Order order, Actor& sender) {
    while (std::optional<Snapshot> snapshot = arrived.TakeBefore(order)) {
        if (IsLate(*snapshot)) continue;
        auto found = observed.find(snapshot->view);
        if (found == observed.end()) {
            snapshot->wasKept = true;
            kept.Put(*snapshot);
            continue;
        }
        if (Controls(snapshot->view) || snapshot->order <= found->second.lastRead) continue;
        // Noted before the call, because `found` may be gone after it.
        found->second.lastRead = snapshot->order;
        // The buffer is moved out, so a nested delivery cannot overwrite the values that this
        // observer is reading.
        Values values = std::move(read);
        snapshot->Decode(values);
        Actor outer = std::exchange(sender, snapshot->sender);
        TellObserver(found->second.observer.read, values);
        sender = outer;
        read = std::move(values);
    }
}

} // namespace engine::online
