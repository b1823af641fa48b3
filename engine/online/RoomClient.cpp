/*
 * Puts a guarded front before one session: requests and writes go through only in a state that
 * allows them, and otherwise a call has no effect or returns a neutral value. Connect comes first,
 * then a join from the lobby; once joined, the room can be read and changed. Listen, Dispatch,
 * Update and Flush drive the session in between. Handlers may call back into the client and
 * replace its session, so methods that go on using it across such a point hold a shared pointer of
 * their own.
 */
#include "engine/online/RoomClient.h"

#include "engine/online/client/LostRoom.h"
#include "engine/online/client/OfflineCarrier.h"
#include "engine/online/client/Session.h"
#include "engine/online/link/Dialer.h"

#include <utility>

namespace engine::online {

std::string_view NameOf(ConnectionState state) {
    // The order must match ConnectionState. The array is a temporary, but its elements point to
    // literals, which last.
    return std::array{"Disconnected", "Connecting", "Connected"}[std::size_t(state)];
}

std::string_view NameOf(ClientState state) {
    return std::array{
        "Disconnected", "ConnectingToServer", "InLobby", "Joining", "Joined", "Leaving"}[std::size_t(state)];
}

RoomClient::RoomClient() = default;

RoomClient::~RoomClient() {
    if (session) session->Close();
}

// Test and access in one: null unless joined. The plain pointer does not keep the session alive.
Session* RoomClient::InRoom() const {
    return DetailedState() == ClientState::Joined ? session.get() : nullptr;
}

Session* RoomClient::InLobby() const {
    return DetailedState() == ClientState::InLobby ? session.get() : nullptr;
}

void RoomClient::Connect(const ConnectSettings& settings) {
    // Without a single known server the client plays offline even if the settings did not ask for
    // it. This test names no region; the dialling below does.
    if (settings.offline || KnownServers().empty())
        return Connect(settings, std::make_shared<OfflineCarrier>(Rights::Load(settings.rightsFile)));
    Path keyFile = settings.keyFile.empty() ? folders.data / "player.key" : settings.keyFile;
    Connect(settings, DialServers(KnownServers(settings.region), keyFile));
}

void RoomClient::Connect(const ConnectSettings& settings, std::shared_ptr<Carrier> carrier) {
    // By the time the new session is built, the old one is closed and has left its room.
    Disconnect();
    session = std::make_shared<Session>(*this, settings, std::move(carrier));
}

void RoomClient::Disconnect() {
    // Moved out first, so the client already counts as disconnected while the session ends, and a
    // Disconnect from within finds nothing to do.
    std::shared_ptr<Session> ending = std::move(session);
    if (!ending) return;
    ending->Close();
    ending->ExitRoom();
}

void RoomClient::JoinRandom(const std::string& lobby, const RoomFilter& filter) {
    if (InLobby())
        session->AskToJoin(RandomJoinFailed, Request::JoinRandom, lobby, filter.query, filter.capacity,
                           filter.avoided);
}

void RoomClient::Create(const RoomOptions& options) {
    if (InLobby()) session->AskToJoin(CreateFailed, Request::Create, options);
}

void RoomClient::JoinOrCreate(const std::string& name, const RoomOptions& options) {
    if (InLobby()) session->AskToJoin(JoinFailed, Request::JoinOrCreate, name, options);
}

void RoomClient::Rejoin(const std::string& name) {
    if (!InLobby()) return;
    // A room of this name that was noted less than `Remembered` ago is asked for with Reopen,
    // which carries its options too. Otherwise the name is all there is to send.
    if (lostRoom && lostRoom->name == name && SteadyNow() - lostRoom->since < LostRoom::Remembered)
        session->AskToJoin(JoinFailed, Request::Reopen, name, lostRoom->options);
    else
        session->AskToJoin(JoinFailed, Request::Rejoin, name);
}

void RoomClient::CountPlayers() {
    if (InLobby()) session->Ask(Request::Count);
}

void RoomClient::SeekCompany() {
    if (InRoom()) session->Ask(Request::SeekCompany);
}

void RoomClient::Leave(bool keepSeat) {
    if (!InRoom()) return;
    // The request is flushed before the state changes. Leaving is set before ExitRoom, so that
    // InRoom already gives null to whatever runs from there.
    std::shared_ptr<Session> leaving = session;
    leaving->Ask(Request::Leave, keepSeat);
    leaving->Flush();
    leaving->state = ClientState::Leaving;
    leaving->ExitRoom();
}

void RoomClient::TakeRoomAlong() {
    if (InRoom()) session->RememberRoom();
}

ConnectionState RoomClient::State() const {
    ClientState state = DetailedState();
    if (state == ClientState::Disconnected) return ConnectionState::Disconnected;
    // InLobby, Joining, Joined and Leaving all count as Connected.
    return state == ClientState::ConnectingToServer ? ConnectionState::Connecting
                                                    : ConnectionState::Connected;
}

ClientState RoomClient::DetailedState() const {
    return session ? session->state : ClientState::Disconnected;
}

bool RoomClient::IsOffline() const {
    return session && session->carrier->IsOffline();
}

const Room* RoomClient::Current() const {
    return InRoom() ? &session->copy->Shown() : nullptr;
}

Actor RoomClient::Me() const {
    // 0 would mean the room itself, so -1 tells that there is no room.
    return InRoom() ? session->copy->me : -1;
}

bool RoomClient::IsMaster() const {
    return InRoom() && Current()->master == Me();
}

bool RoomClient::Controls(ViewId view) const {
    // A view with owner 0 is controlled by the master. An unknown view gives 0, which is no
    // player's id.
    return InRoom() && Current()->ControllerOf(view) == Me();
}

void RoomClient::SetOpen(bool open) {
    if (InRoom()) session->AskToWrite({.kind = Write::Kind::Open, .value = open});
}

void RoomClient::SetVisible(bool visible) {
    if (InRoom()) session->AskToWrite({.kind = Write::Kind::Visible, .value = visible});
}

void RoomClient::SetMaster(Actor actor) {
    if (InRoom()) session->Ask(Request::SetMaster, actor);
}

void RoomClient::SetProperty(Actor actor, const std::string& key, Value value) {
    if (InRoom()) session->AskToWrite({Write::Kind::Property, actor, key, std::move(value)});
}

void RoomClient::Call(Target target, const std::string& name, const Values& values) {
    if (!InRoom()) return;
    // For actor 2, One(2) runs here and sends nothing, All() is sent and also runs here at once,
    // and any other target is only sent.
    bool isOnlyHere = target == Target::One(Me());
    if (!isOnlyHere) session->Ask(Request::Call, target.actor, name, values);
    if (!isOnlyHere && target != Target::All()) return;
    std::shared_ptr<Session> calling = session;
    // Handlers learn the caller from Sender(). The former value is put back afterwards because
    // this call may itself come from within a handler, whose sender must still be right when it
    // goes on.
    Actor outer = std::exchange(calling->sender, Me());
    Called.Raise(name, values);
    calling->sender = outer;
}

void RoomClient::Raise(std::uint8_t code, const Value& value, Target target) {
    if (InRoom()) session->Ask(Request::Event, target.actor, code, value);
}

ViewId RoomClient::AddView(bool scene) {
    // 0 stands for no view: outside a room, for a scene view when this player is not master, or
    // when NextViewId gives 0.
    if (!InRoom() || (scene && !IsMaster())) return 0;
    ViewId view = session->copy->NextViewId(scene);
    if (view != 0) session->AskToWrite({Write::Kind::AddView, view});
    return view;
}

bool RoomClient::Observe(ViewId view, Group group, ViewObserver observer) {
    if (!InRoom() || !Current()->owners.contains(view)) return false;
    session->views.Observe(view, group, std::move(observer));
    return true;
}

void RoomClient::StopObserving(ViewId view) {
    if (session) session->views.StopObserving(view);
}

void RoomClient::Transfer(ViewId view, Actor owner) {
    if (InRoom()) session->AskToWrite({.kind = Write::Kind::Transfer, .subject = view, .value = owner});
}

void RoomClient::Destroy(ViewId view) {
    if (!InRoom() || !Current()->owners.contains(view)) return;
    // The master may destroy a scene view even while another player controls it: with view 7 owned
    // by actor 3, both have the right. Anyone else's write is still passed on, marked as lacking
    // it, and observing does not end here.
    bool hasRight = Controls(view) || (IsMaster() && IsSceneView(view));
    std::shared_ptr<Session> destroying = session;
    destroying->AskToWrite({Write::Kind::DestroyView, view}, hasRight);
    if (hasRight) destroying->views.End(view);
}

void RoomClient::Resend(ViewId view) {
    if (session) session->views.Resend(view);
}

void RoomClient::SetGroup(Group group, bool receive, bool send) {
    // Group 0 is always on and cannot be switched.
    if (State() != ConnectionState::Connected || group == 0) return;
    // Compared before the arrays are written, since Receives reads `receivedGroups`. Only a change
    // in receiving is requested; the choice to send is just noted in `sentGroups`.
    if (receive != Receives(group)) session->Ask(Request::SetGroup, group, receive);
    session->views.receivedGroups[group] = receive;
    session->views.sentGroups[group] = send;
}

bool RoomClient::Receives(Group group) const {
    return session && session->views.receivedGroups[group];
}

std::int32_t RoomClient::ServerTime() const {
    return session ? session->ServerTime() : 0;
}

std::int32_t RoomClient::RoundTrip() const {
    // Dividing by a duration of 1 ms leaves a plain number of milliseconds.
    return session ? std::int32_t(session->carrier->RoundTrip() / std::chrono::milliseconds(1)) : 0;
}

void RoomClient::FetchTime() {
    if (session) session->carrier->FetchTime();
}

void RoomClient::Update() {
    if (std::shared_ptr<Session> updating = session) updating->Update(rotationPrecision);
}

void RoomClient::Flush() {
    if (session) session->Flush();
}

void RoomClient::Listen() {
    // Goes on until Fetch returns false, and stays with the session it began with even if the
    // client gets another meanwhile.
    for (std::shared_ptr<Session> listening = session; listening && listening->Fetch();) {
    }
}

bool RoomClient::Dispatch() {
    // Keeps the session alive while it dispatches, as a handler may call Disconnect, which gives
    // up the client's own pointer.
    std::shared_ptr<Session> dispatching = session;
    return dispatching && dispatching->Dispatch();
}

Actor RoomClient::Sender() const {
    return session ? session->sender : 0;
}

} // namespace engine::online
