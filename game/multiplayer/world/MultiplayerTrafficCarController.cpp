/*
 * Lets a traffic car be driven by one player and mirrored by the rest, and lets that role change
 * hands. isMineAlready is the role last acted on; OnOwnershipChanged compares it with
 * IsControlledHere() and runs GainControl or LoseControl when they differ. The driving side tells
 * whether the car is active and what its indicators show, and takes pushes from other players'
 * cars, while a copy follows snapshots and messages. The master recycles cars that are long unseen
 * and far from the players, through the traffic manager's queue. A car that is switched off stays
 * in the room and still hears messages.
 */
#include "game/multiplayer/world/MultiplayerTrafficCarController.h"

#include "engine/base/Random.h"
#include "engine/online/RoomClient.h"
#include "engine/physics/RoadWheel.h"
#include "engine/render/DebugDraw.h"
#include "game/common/util/MultiplayerMessageType.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"
#include "game/multiplayer/cars/MultiplayerCollisionChecker.h"
#include "game/multiplayer/cars/RoomCars.h"
#include "game/multiplayer/cars/ViewGroupController.h"
#include "game/multiplayer/session/MultiplayerModule.h"
#include "game/multiplayer/session/RoomMessages.h"
#include "game/multiplayer/session/ViewGroups.h"
#include "game/multiplayer/world/MultiplayerTrafficManager.h"
#include "game/multiplayer/world/RouteFinder.h"
#include "game/multiplayer/world/VisibilityReporter.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/effects/PlayerTransparency.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/world/traffic/TrafficCarAntiRollBar.h"
#include "game/world/traffic/TrafficCarBehaviour.h"
#include "game/world/traffic/TrafficCarBody.h"
#include "game/world/traffic/TrafficCarPaint.h"

