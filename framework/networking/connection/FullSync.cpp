/*
 * Brings a player who joins late up to date with the objects already in the room. The client asks,
 * the master replies with a record for each view it finds, and the client creates those it lacks
 * before it enables the late group. Update drives a running sync: it repeats the request, gives up
 * at the timeout and raises the result. Joining, a normal start and a change of master also set
 * `syncDone` and the late group, so a change to one path must fit the others.
 */
#include "framework/networking/connection/FullSync.h"

#include "engine/physics/RigidBody.h"
#include "framework/core/logging/Log.h"
#include "framework/networking/NetworkingView.h"
#include "framework/networking/connection/CallNames.h"
#include "framework/networking/connection/VeltranConnection.h"

namespace Nembrio::Networking::VeltranCore {

using namespace engine;

namespace {

constexpr double SecondsBetweenRequests = 3;
constexpr online::Group LateGroup = VeltranConnection::ConnectAfterStartGroup;

NetworkInstantiateData RecordOf(const NetworkingView& view) {
    Handle<RigidBody> body = view.myRigidbody;
    return {view.TemplatePath(), body ? body->Position() : view.Transform().Position(),
            body ? body->Rotation() : view.Transform().Rotation(), view.viewID()};
}

// None unless all records are whole. A single one may come without a list.
std::optional<std::vector<NetworkInstantiateData>> ReadRecords(const Value& answer) {
    // None gives an empty list, which counts as whole; a value that is not a list is read as a
    // list of one.
    std::span<const Value> values(&answer, answer.IsNone() ? 0 : 1);
    if (const auto* list = answer.As<online::Values>()) values = *list;
    std::vector<NetworkInstantiateData> records;
    for (const Value& value : values) {
        std::optional<NetworkInstantiateData> record = NetworkInstantiateData::Read(value);
        if (!record) return std::nullopt;
        records.push_back(std::move(*record));
    }
    return records;
}

} // namespace

// False only while late joining is allowed, no sync runs and the late group is off, as after
// OnJoined on a client that is not the master.
bool FullSync::WantsNewObjects() const {
    return !allowConnectAfterGameStart || isRunning || connection.IsGroupEnabled(LateGroup);
}

void FullSync::Begin() {
    if (!allowConnectAfterGameStart)
        Log::Info("Calling SyncObjects with allowConnectAfterGameStart = false ? nope");
    if (isRunning) return Log::Info("Called synObject when syncObjects is in progress? nope");
    isRunning = true;
    beganAt = Clock::RealTime();
    connection.IsMasterClient() ? Succeed() : Ask();
}

void FullSync::Ask() {
    askedAt = Clock::RealTime();
    connection.Client().Call(online::Target::Others(), CallNames::SyncRequest, {connection.myID()});
}

void FullSync::Update() {
    // The timeout comes first, so a sync that has just failed sends no further request. The
    // failure is raised in this same call, while a success waits for the next Update. With a
    // timeout of 10 seconds, requests go out at about 0, 3, 6 and 9.
    if (isRunning && Clock::RealTime() - beganAt > syncObjectTimeout) {
        Log::Info("SyncObjectFailed");
        isRunning = false;
        untoldResult = false;
    }
    if (isRunning && Clock::RealTime() - askedAt >= SecondsBetweenRequests) Ask();
    if (untoldResult) connection.syncFinished.Raise(*std::exchange(untoldResult, std::nullopt));
}

void FullSync::Answer(int requester) {
    if (!connection.IsMasterClient()) return;
    if (!connection.GetPlayer(requester)) return Log::InfoFormat("Can't find player with id: {0}", requester);
    online::Values records;
    for (const auto& entry : objects.Views()) {
        if (const NetworkingView* view = objects.Find(entry.first))
            records.push_back(RecordOf(*view).Write());
    }
    // Sent even without records, since an empty list also ends the requester's sync.
    connection.Client().Call(online::Target::One(requester), CallNames::SyncAnswer,
                             {Value(std::move(records))});
}

void FullSync::TakeAnswer(const Value& answer) {
    if (!isRunning) return;
    std::optional<std::vector<NetworkInstantiateData>> records = ReadRecords(answer);
    // A damaged answer leaves the sync running, so Update asks again until the timeout.
    if (!records) return Log::Warning("The master's list of objects is damaged.");
    int master = connection.Sender();
    for (const NetworkInstantiateData& record : *records) {
        if (!objects.Find(record.viewID) && !zombieViewIds.contains(record.viewID))
            objects.CreateOnRequest(record, master);
    }
    Succeed();
}

// Also opens the late group when no sync ran, and then there is no result to tell. TakeAnswer
// calls it after creating the objects, so that their views exist before snapshots are let in.
void FullSync::Succeed() {
    if (std::exchange(isRunning, false)) untoldResult = true;
    syncDone = true;
    connection.EnableGroup(LateGroup);
}

void FullSync::OnJoined() {
    syncDone = connection.IsMasterClient();
    if (syncDone) objects.DestroyWithoutCopy(); // he is back in a room that he had to himself
    if (!allowConnectAfterGameStart || connection.Client().IsOffline()) return;
    syncDone ? connection.EnableGroup(LateGroup) : connection.DisableGroup(LateGroup);
    // A master who is there answers. The server replaces one who is not, so that somebody starts the game.
    if (!syncDone && connection.GetRoomProperty(StartGameTimeKey).IsNone()) Ask();
}

void FullSync::OnNormalStart() {
    if (!allowConnectAfterGameStart) return;
    // Marks the client as complete, so that a later change of master does not disable its late
    // group.
    syncDone = true;
    if (!connection.IsMasterClient() && allowConnectAfterGameStart_autoSyncAfterStart)
        connection.EnableGroup(LateGroup);
}

void FullSync::OnMasterChanged() {
    if (connection.IsMasterClient()) { // nobody is left to ask: what he has is all there is
        objects.DestroyWithoutCopy();
        if (allowConnectAfterGameStart || isRunning) Succeed();
        return;
    }
    // He may have become it before the last one told him of our car, and can ask nobody else.
    objects.ShowOwnTo(connection.Client().Current()->master);
    if (allowConnectAfterGameStart && !syncDone) connection.DisableGroup(LateGroup);
    // The new master is asked at once, without waiting for the next repeat; `beganAt` stays, so
    // the timeout is not extended.
    if (isRunning) Ask();
}

} // namespace Nembrio::Networking::VeltranCore
