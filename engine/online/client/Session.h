#pragma once

#include "engine/online/client/Carrier.h"
#include "engine/online/client/ViewSync.h"
#include "engine/online/wire/WireReader.h"

#include <functional>

namespace engine::online {

// One connection of a RoomClient: collects what he sends, and turns what the server says into his notices.
class Session {
public:
    Session(RoomClient& client, ConnectSettings settings, std::shared_ptr<Carrier> carrier)
        : carrier(std::move(carrier)), client(client), settings(std::move(settings)) {}

    template <class... F>
    void Ask(Request request, const F&... fields) {
        Post(writer.Encode(request, fields...));
    }
    template <class... F>
    void AskToJoin(Event<>& failure, Request request, const F&... fields) {
        state = ClientState::Joining;
        joinFailure = &failure;
        redirects = 0;
        ByteView encoded = writer.Encode(request, fields...);
        joinRequest.assign(encoded.begin(), encoded.end());
        Post(joinRequest);
        Flush();
    }
    void AskToWrite(Write, bool showsAtOnce = true);

    void Update(float rotationPrecision);
    void Flush();
    bool Dispatch();
    // Takes one step with what the carrier has brought; false if there is none to take.
    bool Fetch();
    std::int32_t ServerTime();

    void RememberRoom(); // for a Rejoin
    // Forgets the room and what was still to be told of it, and ends the observers.
    void ExitRoom();
    // Sends what waits; nothing is told afterwards.
    void Close();

    const std::shared_ptr<Carrier> carrier;
    ClientState state = ClientState::ConnectingToServer;
    std::optional<RoomCopy> copy;
    ViewSync views{copy};
    Actor sender = 0; // of the notice that is being raised

private:
    struct PendingNotice {
        Actor sender;
        std::function<void()> raise;
    };

    void Post(ByteView message);
    void Open();
    void Greet();
    void EndMove(bool hasArrived);
    void FailJoin();
    void Fail(Cause);
    // Each is false for what no server that keeps the rules says.
    bool TakeMessage(ByteView);
    bool TakeLobbyNotice(Notice, Actor from, Order, WireReader&);
    bool TakeRedirect(WireReader&);
    bool TakeRoomNotice(Notice, Actor from, WireReader&);
    bool TakePresence(Actor, Presence, Actor master);
    bool TakeWrite(Actor writer, const Write&);
    bool TakeAnswer();

    template <class... P, class... A>
    void Tell(Actor from, const Event<P...>& event, A... arguments) {
        notices.push_back(
            {from, [&event, ... arguments = std::move(arguments)] { event.Raise(arguments...); }});
    }
    void TellViewEnded(Actor from, ViewId);

    RoomClient& client;
    const ConnectSettings settings;
    bool isDismissed = false; // by the client, who may be gone
    Event<>* joinFailure = nullptr;
    Bytes joinRequest;     // to be said again after a redirect
    int redirects = 0;     // of this join
    bool isMoving = false; // between two servers; nothing is sent or read meanwhile
    std::deque<PendingNotice> notices;

    WireWriter writer;
    Parcel outbox;
    std::uint64_t messagesAsked = 0;
    Time nextSend{};
    Time nextSnapshots{};
    std::int64_t lastServerTime = 0; // ms
};

} // namespace engine::online