namespace Lotmark::Multiplayer {

using namespace engine;
using TrafficSystem::Direction;
using TrafficSystem::Multiplayer::MultiplayerTrafficManager;
namespace Networking = Nembrio::Networking;

DESCRIBE(MultiplayerTrafficCarController) {
    c.Base<NetworkingViewController>();
    c.Order(Hook::PhysicsStep, 10); // after its view has handed out the snapshot
    c.FIELD(behavior).FIELD(drawVisibilityGizmo);
    c.METHOD(RespawnCar).METHOD(SimulateCanDisableCar).METHOD(ToggleOwnership);
}

namespace {

constexpr float recyclingInterval = 0.25f; // seconds
constexpr float reportsLast = 2.5f;        // seconds for which a car counts as seen; they come each second
constexpr double sameCrash = 1;            // seconds
constexpr double rollingTime = 0.7;        // seconds after a push
constexpr float fastestTraffic = 20;       // m/s
constexpr float rollingSpeed = 2;          // m/s; pushed faster, it brakes at once
constexpr float longestReach = 60;         // metres from the player's car, with its trailers
constexpr int carsOfAKind = 5;             // their views follow each other, and one of them wears the livery

// What a car tells of its indicators.
enum Indicators { Dark = 0, TurnsLeft = 1, TurnsRight = 2, Hazard = 3 };

Indicators IndicatorsOf(const TrafficSystem::TrafficCarBehaviour& car) {
    // A crash outranks a turn: a car that crashed while turning left is told as Hazard alone.
    if (car.Crashed) return Hazard;
    return car.dir == Direction::Left ? TurnsLeft : car.dir == Direction::Right ? TurnsRight : Dark;
}

} // namespace

void MultiplayerTrafficCarController::OnCreated() {
    using Self = MultiplayerTrafficCarController;
    SetupRigidbody();
    // Lengthens the limit in IsLongUnseen, so that cars lost from sight together do not fall due
    // together. An offset of 0.4 would turn a limit of 10 s into 10.4 s.
    randomInvisibleOffset = Random::Shared().Value();
    visibilityReporter = Object().GetOrAdd<VisibilityReporter>();
    visibilityReporter->Initialize(view, GetBelow<Renderer>(true));
    // If the report of second 11 is lost between those of 10 and 12, the gap of 2 s is still below
    // 2.5, so a single loss does not make the car unseen.
    behavior->isSeenByOthers = {this, [this] { return visibilityReporter->LastSeenAgo() < reportsLast; }};
    // These reach it also while it is off the road.
    Networking::ObjectInstantiatedEvent.Add(this, &Self::OnInstantiated);
    Networking::masterClientChanged.Add(this, [this](const RoomPlayer&) { OnOwnershipChanged(); });
    Networking::onMessageReceived.Add(this, &Self::OnNetworkMessage);
    Networking::EventRaised.Add(this, &Self::OnEventCall);
    RoomCars::RegisterTrafficCar(this);
}

// Only now it has its view's id. The paint comes first, for the ghost takes that over.
void MultiplayerTrafficCarController::OnInstantiated(Handle<Networking::INetworkingView> made) {
    // The event is raised for other objects of the room as well.
    if (made.Get() != view.Get()) return;
    if (auto paint = Get<TrafficSystem::TrafficCarPaint>())
        paint->Choose(std::size_t(view->viewID()), view->viewID() % carsOfAKind == 0);
    // Sets the first role without GainControl, whose route search and queueing are meant for a car
    // that changes hands.
    SetDriven(IsControlledHere());
    // A new car counts as just seen, or it could be recycled before a first report has had time to
    // come.
    UpdateVisibilityTime();
    UpdateViewGroup();
}

void MultiplayerTrafficCarController::OnStarted() {
    NetworkingViewController::OnStarted();
    // A copy that nobody has told whether it is active asks for it. The answer comes from the
    // player who controls it, through AnnounceActive.
    if (!IsControlledHere() && !knowsActiveState && view->IsInRoom()) {
        Networking::SendMessage(Networking::NetworkTargets::Others,
                                MultiplayerMessageType::NetworkingViewActiveCheck, view->viewID());
    }
}

void MultiplayerTrafficCarController::OnEnabled() {
    // The random start spreads the tests of cars enabled together over the quarter of a second.
    nextRecyclingTest = GameTime() + Random::Shared().Range(0.0f, recyclingInterval);
    if (!visibilityReporter || !view->IsInRoom()) return;
    UpdateVisibilityTime();
    // Only the driving side has something to tell; a copy instead forgets what it had buffered
    // before it was put away.
    if (isMineAlready) return AnnounceActive(true);
    AwaitSnapshots();
}

void MultiplayerTrafficCarController::OnDisabled() {
    Handle<MultiplayerTrafficManager> manager = MultiplayerTrafficManager::Instance();
    if (!manager || !view || !view->IsInRoom()) return;
    // Copies are put away as well, but announcing and queueing are left to the side that drives.
    PutAtRest(MultiplayerTrafficManager::poolPlace, Quaternion::Identity());
    if (!isMineAlready) return;
    AnnounceActive(false);
    manager->Queue(*this);
}

void MultiplayerTrafficCarController::OnDestroyed() {
    if (auto manager = MultiplayerTrafficManager::Instance()) manager->Dismiss(*this);
    RoomCars::UnregisterTrafficCar(*this);
}

void MultiplayerTrafficCarController::OnPhysicsStep() {
    if (!isMineAlready) behavior->Mirror(); // with the velocity that the last step has left
    if (GameTime() < rollsUntil) RollFreely();
    NetworkingViewController::OnPhysicsStep();
    if (!isMineAlready && viewGroupController) viewGroupController->YieldToPlayer(*this, fastestTraffic);
}

// Here nobody stays before it to shove it on, so its brake would swallow the push.
void MultiplayerTrafficCarController::RollFreely() {
    // Pushed to 1.5 m/s, the car has its brake lifted again in each step until rollsUntil; pushed
    // to 3 m/s, it keeps the brake.
    if (behavior->CurrentVelocity() > rollingSpeed) return;
    for (const Handle<RoadWheel>& wheel : behavior->wheelColliders) wheel->SetBrakeTorque(0);
}

bool MultiplayerTrafficCarController::IsOutOfReach() const {
    // A car in view is within reach at whatever distance. If the player has no car of his own, all
    // cars that are not in view are out of reach.
    if (behavior->CarBody() && behavior->CarBody()->isInView) return false;
    Handle<CompoundVehicle> own = PlayersCar::Vehicle();
    return !own || Distance(own->Transform().Position(), myRigidbody->Position()) > longestReach;
}

void MultiplayerTrafficCarController::MoveBody(const SnapshotPlayback::Pose& pose) {
    // Measured before the base call, which moves the body and would leave no distance to compare.
    bool arrives = Distance(myRigidbody->Position(), pose.position) > SnapshotPlayback::teleportDistance;
    if (arrives && behavior->CarBody()) behavior->CarBody()->Appear();
    NetworkingViewController::MoveBody(pose);
}

void MultiplayerTrafficCarController::OnFrame() {
    OnOwnershipChanged(); // a transfer that the server refuses falls back without a word
    TellIndicators();
    if (drawVisibilityGizmo && DebugDraw::isOn) DrawMarks();
    if (GameTime() < nextRecyclingTest) return;
    nextRecyclingTest = GameTime() + recyclingInterval;
    // This regular test is the master's alone, whoever drives the car; with each player testing,
    // several would queue it at once.
    if (Networking::isMasterClient() && CanDisableCar()) Recycle();
}

// Control.

void MultiplayerTrafficCarController::OnOwnershipChanged() {
    // Equal sides mean that nothing has changed. That makes the method cheap enough for each
    // frame, and it does no harm when an event and a frame both report the same change.
    if (IsControlledHere() == isMineAlready || !view->IsInRoom()) return;
    if (isMineAlready) return LoseControl();
    if (MultiplayerTrafficManager::Instance()) GainControl(); // else that asks again when it comes
}

// Changes the role together with the parts that must follow it: behaviour, wheels and anti-roll
// bar work only where the car is driven. A copy starts dark and waits to be told.
void MultiplayerTrafficCarController::SetDriven(bool isDriven) {
    isMineAlready = isDriven;
    behavior->SetEnabled(isDriven);
    for (const Handle<RoadWheel>& wheel : behavior->wheelColliders) wheel->SetEnabled(isDriven);
    if (auto bar = Get<TrafficSystem::TrafficCarAntiRollBar>()) bar->SetEnabled(isDriven);
    if (!isDriven) ShowIndicators(Dark);
}

void MultiplayerTrafficCarController::GainControl() {
    // OnOwnershipChanged has made sure of the manager; calling this without one would follow an
    // empty handle.
    MultiplayerTrafficManager& manager = *MultiplayerTrafficManager::Instance();
    SetDriven(true);
    SetupInitialData();
    ClearBuffer();
    SetPositionSynchronized(true);
    // Must come before the velocity is set, since a kinematic body follows its pose and not its
    // velocity.
    myRigidbody->SetKinematic(false);
    // After a stall it catches up in leaps, and would race on at the speed of the last one.
    myRigidbody->SetVelocity(ClampLength(myRigidbody->Velocity(), fastestTraffic));
    manager.Enlist(*this);
    // A car resting in the pool must not be attached to a route. Half the pool's height divides
    // the two: with a pool at -100, a car at -3 is on the road and one at -99 is not.
    bool isOnRoad =
        Object().IsActive() && myRigidbody->Position().y > MultiplayerTrafficManager::poolPlace.y / 2;
    if (isOnRoad && TrafficSystem::Multiplayer::RouteFinder(manager).Attach(*behavior))
        return AnnounceActive(true); // for one who has asked in vain meanwhile
    // With no route to follow, the car is taken off and queued. This is done here besides
    // OnDisabled, because the car may have been inactive all along.
    manager.DisableEntity(*behavior);
    AnnounceActive(false);
    manager.Queue(*this);
}

void MultiplayerTrafficCarController::LoseControl() {
    // Comes first, so that LetGo and what follows meet a car that is no longer driven here.
    SetDriven(false);
    behavior->LetGo();
    // Otherwise this player's manager would go on handling a car that somebody else drives now.
    if (auto manager = MultiplayerTrafficManager::Instance()) manager->Dismiss(*this);
    AwaitSnapshots();
}

void MultiplayerTrafficCarController::AwaitSnapshots() {
    SetupInitialData();
    // Snapshots from before the change would make the playback start from a place the car has long
    // left.
    ClearBuffer();
    SetPositionSynchronized(false);
}

void MultiplayerTrafficCarController::ChangeOwnershipTo(int newOwner) {
    if (!view->IsInRoom()) return;
    Networking::Client()->Transfer(view->viewID(), newOwner);
    // Acts on the new role at once where the client already shows it, without waiting for the
    // event or the next frame.
    OnOwnershipChanged();
}

void MultiplayerTrafficCarController::ToggleOwnership() {
    // Takes the first player listed who is not the owner; alone in the room, there is nobody to
    // give it to.
    auto other = std::ranges::find_if(Networking::players(), [&](const RoomPlayer& player) {
        return player->actorID() != view->ownerID();
    });
    if (other == Networking::players().end()) return;
    if (IsControlledHere()) return ChangeOwnershipTo((*other)->actorID());
    // Sent to everybody, since only the driving side can hand the car over: OnEventCall there
    // reads the pair as view and new owner.
    RoomMessages::RaiseEvent(std::uint8_t(MultiplayerMessageType::ToggleOwnershipCode),
                             Value::Ints{view->viewID(), (*other)->actorID()}, online::Target::All());
}

// Recycling.

bool MultiplayerTrafficCarController::IsLongUnseen() const {
    return visibilityReporter->LastSeenAgo() > DisableWhenInvisibleTime + randomInvisibleOffset;
}

bool MultiplayerTrafficCarController::IsNearPlayer() const {
    // Relies on a manager being there, so CanDisableCar has to ask for one before it calls this.
    float reach = MultiplayerTrafficManager::Instance()->Config()->despawnDistance;
    return std::ranges::any_of(RoomCars::Cars(), [&](const RoomCars::Car& car) {
        // One car within the distance is enough, and a car exactly at the limit still counts as
        // near.
        return car && Distance(car->myRigidbody->Position(), myRigidbody->Position()) <= reach;
    });
}

bool MultiplayerTrafficCarController::CanDisableCar() const {
    // The order matters twice: the cheap test of time comes first, and the manager is checked
    // before IsNearPlayer uses it.
    return IsLongUnseen() && MultiplayerTrafficManager::Instance() && !IsNearPlayer();
}

void MultiplayerTrafficCarController::SimulateCanDisableCar() {
    // Skips the conditions, so that recycling can be tried on a car in plain sight.
    Recycle();
}

// It leaves the road at once: by the time that the queue reaches it, somebody might be looking.
void MultiplayerTrafficCarController::Recycle() {
    Handle<MultiplayerTrafficManager> manager = MultiplayerTrafficManager::Instance();
    if (!manager) return;
    // Begins the unseen time anew. Without this CanDisableCar would stay true, and the car would
    // be queued again at the next test, a quarter of a second later.
    UpdateVisibilityTime();
    // A car that another player drives is only queued, for its simulation is not running here.
    if (isMineAlready) manager->DisableEntity(*behavior);
    manager->Queue(*this);
}

void MultiplayerTrafficCarController::RespawnCar() {
    if (IsControlledHere()) return Recycle();
    // The player who drives the car gets this in OnEventCall and calls RespawnCar himself, where
    // the first branch recycles it.
    RoomMessages::RaiseEvent(std::uint8_t(MultiplayerMessageType::RespawnCode), view->viewID(),
                             online::Target::Others());
}

void MultiplayerTrafficCarController::UpdateVisibilityTime() {
    visibilityReporter->visibleLastTime = Networking::timestamp();
}

void MultiplayerTrafficCarController::DrawMarks() const {
    constexpr float size = 0.3f; // metres
    Handle<MultiplayerTrafficManager> manager = MultiplayerTrafficManager::Instance();
    if (!manager) return;
    for (const RoomCars::Car& car : RoomCars::Cars()) {
        if (car) DebugDraw::Sphere(car->Transform().Position(), manager->Config()->despawnDistance);
    }
    // The left ball is for sight, the right one for distance. Both green means that CanDisableCar
    // would agree; yellow is a car seen at the moment, red on the left one seen not long ago.
    Color sight = IsLongUnseen()                          ? Color::Green()
                  : visibilityReporter->currentVisibility ? Color::Yellow()
                                                          : Color::Red();
    DebugDraw::Sphere(Transform().ToWorld({-size, 3, 0}), size, sight);
    DebugDraw::Sphere(Transform().ToWorld({size, 3, 0}), size,
                      IsNearPlayer() ? Color::Red() : Color::Green());
}

// View groups.

void MultiplayerTrafficCarController::UpdateViewGroup() {
    if (!InitializeViewGroup()) return;
    viewGroupController->UpdateVisibility();
    // The collision state is true for a solid car while the parameter asks for a ghost, hence the
    // negation.
    SetTrafficCollisionLayers(!viewGroupController->collisionController->GetCollisionState());
    SetNoticeable(viewGroupController->IsVisible());
}

bool MultiplayerTrafficCarController::InitializeViewGroup() {
    // The set-up below runs once, or the handlers would be added again with each update. If the
    // component is missing, the next call looks for it again.
    if (viewGroupController) return true;
    viewGroupController = Get<ViewGroupController>();
    if (!viewGroupController) {
        Nembrio::Log::WarningFormat("'{0}' view {1} don't have ViewGroupController attached!",
                                    Object().Name(), view->viewID());
        return false;
    }
    // Kept before SetTrafficCollisionLayers overwrites them for a ghost; a car that turns solid
    // again gets exactly these back.
    trafficCrashLayer = behavior->crashLayer;
    trafficPlayerLayer = behavior->playerLayer;
    viewGroupController->Initialize();
    // Added after Initialize, so a state set in there is not heard; UpdateViewGroup applies it by
    // hand right afterwards.
    viewGroupController->collisionController->SetTransparent.Add(
        this, [this](bool isGhost, bool) { SetTrafficCollisionLayers(isGhost); });
    viewGroupController->transparencyController->MeshVisibilityChanged.Add(
        this, &MultiplayerTrafficCarController::SetNoticeable);
    // Asked anew at each call, so it follows the view group without being told of changes.
    behavior->isAudioOn = {this, [this] { return viewGroupController->IsVisible(); }};
    return true;
}

// In this player's mission the ghosts of players are of that mission, and no concern of the town's traffic.
// The wheels stand on what their layer meets.
void MultiplayerTrafficCarController::SetTrafficCollisionLayers(bool isGhost) {
    LayerMask ghostPlayers =
        viewGroupController->ViewCanShow() ? LayerMask::Of({"VehicleCollisionFree"}) : LayerMask::None();
    // A ghost in a view that can be shown minds ghost players, ghost traffic and the room's
    // people; in one that cannot, the players drop out and playerLayer is empty.
    behavior->crashLayer =
        isGhost ? ghostPlayers | LayerMask::Of({"TrafficCarGhost", "RoomPeople"}) : trafficCrashLayer;
    behavior->playerLayer = isGhost ? ghostPlayers : trafficPlayerLayer;
    // The wheels are objects of their own and do not follow when the body's layer changes, so they
    // copy whatever it is now.
    for (const Handle<RoadWheel>& wheel : behavior->wheelColliders)
        wheel->Object().SetLayer(Object().Layer());
}

void MultiplayerTrafficCarController::SetNoticeable(bool isNoticeable) {
    behavior->engineAudio.IsVisible = isNoticeable;
    if (behavior->minimapMarker) behavior->minimapMarker->SetActive(isNoticeable);
}

// Messages and events.

// Whoever hears it takes the car for dark, until he is told otherwise.
void MultiplayerTrafficCarController::AnnounceActive(bool active) {
    // Silent for a copy. Callers may therefore ask freely, and a question to the whole room is
    // answered by the driving side alone.
    if (!IsControlledHere() || !view->IsInRoom()) return;
    Networking::SendMessage(Networking::NetworkTargets::Others, true,
                            MultiplayerMessageType::NetworkingViewActive, view->viewID(), active);
    // With Dark noted as the last thing told, a car that is turning left sends its indicator
    // again, and a dark one sends nothing more.
    toldIndicators = Dark;
    if (active) TellIndicators();
}

void MultiplayerTrafficCarController::TellIndicators() {
    if (!isMineAlready || !view->IsInRoom()) return;
    const int indicators = IndicatorsOf(*behavior);
    // The new state is stored and the old one compared in one go, so a message leaves on a change
    // and not in each frame.
    if (std::exchange(toldIndicators, indicators) == indicators) return;
    Networking::SendMessage(Networking::NetworkTargets::Others, true,
                            MultiplayerMessageType::TrafficCarIndicators, view->viewID(), indicators);
}

void MultiplayerTrafficCarController::ShowIndicators(int indicators) {
    // Writes the two fields that IndicatorsOf reads, so TurnsRight arrives as direction Right
    // without a crash. Hazard carries no direction, and an unknown number leaves the car dark.
    behavior->Crashed = indicators == Hazard;
    behavior->dir = indicators == TurnsLeft    ? Direction::Left
                    : indicators == TurnsRight ? Direction::Right
                                               : Direction::None;
}

void MultiplayerTrafficCarController::OnNetworkMessage(int id, const Value& first, const Value& second,
                                                       const Value& third) {
    using Type = MultiplayerMessageType;
    if (id == int(Type::CollisionMessage) && third == Value(int(MultiplayerCarController::WithTrafficCar))) {
        // One vector carries both view ids, the sender's in x and the car that was hit in y. The
        // bound on x keeps the conversion to int defined, and NaN fails it too.
        Vector2 senderAndHit = first.Or(Vector2());
        if (senderAndHit.y == float(view->viewID()) && std::abs(senderAndHit.x) < 1e9f &&
            second.As<Vector3>())
            TakeImpulse(int(senderAndHit.x), second.Or(Vector3()));
    }
    // The messages below have a view id in front; anything else reads as -1 and is dropped.
    if (first.Or(-1) != view->viewID()) return;
    if (id == int(Type::NetworkingViewActiveCheck)) AnnounceActive(Object().IsActive());
    if (id == int(Type::NetworkingViewActive) && second.As<bool>() && !IsControlledHere()) {
        // The role has to be settled before the car is switched. If isMineAlready were still true,
        // SetActive would make OnEnabled or OnDisabled announce the state back to the room, and
        // OnDisabled would queue the car besides.
        OnOwnershipChanged();
        knowsActiveState = true;
        ShowIndicators(Dark);
        Object().SetActive(second.Or(false));
    }
    if (id == int(Type::TrafficCarIndicators) && !IsControlledHere()) ShowIndicators(second.Or(int(Dark)));
}

// The own car has given its push by touch. Another's may be a ghost here only because this player is away.
void MultiplayerTrafficCarController::TakeImpulse(int senderViewID, const Vector3& impulse) {
    RoomCars::Car sender = RoomCars::GetCarByView(senderViewID);
    // The push is worked out only where the car is driven; the copies see its effect through the
    // snapshots.
    if (!isMineAlready || !Object().IsActive() || !sender || sender->IsMine()) return;
    bool isAway = viewGroupController && !viewGroupController->ViewCanShow();
    if (sender->viewGroup != ViewGroups::LobbyHash || !(sender->IsSolid() || isAway)) return;
    auto last = collisionTimes.find(senderViewID);
    // Touching cars report again and again. After a push at 10.0, one from the same sender at 10.6
    // is dropped and one at 11.2 counts. The times are kept for each sender, so two cars can hit
    // within the same second.
    if (last != collisionTimes.end() && GameTime() - last->second <= sameCrash) return;
    if (!sender->Push(*myRigidbody, impulse)) return;
    // Noted only after Push has accepted the impulse, so a refused one does not block the next.
    collisionTimes[senderViewID] = GameTime();
    // OnPhysicsStep calls RollFreely until then, so that the brake does not end the push at once.
    rollsUntil = GameTime() + rollingTime;
    behavior->Hit();
}

void MultiplayerTrafficCarController::OnEventCall(std::uint8_t code, const Value& content, int) {
    using Type = MultiplayerMessageType;
    // Each player has this car, but a request is for the one who drives it.
    if (!isMineAlready) return;
    if (Type(code) == Type::RespawnCode && content == Value(view->viewID())) return RespawnCar();
    if (Type(code) != Type::ToggleOwnershipCode || MultiplayerModule::Config().onlyMasterControlTraffic)
        return;
    const auto* viewAndActor = content.As<Value::Ints>();
    // The content comes from another player, so its type and length are checked before the two
    // numbers are read.
    if (!viewAndActor || viewAndActor->size() != 2 || viewAndActor->front() != view->viewID()) return;
    // The chosen player may have left while the event was on its way; then the car stays where it
    // is.
    if (Networking::GetPlayer(viewAndActor->back())) ChangeOwnershipTo(viewAndActor->back());
}

} // namespace Lotmark::Multiplayer
