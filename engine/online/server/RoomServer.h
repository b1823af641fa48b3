#pragma once

#include "engine/online/server/Directory.h"
#include "engine/online/server/ServedRoom.h"
#include "engine/online/wire/WireReader.h"

#include <list>
#include <memory>

namespace engine::online {

// Brings guests into rooms, and orders and checks what they send. It simulates nothing, and knows neither
// sockets nor a clock: channels and time come from its caller, all on one thread.
class RoomServer {
public:
    static constexpr int TurnsPerRound = 4;
    static constexpr Time TurnLength = Time(std::chrono::milliseconds(20)) / TurnsPerRound;

    explicit RoomServer(Rights rights) : relay(std::move(rights)) {}

    int mostPlayers = limits::PlayersPerServer;
    // With a directory there is room for some more, who are only sent on.
    int MostGuests() const;

    // The key is the one that the client has proved. The channel must last until Dismiss.
    Guest& Admit(Channel&, const PublicKey&, Time now = {}, const Endpoint& household = Endpoint::Loopback());
    // His channel has ended, however that came; his seat is kept.
    void Dismiss(Guest&, Time now);

    // Takes some of his messages, as far as his rate allows; false if it took none.
    bool Read(Guest&, Time now);
    void ReadDatagram(Guest&, ByteView, Time now);
    // Hands over what waits for him. Advance does so in his room's turn.
    void Deliver(Guest&, Time now);

    // Runs the turns that are due. Each room has one every 20 ms.
    void Advance(Time now);
    // None while there is nobody and nothing to look after.
    std::optional<Time> NextTurn() const;

    std::size_t GuestCount() const { return guests.size(); }
    std::size_t RoomCount() const { return rooms.size(); }
    std::uint64_t Dropped(DropReason reason) const { return relay.Dropped(reason); }
    std::uint64_t Deliveries() const { return relay.deliveries; }
    // Players to whom another server was named, who came back from there, and who found all servers full.
    struct Moves {
        std::uint64_t sent = 0, failed = 0, refused = 0;
    };
    const Moves& MovesSoFar() const { return moves; }

    // Makes it one of several servers; before the first guest. The directory must last while this one runs.
    void UseDirectory(Directory&);
    // The directory calls these. An answer that nobody waits for does nothing.
    void TakeAnswer(Ticket, const Directory::Answer&, Time now);
    bool HasSeat(const Realm&, const RoomSearch&, Time now);
    // None without a free seat.
    RoomWeight WeightOf(const RoomKey&, Time now);
    // Somebody was told that the room of this name is here, if it is, and may be on his way.
    void ExpectFriends(const RoomKey&, Time now);
    std::map<Realm, int> Players() const;
    // Another server has the name now. The room plays on.
    void LoseName(const RoomKey&);

private:
    using Rooms = std::map<RoomKey, std::unique_ptr<ServedRoom>>;

    void RunTurn(int turn, Time now);
    void TakeMessage(Guest&, const MessageQueue::Message&, Time now);
    bool TakeRequest(Guest&, Request, WireReader&, Time now);
    bool TakeRoomRequest(Guest&, Request, WireReader&, Time now);
    void TakeSnapshots(Guest&, WireReader&, Time now);
    void AnswerProbe(Guest&, WireReader&, Time now);
    void Punish(Guest&, WireReader::Fault, Time now);
    void ThrowOut(Guest&, Time now, Cause = Cause::DisconnectByServerLogic);

    bool Join(Guest&, Request, WireReader&, Time now);
    bool AskOthers(Guest&, Time now);
    void Ask(Guest&, Directory::Question, Time now);
    void Settle(Guest&, bool mayTakeName, Time now);
    bool SeekCompany(Guest&, Time now);
    void SeekSeat(Guest&, Time now);
    void TakeCompany(Guest&, bool isThere, Time now);
    void LeadToFriends(Guest&, Time now);
    ServedRoom* Choose(const Guest&, JoinWish&, bool mayTakeName, Time now);
    ServedRoom* Named(const RoomKey&, Time now);
    // By players, of those that fit.
    ServedRoom* Fullest(const Realm&, const RoomSearch&, Time now);
    ServedRoom* Open(const Guest&, RoomKey, RoomOptions, bool isClaimed, Time now);
    bool MakeWay(const Guest&);
    std::string WhyAlone(const Realm&) const;      // empty: nobody plays
    std::int32_t CountPlayers(const Realm&) const; // on all servers, and also those with another version
    Rooms::iterator Close(Rooms::iterator);
    void GiveUpRooms(Time now);
    void List(const Realm&, ServedRoom&, bool hasSeat);
    void UpdateListing(const Realm&, ServedRoom&, Time now);
    bool IsFull() const { return std::ssize(guests) - passers >= mostPlayers; }

    Relay relay;
    std::list<Guest> guests;
    int passers = 0; // among the guests
    Rooms rooms;
    Directory* directory = nullptr;
    Moves moves;
    Ticket lastTicket = 0;
    std::int64_t turnsRun = 0; // since the clock began
    Time lastAdvance{};
    int turnOfNewestRoom = 0;
    WireWriter probeWriter;
    Parcel probeAnswer;
};

} // namespace engine::online
