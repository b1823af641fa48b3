#pragma once

#include "engine/base/Event.h"
#include "engine/base/Files.h"
#include "engine/online/Cause.h"
#include "engine/online/Room.h"

namespace engine::online {

class Carrier;
class Session;

// Only players with equal application, version and region meet.
struct ConnectSettings {
    std::string application = {};
    std::string version = {};
    std::string region = {}; // empty: the first that answers
    bool offline = false;    // also without this a connect is offline when no server is known (Servers.h)

    Path keyFile = {};    // who the player is; empty: that in the data folder
    Path rightsFile = {}; // of the offline server; empty: content/Online/rights.json
};

enum class ConnectionState { Disconnected, Connecting, Connected };
enum class ClientState { Disconnected, ConnectingToServer, InLobby, Joining, Joined, Leaving };
std::string_view NameOf(ConnectionState);
std::string_view NameOf(ClientState);

// Who gets a call or an event.
struct Target {
    static constexpr Target All() { return {0}; }
    static constexpr Target Others() { return {-1}; }
    static constexpr Target One(Actor actor) { return {actor}; }

    Actor actor;
    bool operator==(const Target&) const = default;
};

// Ties something to a view. Each may be empty, and falls silent when its owner dies.
struct ViewObserver {
    // Appends the state of a view that is controlled here. Nothing is sent if that is empty or over 256
    // bytes.
    Delegate<void(Values&)> write = {};
    // Takes the state of a view that another controls. The values last for the call only.
    Delegate<void(const Values&)> read = {};
    // The view was destroyed, or this client is out of the room.
    Delegate<void()> ended = {};
};

// A player's door to rooms, on a server or offline. It belongs to one thread. What others do shows only in
// Dispatch; what he does himself he reads at once. An operation that does not fit the state does nothing.
class RoomClient {
public:
    RoomClient();
    ~RoomClient(); // disconnects, but tells no observer

    // Ends an earlier connection. Answered by Connected or Disconnected.
    void Connect(const ConnectSettings&);
    // The same over a line of the caller's, such as the pretended one of tests.
    void Connect(const ConnectSettings&, std::shared_ptr<Carrier>);
    // Sends what waits, also if no frame follows, and keeps the seat. Observers end inside the call; no
    // event.
    void Disconnect();

    // In the lobby. Each is answered by Joined or by the failure named.
    void JoinRandom(const std::string& lobby = {}, const RoomFilter& = {}); // RandomJoinFailed
    void Create(const RoomOptions&);                                // CreateFailed; the server names it
    void JoinOrCreate(const std::string& name, const RoomOptions&); // JoinFailed
    // One that he has lost within the last minute is opened anew, as it was, if it is gone.
    void Rejoin(const std::string& name); // JoinFailed
    void CountPlayers();                  // PlayersCounted
    // In a room, for who would miss nothing by a change. FriendsFound if those who were parted from him have
    // a room of this name elsewhere: after Leave a Rejoin leads there. CompanyFound if he is alone and a
    // random join that avoids this room leads to others.
    void SeekCompany();
    // Sends what waits. Observers end inside the call; Left tells when he is back in the lobby.
    void Leave(bool keepSeat);
    // Before he leaves a room to which all will come back in another version: the first opens it there.
    void TakeRoomAlong();

    ConnectionState State() const;
    ClientState DetailedState() const;
    bool IsOffline() const; // the server is the one in memory
    // Null outside a room. Ask anew after each Dispatch.
    const Room* Current() const;
    Actor Me() const; // -1 outside a room
    bool IsMaster() const;
    bool Controls(ViewId) const;

    void SetOpen(bool);
    void SetVisible(bool);
    void SetMaster(Actor); // shows with MasterChanged
    // Actor 0 is the room; none removes. A write that the server refuses falls back without a notice.
    void SetProperty(Actor, const std::string& key, Value);

    // A call to all, or to himself, raises Called here inside the call.
    void Call(Target, const std::string& name, const Values& = {});
    // An event to all comes back from the server.
    void Raise(std::uint8_t code, const Value&, Target);

    // The id of a new view, or 0: outside a room, for a scene view of a non-master, or with all ids in use.
    // One that the server refuses comes back as destroyed.
    ViewId AddView(bool scene);
    // Replaces an earlier observer. A snapshot that came before is read in the next Dispatch. False, and
    // nothing is kept, if the room has no such view.
    bool Observe(ViewId, Group, ViewObserver);
    void StopObserving(ViewId);
    // Scene views only; acts like a property write.
    void Transfer(ViewId, Actor);
    // For its controller, and the master if it is the scene's. The observer here ends inside the call.
    void Destroy(ViewId);
    // The next snapshot is sent even if nothing has changed.
    void Resend(ViewId);

    // All groups but 0 start switched off.
    void SetGroup(Group, bool receive, bool send);
    bool Receives(Group) const;
    float rotationPrecision = 1; // degrees; a snapshot that has turned less counts as unchanged

    // In ms, wrapping; 0 until Connected, and then never 0 and never running backwards. Offline it follows
    // Clock::UnscaledTime.
    std::int32_t ServerTime() const;
    std::int32_t RoundTrip() const; // ms
    void FetchTime();               // measures the server's clock anew

    // Call it each frame: takes snapshots 10 times a second, and sends 20 times.
    void Update();
    // Sends what waits now.
    void Flush();
    // Reads what has come, and keeps it for Dispatch: in place of that, while the game is paused.
    void Listen();
    // Raises the next of the notices below and hands snapshots to their observers; false when there was none.
    bool Dispatch();

    Event<> Connected;
    Event<Cause> Disconnected; // the observers have ended before
    Event<> Joined;            // then PropertyChanged for each property of the room
    Event<> RandomJoinFailed, JoinFailed, CreateFailed;
    Event<> Left;
    Event<> CompanyFound, FriendsFound;
    Event<int> PlayersCounted; // who are in rooms now

    // Players and master are up to date before these. When one goes, the order is: destroyed views, new
    // owners, the player, the master.
    Event<Actor> PlayerJoined; // another, for the first time
    Event<Actor> PlayerLeft;   // for good
    Event<Actor> ActivityChanged;
    Event<Actor> MasterChanged;
    // For each accepted write, also his own and also of an equal value.
    Event<Actor /*whose; 0: the room's*/, const std::string& /*key*/, const Value&> PropertyChanged;
    Event<ViewId, Actor /*new*/, Actor /*old*/> OwnerChanged;
    Event<ViewId> UnobservedViewDestroyed;
    Event<const std::string& /*name*/, const Values&> Called;
    Event<std::uint8_t /*code*/, const Value&> Raised;

    // While a notice is handled: whose doing it is, as the server has stamped it. Otherwise 0.
    Actor Sender() const;

private:
    Session* InRoom() const;
    Session* InLobby() const;

    std::shared_ptr<Session> session; // of the present connection; shared with a Dispatch that outlasts it
};

} // namespace engine::online
