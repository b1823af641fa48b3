#pragma once

#include "engine/online/client/Carrier.h"
#include "engine/online/link/Link.h"
#include "engine/online/link/ServerClock.h"
#include "engine/online/wire/WireReader.h"
#include "engine/online/wire/WireWriter.h"

#include <atomic>
#include <mutex>

namespace engine::online {

// Carries a client's words over a link to the first of some servers that answers. Who drives it, with packets
// and timers, may be another thread than the client's.
class LinkCarrier final : public Carrier {
public:
    struct Server {
        std::string region;
        Endpoint endpoint;
        std::optional<PublicKey> key;
    };

    // After a longer one the game hangs, and the others wait for it.
    static inline std::atomic<Time> longestFrame{std::chrono::seconds(12)};

    // The time for an answer runs from here.
    explicit LinkCarrier(std::function<Time()> clock)
        : clock(std::move(clock)), started(Now()), lastVisit(started) {}

    // For the driver. `wake` tells him that the next timer may have changed.
    void Dial(
        const std::vector<Server>&, const KeyPair&, const PacketSink&, std::function<void()> wake = [] {});
    void Fail(Cause);
    void ReceivePacket(ByteView);
    // Answers when it wants to be called again; none when all is over.
    std::optional<Time> Advance();
    // The client has closed it, and its last words are still on their way.
    bool IsParting();

    Status CurrentStatus() override;
    std::string Region() override;
    void Visit() override;
    void Send(const Parcel&) override;
    bool Receive(Bytes& message, SnapshotShelf&) override;
    void MoveTo(const Endpoint&) override;
    void Close() override;
    Time Now() override { return clock(); }
    Time ServerClock() override;
    Time RoundTrip() override;
    void FetchTime() override;

private:
    struct Attempt {
        Server server;
        std::unique_ptr<Link> link;
    };

    // The way to another server, while the link to the present one stays open.
    struct Passage {
        Attempt attempt;
        Time deadline;
        online::ServerClock clock = {};
    };

    Link* Chosen() const { return isChosen ? attempts.front().link.get() : nullptr; }
    void Choose(Link::Id, Time now);
    void NoteEndedAttempts();
    void AdvancePassage(Time now);
    void GiveUpPassage(Time now);
    void Probe(Link&, online::ServerClock&, Time now);
    bool TakePacket(Attempt&, online::ServerClock&, ByteView, Time now);
    bool TakeDatagram(ByteView, online::ServerClock&, Time now);
    bool TakeSnapshot(WireReader&, Time now);
    void EndAll(Cause, Time now);

    const std::function<Time()> clock;
    const Time started;

    std::mutex lock; // over all below
    std::function<void()> wake = [] {};
    std::function<std::unique_ptr<Link>(const Server&)> dial;
    std::vector<Attempt> attempts; // only the one that has answered, once one has
    bool isChosen = false;
    Time lastVisit;                            // of the client
    Cause failure = Cause::ExceptionOnConnect; // the most telling of the attempts that have ended
    std::optional<Cause> end;
    std::optional<Time> partingEnd;
    std::optional<Passage> passage;
    Move move = Move::Failed;
    online::ServerClock serverClock;
    SnapshotShelf snapshots;
    WireWriter writer;
    Parcel probe;
};

} // namespace engine::online
