/*
 * Keeps one object's state in step between the client that controls it and the others.
 * WriteSnapshot puts the pose into a snapshot in the layout of the sync mode; ReadSnapshot unpacks
 * it elsewhere, checks it and stores it in lastObjectData. OnPhysicsStep hands that state, carried
 * forward where the mode asks for it, to the handlers of setPosition. Ids and ownership come from
 * a VeltranView that Initialize attaches; without one the physics steps raise nothing.
 */
#include "framework/networking/NetworkingView.h"

#include "engine/physics/RigidBody.h"
#include "framework/core/logging/Log.h"
#include "framework/networking/NetworkingInput.h"
#include "framework/networking/connection/VeltranConnection.h"
#include "framework/networking/connection/VeltranView.h"
#include "framework/networking/messages/Records.h"

#include <algorithm>

namespace Nembrio::Networking {

using namespace engine;
using VeltranCore::VeltranConnection;
using VeltranCore::VeltranView;

namespace {

// Negative stand for an id still to be assigned: Initialize asks the client for one and tells by
// the value whether it is for a scene object.
constexpr int NewOwnView = -1;
constexpr int NewSceneView = -2;
constexpr float FastestObject = 200;   // m/s
constexpr double LongestForecast = 10; // seconds; an older snapshot is not carried forward
constexpr double LongestReplay = 1;    // seconds
constexpr double ReplayStep = 0.02;    // seconds

bool ModeHasViews() {
    return connectionMode() != ConnectionMode::CustomMatchmaking;
}

// Whether the values are exactly of these kinds; then they stand in the fields.
template <class... T>
bool Unpack(const online::Values& values, T&... fields) {
    // A wrong count fails before anything is written, but a wrong kind leaves the earlier fields
    // filled. Callers therefore unpack into a copy.
    if (values.size() != sizeof...(T)) return false;
    auto take = [next = values.begin()]<class F>(F& field) mutable {
        const F* value = (next++)->template As<F>();
        if (value) field = *value;
        return value != nullptr;
    };
    return (take(fields) && ...);
}

// Order and kinds must match what WriteSnapshot appends for the same mode. Fields that a mode does
// not carry keep their former values.
bool UnpackSnapshot(SyncMode mode, const online::Values& values, NetworkObjectData& state) {
    switch (mode) {
    case SyncMode::None: return false;
    case SyncMode::PositionRotation: return Unpack(values, state.position, state.rotation);
    case SyncMode::RigidbodyPrediction:
        return Unpack(values, state.sendTimestamp, state.position, state.rotation, state.velocity,
                      state.angularVelocity);
    case SyncMode::SimulatedPhysicsPredition:
        return Unpack(values, state.sendTimestamp, state.position, state.rotation);
    }
    return false;
}

} // namespace

DESCRIBE(NetworkingView) {
    c.Base<Component, INetworkingView>();
    c.FIELD(syncMode).FIELD(rigidbodyForwardPrediction).FIELD(myRigidbody);
}

bool NetworkingView::HasIds() const {
    if (myConnection && !serviceView && !ModeHasViews()) Log::Warning("can't recognize connection mode");
    return bool(serviceView);
}

int NetworkingView::viewID() const {
    return HasIds() ? serviceView->viewID() : -1;
}

int NetworkingView::ownerID() const {
    return HasIds() ? serviceView->ownerID() : -1;
}

// Derived from the view's id and not from its present owner, so a transfer of ownership does not
// change it.
int NetworkingView::creatorID() const {
    return serviceView ? ViewIDToOwnerID(serviceView->viewID()) : -1;
}

// With neither a view nor a connection both sides are -1, so an object outside any room counts as
// one's own.
bool NetworkingView::isMine() const {
    return ownerID() == myID();
}

bool NetworkingView::isScene() const {
    return ModeHasViews() ? creatorID() == 0 : ownerID() == sceneObjectPlayerID;
}

// Owner 0 is the room itself, for which the master acts. He controls such an object although
// isMine() is false for him.
bool NetworkingView::isControlledByMe() const {
    int owner = ownerID();
    return owner == 0 ? isMasterClient() : owner == myID();
}

bool NetworkingView::IsInRoom() const {
    return serviceView && serviceView->IsInRoom();
}

void NetworkingView::Initialize(VeltranConnection& connection, std::string path) {
    Initialize(NewOwnView, connection, std::move(path));
}

void NetworkingView::InitializeAsSceneObject(VeltranConnection& connection, std::string path) {
    Initialize(NewSceneView, connection, std::move(path));
}

void NetworkingView::Initialize(int viewID, VeltranConnection& connection, std::string path) {
    templatePath = std::move(path);
    myConnection = &connection;
    if (!ModeHasViews()) return Log::Info("Connection mode not recognized");
    if (viewID < 0) viewID = connection.Client().AddView(viewID == NewSceneView);
    // Without an id no view is attached, and the object remains a local one.
    if (viewID == 0) return;

    // Must precede the first physics step: a client that does not control the object would
    // otherwise send it to the default pose before a snapshot has come.
    FillLastObjectData();
    serviceView = Object().GetOrAdd<VeltranView>();
    serviceView->Attach(connection, viewID, *this);
    // Asked after Attach, since isScene() reads the id from the view.
    if (isScene()) connection.masterClientChanged.Add(this, &NetworkingView::OnMasterClientChanged);
}

void NetworkingView::OnStarted() {
    if (syncMode != SyncMode::RigidbodyPrediction) return;
    FindRigidbody();
    if (!myRigidbody)
        return Log::Error("choosed rigidbody sync method but no rigidbody found on the object", this);
    // Keeps the local simulation from pulling the body away from the poses that its controller
    // sends.
    if (overrideKinematicFlag && serviceView && !isControlledByMe()) myRigidbody->SetKinematic(true);
}

void NetworkingView::OnDestroyed() {
    if (!myConnection || !serviceView) return;
    myConnection->masterClientChanged.Remove(this, &NetworkingView::OnMasterClientChanged);
    myConnection->ViewDestroyed(*this);
}

void NetworkingView::OnMasterClientChanged(const Ref<IPlayer>& master) {
    // All clients hear of the new master, but only the one that has become it gains control.
    if (master->actorID() == myID() && IsInRoom()) gainControl.Raise();
}

void NetworkingView::OnPhysicsStep() {
    // Noted in all modes and before any return; TimeOfPose reckons from it.
    lastStep = GameTime();
    if (syncMode == SyncMode::None || !serviceView) return;
    bool isControlledHere = isControlledByMe();
    switch (syncMode) {
    case SyncMode::None: break;
    case SyncMode::PositionRotation:
        // The controller keeps the stored state fresh, so that the object stays in place if
        // control passes to another client before its first snapshot arrives.
        if (isControlledHere) return FillLastObjectData();
        return setPosition.Raise(lastObjectData);
    case SyncMode::RigidbodyPrediction:
        // A body controlled here is moved by physics alone, so no position is raised for it.
        if (!isControlledHere) PredictRigidbody();
        break;
    case SyncMode::SimulatedPhysicsPredition:
        setPosition.Raise(PredictObjectData());
        // Comes after the raise, so that it records the pose the handlers have just set. That pose
        // and its time are where the controller's next prediction starts, while the others replay
        // from the last snapshot at each step.
        if (isControlledHere) FillLastObjectData();
        break;
    }
}

void NetworkingView::PredictRigidbody() {
    double now = timestamp();
    NetworkObjectData data = lastObjectData;
    if (calculatePhysics) data = calculatePhysics(data, GetLastInputData(now), Clock::StepTime());
    // Counted from the arrival, not from the sending. At 10 m/s, an age of 0.1 s and a forward
    // prediction of 0.05 s put the predicted position 1.5 m ahead.
    double age = now - data.reciveTimestamp;
    data.predictedPosition = data.position;
    // The age turns negative when the game's start sets the clock back, hence the absolute value.
    // Beyond the limit the last known position stands.
    if (std::abs(age) < LongestForecast)
        data.predictedPosition += data.velocity * (float(age) + rigidbodyForwardPrediction);
    setPosition.Raise(data);
}

NetworkObjectData NetworkingView::PredictObjectData() const {
    NetworkObjectData state = lastObjectData;
    if (!calculatePhysics) return state;
    // A span of 0.05 s is replayed in steps of 0.02, 0.02 and 0.01 s. The limit of 1 s means at
    // most 50 steps, and a negative span, after the clock was set back, means none.
    double span = std::min(timestamp() - lastObjectData.sendTimestamp, LongestReplay);
    for (int step = 0; step * ReplayStep < span; ++step) {
        double covered = step * ReplayStep;
        state = PredictNextStep(state, GetLastInputData(lastObjectData.sendTimestamp + covered),
                                float(std::min(span - covered, ReplayStep)));
    }
    return state;
}

NetworkObjectData NetworkingView::PredictNextStep(const NetworkObjectData& state,
                                                  const Ref<NetworkInputData>& input, float seconds) const {
    return calculatePhysics ? calculatePhysics(state, input, seconds) : state;
}

Ref<NetworkInputData> NetworkingView::GetLastInputData(double time) const {
    if (Ref<IPlayer> owner = GetPlayer(ownerID())) {
        const std::vector<Ref<NetworkInputData>>& inputs = owner->input().input();
        // Finds the input in force at that time: with stamps 1.0 and 1.5, a time of 1.2 gives the
        // one of 1.0. The time is narrowed to float like the stamps, so that rounding does not
        // make an input seem later than its own moment.
        auto later =
            std::ranges::find_if(inputs, [&](auto& input) { return input->executeTimestamp > float(time); });
        if (later != inputs.begin()) return *std::prev(later);
    }
    // Made once and then handed out again and again, so calculatePhysics must not change it. Stays
    // null without a factory.
    if (!idleInput && getInputInstance) idleInput = getInputInstance();
    return idleInput;
}

void NetworkingView::FindRigidbody() {
    if (!myRigidbody) myRigidbody = Get<RigidBody>();
}

Vector3 NetworkingView::Position() const {
    return myRigidbody ? myRigidbody->Position() : Transform().Position();
}

Quaternion NetworkingView::Rotation() const {
    return myRigidbody ? myRigidbody->Rotation() : Transform().Rotation();
}

// Leaves the velocities and the time of arrival as they are.
void NetworkingView::FillLastObjectData() {
    lastObjectData.sendTimestamp = float(timestamp());
    lastObjectData.position = Position();
    lastObjectData.rotation = Rotation();
}

// A body stands where its last step has left it, however late the snapshot leaves. Stamped with the moment of
// sending, an even drive would reach the others as a jerky one. So the least lateness counts, and is
// forgotten slowly.
double NetworkingView::TimeOfPose() {
    constexpr double forgetting = 0.003, mostLateness = 0.25; // seconds; the first for each snapshot
    double lead = timestamp() - lastStep;
    // Leads of 5.02, 5.00 and 5.015 s give 5.02, 5.00 and 5.003: a smaller lead counts at once, a
    // larger one is approached by 3 ms a snapshot. The lower bound makes it follow a forward jump
    // of the clock to within 0.25 s.
    clockLead = std::clamp(clockLead.value_or(lead) + forgetting, lead - mostLateness, lead);
    return lastStep + *clockLead;
}

void NetworkingView::WriteSnapshot(online::Values& snapshot) {
    // An inactive object leaves the snapshot empty, which ReadSnapshot passes over because the
    // count does not fit.
    if (!Object().IsActive()) return;
    auto append = [&](const auto&... values) { (snapshot.emplace_back(values), ...); };
    switch (syncMode) {
    case SyncMode::None: return;
    case SyncMode::PositionRotation: return append(Position(), Rotation());
    case SyncMode::RigidbodyPrediction:
        FindRigidbody();
        if (!myRigidbody) return;
        return append(float(TimeOfPose()), Position(), Rotation(), myRigidbody->Velocity(),
                      myRigidbody->AngularVelocity());
    case SyncMode::SimulatedPhysicsPredition:
        return append(float(timestamp()), Transform().Position(), Transform().Rotation());
    }
    Log::Info("Not recognized sync mode", this);
}

void NetworkingView::ReadSnapshot(const online::Values& snapshot) {
    // Works on a copy, so a snapshot that is refused halfway leaves the stored state whole.
    NetworkObjectData state = lastObjectData;
    if (!UnpackSnapshot(syncMode, snapshot, state)) return;
    // Written as a negated comparison so that a NaN speed is refused too.
    if (!IsBelievablePose(state.position, state.rotation) || !(state.velocity.Length() <= FastestObject))
        return;
    // Only after the check, which has ruled out a length near zero.
    state.rotation = state.rotation.Normalized();
    // PredictRigidbody alone reckons from the arrival, so the other modes leave it.
    if (syncMode == SyncMode::RigidbodyPrediction) state.reciveTimestamp = float(timestamp());
    lastObjectData = state;
}

void NetworkingView::NetworkViewSyncDataReceived(const Messages::NetworkViewSyncData& record) {
    lastObjectData.position = record.position;
    lastObjectData.rotation = record.rotation;
    lastObjectData.sendTimestamp = record.timestamp;
    lastObjectData.reciveTimestamp = float(timestamp());
    if (syncMode != SyncMode::RigidbodyPrediction) return;
    lastObjectData.velocity = record.velocity;
    lastObjectData.angularVelocity = record.angularVelocity;
}

void NetworkingView::ResendFullSyncData() {
    if (IsInRoom()) myConnection->Client().Resend(viewID());
}

void NetworkingView::SetNetworkActive(bool active, bool resetPosition) {
    // Takes effect here even outside a room; the message to the others needs one.
    Object().SetActive(active);
    if (!IsInRoom()) return;
    Messages::InternalMessage message;
    message.messageID = ActiveStateMessage;
    message.parameter1 = viewID();
    message.parameter2 = active;
    // Without the two pose values the receiver leaves the object where it is.
    if (active && resetPosition) {
        FillLastObjectData();
        message.parameter3 = lastObjectData.position;
        message.parameter4 = lastObjectData.rotation;
    }
    myConnection->SendInternalMessage(message);
}

void NetworkingView::TakeActiveState(const Messages::InternalMessage& message) {
    const bool* active = message.parameter2.As<bool>();
    // Whoever controls the object does not let others switch it.
    if (!active || isControlledByMe()) return;
    if (const Vector3* position = message.parameter3.As<Vector3>(); position && *active) {
        Quaternion rotation = message.parameter4.Or(Rotation());
        // A pose that cannot be used discards the whole message, the switch to active included.
        if (!IsBelievablePose(*position, rotation)) return;
        if (myRigidbody) {
            myRigidbody->SetPosition(*position);
            myRigidbody->SetRotation(rotation.Normalized());
        } else {
            Transform().SetPose(*position, rotation.Normalized());
        }
        // Otherwise the next physics step would hand out the old state and take the object back.
        FillLastObjectData();
    }
    // Comes last, so that the object appears at its new place and not at the old one first.
    Object().SetActive(*active);
}

} // namespace Nembrio::Networking
