/*
 * Runs one car of a networked room, both for the player who owns it and as a copy for the others.
 * OnStarted picks the role: the own car sends its controls, pauses, new places and crashes, while
 * a copy gets a name sign, takes its lamps from the received input and has its velocity predicted.
 * OnFrame tells the own car by headLights, which only StartOwnCar sets. A contact becomes a
 * message, and OnNetworkCollision turns such a message into a limited push on the own car. View
 * groups decide which cars are solid, so they are refreshed after a car has been put somewhere
 * else.
 */
#include "game/multiplayer/cars/MultiplayerCarController.h"

#include "engine/physics/Contact.h"
#include "engine/physics/Queries.h"
#include "engine/scene/Template.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IDataService.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/common/util/MultiplayerMessageType.h"
#include "game/controls/PlayerInput.h"
#include "game/controls/TouchScreenCarController.h"
#include "game/multiplayer/cars/MultiplayerCarControllerInput.h"
#include "game/multiplayer/cars/MultiplayerCollisionChecker.h"
#include "game/multiplayer/cars/MultiplayerTrailer.h"
#include "game/multiplayer/cars/RoomCars.h"
#include "game/multiplayer/cars/ViewGroupController.h"
#include "game/multiplayer/session/MultiplayerModule.h"
#include "game/multiplayer/session/MultiplayerSpawnHelper.h"
#include "game/multiplayer/world/MultiplayerTrafficCarController.h"
#include "game/screens/signs/PlayerInGameCanvas.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/EndGameAnimation.h"
#include "game/vehicles/effects/PlayerTransparency.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/entities/Trailer.h"
#include "game/vehicles/physics/DrivingProperties.h"
#include "game/world/gps/GPSPlayerCar.h"
#include "game/world/roads/SpawnPoint.h"

namespace Lotmark::Multiplayer {

using namespace engine;
using Kordyn::DrivingProperties;
using Nembrio::Log;
namespace Networking = Nembrio::Networking;

DESCRIBE(MultiplayerCarController) {
    c.Base<NetworkingViewController>().FIELD(trailersCount).FIELD(respawnOverlapMask);
    c.FIELD(collisionImpulseModifier).FIELD(brakeVelocityModifier);
}

namespace {

constexpr double collisionPause = 1; // seconds in which a second report is about the same crash
constexpr double freeRoll = 2;       // seconds after a push
constexpr double shovesLast = 20;    // seconds for which they are remembered
constexpr int idCheckFrames = 30;
constexpr float saloonHeight = 1.5f; // metres

} // namespace

// Climbs to the networking view and searches down again from there, so a part that does not lie
// below the controller itself still finds it. Null where no view is above the part.
Handle<MultiplayerCarController> MultiplayerCarController::Of(SceneObject& part) {
    auto whole = part.GetAbove<Networking::NetworkingView>();
    return whole ? whole->GetBelow<MultiplayerCarController>() : nullptr;
}

void MultiplayerCarController::OnStarted() {
    NetworkingViewController::OnStarted();
    if (!view || !view->IsInRoom()) return;
    // The ids are stored before either role starts: CreatePlayerName looks the owner up by
    // ownerID, and OnDestroyed unregisters only with a viewID of 0 or more.
    viewID = view->viewID();
    ownerID = view->ownerID();
    cachedNetworkId = Networking::myID();
    // An own object without a CompoundVehicle gets neither role, but is registered like the
    // others.
    if (!IsMine())
        StartRemoteCar();
    else if (Get<CompoundVehicle>())
        StartOwnCar();
    RoomCars::RegisterCar(this);
}

void MultiplayerCarController::OnFrame() {
    if (!headLights || !view->IsInRoom()) return;
    ExecuteInput();
    if (RecordLastPosition) RecordLastPosition(myRigidbody->Position(), myRigidbody->Rotation());
    // Looked at every 30th frame, about twice a second at 60 frames. An id other than the one
    // taken in OnStarted ends the connection.
    if (Clock::FrameCount() % idCheckFrames != 0 || Networking::myID() == cachedNetworkId) return;
    Log::Warning("## MyID != cachedNetworkID -> Disconnect ###");
    Networking::Disconnect();
}

// In a room of one the car waits for him as it is.
void MultiplayerCarController::OnPaused(bool isPaused) {
    if (!view || !view->IsInRoom()) return;
    // This stands before the ownership test, so copies of other players' cars are stopped here as
    // well; the message below goes out for the own car alone.
    if (isPaused && myRigidbody && !Networking::offlineMode) myRigidbody->SetVelocity({});
    if (!IsMine()) return;
    carIsPaused = isPaused;
    Networking::SendMessage(Networking::NetworkTargets::Others, true,
                            MultiplayerMessageType::ApplicationPausedMessage, viewID, isPaused);
}

void MultiplayerCarController::OnDestroyed() {
    latches.clear();
    if (viewID >= 0) RoomCars::UnregisterCar(*this);
    // The list is emptied before the loop, so nothing that the destroy calls set off can change it
    // while it is being walked. Only trailers still in the room and owned here are removed.
    for (const auto& trailer : std::exchange(boundViews, {})) {
        if (trailer && trailer->IsInRoom() && trailer->isMine())
            RoomCars::SendDestroyNetworkObject(&trailer->Object());
    }
}

// The own car.

void MultiplayerCarController::StartOwnCar() {
    leftBlinkers = DrivingProperties::LeftBlinkers();
    rightBlinkers = DrivingProperties::RightBlinkers();
    emergencyLights = DrivingProperties::EmergencyLights();
    headLights = DrivingProperties::HeadLights();
    driver = Get<Kordyn::CarController>();
    // Needed before KeepTrue is called, because its handlers read this property.
    isEndGameAnimationPlaying = Core::Data()->GetTemporaryProperty<bool>(
        OrbitingFollowCamera::EndGameAnimation::IsPlayingPropertyKey);
    KeepTrue(DrivingProperties::CanDrive());
    KeepTrue(DrivingProperties::Seatbelts());
    GameplayEvents::LevelLoaded.Add(this, [this] { hasArrived = Moment::isLevelNew; });
    // The checker can be had only once the view group is initialized; without it, arrival in a new
    // level is the one reason to queue up. Queueing comes before RestoreIfClear, so that the new
    // place is the one examined.
    GameplayEvents::GameStarted.Add(this, [this] {
        auto checker = InitializeViewGroup() ? viewGroupController->collisionController : nullptr;
        // Who only changes his car stays where he is, unless the new one reaches into another.
        if (hasArrived || (checker && checker->InCollisionState())) QueueUp();
        if (checker) checker->RestoreIfClear();
    });
}

// From the first time that it is true. The animation of a failure may hold the car all the same, and the
// car that follows this one begins with its own values.
void MultiplayerCarController::KeepTrue(Flag property) {
    // The handler starts from the present value and remembers the first true. After false, true,
    // false, the third call finds wasTrue set and writes true back. That write may call the
    // handler again, but with true, so it goes no further.
    auto latch = [this, kept = property.Get(), wasTrue = property->Value()](const bool& value) mutable {
        wasTrue |= value;
        Handle<CompoundVehicle> driven = PlayersCar::Vehicle();
        bool isDriven = driven && &driven->Object() == &Object();
        if (wasTrue && !value && isDriven && !isEndGameAnimationPlaying->Value()) kept->SetValue(true);
    };
    latches.push_back(property->ValueChanged.Add({this, latch}));
}

void MultiplayerCarController::ExecuteInput() {
    const Steering::PlayerInput& pedals = Steering::PlayerInput::Instance();
    MultiplayerCarControllerInput input;
    input.braking = driver->brakeKey; // the brake pedal drives it backwards, too
    input.accelerate = pedals.Throttle() > 0;
    input.leftBlinker = leftBlinkers->Value();
    input.rightBlinker = rightBlinkers->Value();
    if (pedals.ReverseSteering->Value()) std::swap(input.leftBlinker, input.rightBlinker); // as he sees it
    input.emergencyLight = emergencyLights->Value();
    // Each setting other than 0 goes out as on, so a switch between two of them sends nothing by
    // itself.
    input.headLights = headLights->Value() != 0;
    int packed = input.GetCompressedInput();
    // Controls are sent only when the packed value differs from the last one told: a brake held
    // for 100 frames makes one message, and its release another.
    if (std::exchange(toldInput, packed) == packed) return;
    // Filled from the packed value, so that what is sent is exactly what was compared.
    auto sent = Make<MultiplayerCarControllerInput>();
    sent->DecompressInput(packed);
    Networking::AddInput(sent);
}

Vector3 MultiplayerCarController::CastAtPosition(const Vector3& position) {
    // The ray starts 2 m higher, so a point slightly under the ground still finds the surface. For
    // a height of 10 it searches from 12 down to -38; without a hit the position comes back
    // unchanged.
    constexpr float above = 2, reach = 50; // metres
    const QueryFilter ground = {.layers = LayerMask::Of({"Chanks"}), .triggers = false};
    RayHit hit;
    return Raycast(position + Vector3::Up() * above, -Vector3::Up(), reach, ground, hit) ? hit.point
                                                                                         : position;
}

void MultiplayerCarController::RespawnCar() {
    Handle<CompoundVehicle> vehicle = Get<CompoundVehicle>();
    if (!vehicle || !IsMine()) return;
    Vector3 position = myRigidbody->Position();
    // Only the heading is kept, so an overturned car comes back on its wheels. If no free spawn
    // point is found, it is set upright where it is.
    Quaternion rotation = Quaternion::Euler(0, myRigidbody->Rotation().Angles().y, 0);
    if (auto point =
            MultiplayerSpawnHelper::GetCollisionFreeSpawnPoint(position, respawnOverlapMask, myRigidbody)) {
        position = point->Position();
        rotation = Quaternion::Euler(point->data->cachedGlobalRotation);
    }
    // The vehicle has to be placed before AnnouncePlace, which sends the position and rotation
    // read from the body.
    vehicle->PlaceAt(CastAtPosition(position), rotation);
    if (auto guided = Get<TrafficSystem::GPS::GPSPlayerCar>()) guided->OnStopRewind(); // routes anew
    AnnouncePlace();
}

void MultiplayerCarController::QueueUp() {
    Handle<CompoundVehicle> vehicle = Get<CompoundVehicle>();
    if (!vehicle || !IsMine() || !Moment::isOpenWorld) return;
    Vector3 position = myRigidbody->Position();
    Quaternion rotation = myRigidbody->Rotation();
    Vector3 place = MultiplayerSpawnHelper::PlaceBesideOthers(position, rotation);
    // The same position in return means that there is no need to move, so neither a placement nor
    // a message follows.
    if (place == position) return;
    vehicle->PlaceAt(place, rotation);
    AnnouncePlace();
}

void MultiplayerCarController::AnnouncePlace() {
    if (!IsMine()) return;
    UpdateViewGroup(); // it may have come down inside another
    Networking::SendMessage(Networking::NetworkTargets::Others, MultiplayerMessageType::RespawnMessage,
                            viewID, myRigidbody->Position(), myRigidbody->Rotation());
}

void MultiplayerCarController::OnCarPaused(bool isPaused) {
    if (auto steered = Get<Steering::TouchScreenCarController>()) steered->canDrive = !isPaused;
}

// Another player's car.

void MultiplayerCarController::StartRemoteCar() {
    // The prediction is also the way in for the lamps, since it is handed the owner's input along
    // with the movement data.
    view->calculatePhysics = {this, &MultiplayerCarController::AddAccelerationPrediction};
    for (const Handle<RigidBody>& body : view->Object().GetAllBelow<RigidBody>()) {
        if (auto model = body->Object().Child("Model")) model->SetLayer(Layers::Find("OtherCarParts"), true);
    }
    CreatePlayerName();
}

void MultiplayerCarController::CreatePlayerName() {
    RoomPlayer owner = Networking::GetPlayer(ownerID);
    // An owner who can no longer be found gives no template, and the car stays without a sign.
    Ref<Template> source = owner ? resources.Load<Template>(PlayerInGameCanvas::templatePath) : nullptr;
    if (auto tag = source ? source->Create(&SignHolder())->Get<PlayerInGameCanvas>() : nullptr)
        tag->InitializePlayerCanvas(owner);
}

SceneObject& MultiplayerCarController::SignHolder() {
    // Made on first use and kept, so the visibility handler below is added only once.
    if (signHolder) return *signHolder;
    signHolder = Object().CreateChild("Signs");
    // The signs rise by what the car has above a saloon's height: a box with its top at 3.5 m
    // lifts them by 2 m, one at 1.2 m leaves them at 0.
    if (auto checker = Get<MultiplayerCollisionChecker>())
        signHolder->Transform().SetLocalPosition(
            {0, std::max(checker->boxCastBounds.Max().y - saloonHeight, 0.0f), 0});
    if (auto looks = Get<PlayerTransparency>()) {
        // The event tells only of later changes, so the present state is applied first.
        signHolder->SetActive(looks->IsMeshVisible());
        looks->MeshVisibilityChanged.Add(this, [this](bool isVisible) { signHolder->SetActive(isVisible); });
    }
    return *signHolder;
}

Networking::NetworkObjectData
MultiplayerCarController::AddAccelerationPrediction(const Networking::NetworkObjectData& data,
                                                    const Ref<Networking::NetworkInputData>& input, float) {
    // Missing input, or input of another type, leaves the lamps as they were, and the braking
    // factor below goes on using them.
    if (auto* told = dynamic_cast<const MultiplayerCarControllerInput*>(input.Get()))
        lamps = {told->braking, told->leftBlinker, told->rightBlinker, told->emergencyLight,
                 told->headLights};
    Networking::NetworkObjectData predicted = data;
    // Only the copy is changed. With a modifier of 0.5, a received velocity of 20 is predicted as
    // 10 while the owner brakes.
    if (lamps.braking) predicted.velocity *= brakeVelocityModifier;
    return predicted;
}

void MultiplayerCarController::OnRespawnReceived(const Vector3& position, const Quaternion& rotation) {
    if (IsControlledHere()) return;
    // Buffered movement belongs to the old place, so it is dropped before the car is put down at
    // the new one.
    ClearBuffer();
    PutAtRest(position, rotation);
    UpdateViewGroup(); // it may have come down inside another
}

void MultiplayerCarController::AdjustBehaviour(const Quaternion& tuning) {
    // The quaternion only carries four numbers, of which y is not used. Its dot product with
    // itself sums their squares, so one infinite or undefined component, even y, is enough to
    // refuse the whole set.
    if (!view || !std::isfinite(Dot(tuning, tuning))) return;
    view->rigidbodyForwardPrediction = tuning.x;
    collisionImpulseModifier = tuning.z;
    brakeVelocityModifier = tuning.w;
}

// Collisions.

void MultiplayerCarController::OnContactEnter(const Contact& contact) {
    // Each client reports contacts of its own car only, so a crash between two players can be
    // reported from both sides.
    if (!contact.body || !IsMine() || !MultiplayerModule::Config().simulatePlayerPhysics) return;
    Vector3 impulse = contact.impulse * collisionImpulseModifier;
    auto other = contact.body->GetAbove<Networking::NetworkingView>();
    // The limit is itself a square and is held against the impulse after scaling, so the modifier
    // also shifts which crashes are reported. Contacts within the same view are left out.
    if (impulse.LengthSquared() < SqrCollisionForceLimit || !other || other == view) return;
    bool isPlayers = bool(other->GetBelow<MultiplayerCarController>());
    if (!isPlayers && !other->GetBelow<MultiplayerTrafficCarController>()) return;

    // The impulse has to point from this car to the other. With the other 4 m ahead at (0, 0, 4)
    // and an impulse of (0, 0, -300), the product is -1200 and the impulse is turned to (0, 0,
    // 300).
    if (Dot(contact.body->Position() - myRigidbody->Position(), impulse) < 0) impulse = -impulse;
    // The view ids travel as floats, which hold whole numbers exactly up to 16777216.
    Networking::SendMessage(Networking::NetworkTargets::All, true, MultiplayerMessageType::CollisionMessage,
                            Vector2{float(viewID), float(other->viewID())}, impulse,
                            int(isPlayers ? WithPlayersCar : WithTrafficCar));
    // Noted on this side too, so that the other player's report of the same crash does not push
    // this car as well.
    if (isPlayers) collisionTimes[other->viewID()] = Networking::timestamp();
}

void MultiplayerCarController::OnNetworkCollision(const Vector3& impulse, int senderViewID) {
    auto sender = RoomCars::GetCarByView(senderViewID);
    // Only the owner's machine moves a car, and only when both cars are solid here; a ghost
    // neither gives nor takes a push.
    if (!IsMine() || !IsSolid() || !sender || !sender->IsSolid() || sender.Get() == this) return;
    double now = Networking::timestamp();
    auto last = collisionTimes.find(senderViewID);
    // After a crash at 12.0 a report at 12.8 is dropped and one at 13.1 counts. The absolute value
    // also covers a stored time that is later than the present one.
    if (last != collisionTimes.end() && std::abs(now - last->second) <= collisionPause) return;
    if (!sender->Push(*myRigidbody, impulse)) return;
    // The time is noted only after a push has really been given, so a refused one does not block
    // the next report.
    NetworkingCrashTime = collisionTimes[senderViewID] = now;
    Start(RollFreely());
}

// Here no car stays behind it to shove it on, so the brake that holds a standing car would swallow the push.
Routine MultiplayerCarController::RollFreely() {
    // The exchange releases the brake and tells whether it was on. A second push during the roll
    // finds it off and leaves, so with pushes at 0 and 1.5 seconds the brake is back at 2.
    if (!driver || !std::exchange(driver->autoHandBrake, false)) co_return;
    co_await Seconds(freeRoll);
    // The driver may have gone during the wait.
    if (driver) driver->autoHandBrake = true;
}

bool MultiplayerCarController::Push(RigidBody& body, const Vector3& impulse) const {
    if (!myRigidbody || body.IsKinematic() || !std::isfinite(impulse.LengthSquared())) return false;
    // The distance is measured from this car as it stands here, so a report from a car that is not
    // near on this machine moves nothing.
    if (Distance(myRigidbody->Position(), body.Position()) > pushReach) return false;
    // An impulse divided by the mass is a change of speed, so this caps the speed gained whatever
    // the weight. If mostPushedSpeed were 5, a body of 1000 kg would take at most 5000, and an
    // impulse of 8000 would be shortened to that in the same direction.
    float most = mostPushedSpeed * body.Mass();
    body.AddImpulse(impulse.Length() > most ? impulse.Normalized() * most : impulse);
    return true;
}

void MultiplayerCarController::OnPhysicsStep() {
    constexpr float fastest = 50; // m/s
    NetworkingViewController::OnPhysicsStep();
    if (!IsControlledHere() && viewGroupController) viewGroupController->YieldToPlayer(*this, fastest);
}

bool MultiplayerCarController::BearsShoves() const {
    constexpr int most = 3;
    // After shoves at 0, 5 and 10 seconds the answer is no until more than 20 seconds have passed
    // since the last, that is after 30.
    return shoves < most || GameTime() - lastShove > shovesLast;
}

void MultiplayerCarController::NoteShove() {
    // The old count is dropped before lastShove is overwritten, as the gap could not be told
    // afterwards. BearsShoves only asks and leaves the count alone.
    if (GameTime() - lastShove > shovesLast) shoves = 0;
    ++shoves;
    lastShove = GameTime();
}

// View groups.

bool MultiplayerCarController::IsSolid() const {
    // Until InitializeViewGroup has found its controller, the car counts as not solid.
    return viewGroupController && viewGroupController->collisionController->GetCollisionState();
}

bool MultiplayerCarController::InitializeViewGroup() {
    // Callers may come in any order and as often as they like: the first success is kept, while a
    // failure is logged and tried again at the next call.
    if (viewGroupController) return true;
    viewGroupController = Get<ViewGroupController>();
    if (viewGroupController)
        viewGroupController->Initialize();
    else
        Log::WarningFormat("'{0}' view {1} don't have ViewGroupController attached!", Object().Name(),
                           viewID);
    return bool(viewGroupController);
}

void MultiplayerCarController::OnViewGroupChanged(int group) {
    viewGroup = group;
    if (!InitializeViewGroup()) return;
    viewGroupController->SetViewGroup(group);
    // Comes after the group is set, because it asks the controller whether the car can show.
    TouchOnlyOwnGroup();
}

void MultiplayerCarController::UpdateViewGroup() {
    if (!InitializeViewGroup()) return;
    viewGroupController->UpdateVisibility();
    TouchOnlyOwnGroup();
}

// A ghost from another level must neither throw the cones of this one, nor be stopped by its walls, nor keep
// a car from turning solid.
void MultiplayerCarController::TouchOnlyOwnGroup() {
    if (IsControlledHere()) return;
    // Both callers have made sure of viewGroupController. The loop covers every body below the
    // view, not just the car's own.
    bool isHere = viewGroupController->ViewCanShow();
    for (const Handle<RigidBody>& body : view->Object().GetAllBelow<RigidBody>()) body->SetCollisions(isHere);
}

void MultiplayerCarController::OnRewindingChanged(bool isRewinding) {
    // A repeated report of the same state ends here, so the check for room below runs only when a
    // rewind has really ended.
    if (!InitializeViewGroup() || viewGroupController->IsRewinding() == isRewinding) return;
    viewGroupController->SetRewinding(isRewinding);
    if (!isRewinding && IsMine()) viewGroupController->collisionController->RestoreIfClear();
}

// Trailers.

bool MultiplayerCarController::BindTrailer(MultiplayerTrailer& trailer) {
    std::vector<Handle<Trailer>> trailers = view->Object().GetAllBelow<Trailer>(true);
    // The id is an index into the trailers below the car's view: with two of them 0 and 1 are
    // valid, -1 and 2 are not.
    if (trailer.trailerId < 0 || trailer.trailerId >= std::ssize(trailers)) {
        Log::ErrorFormat("## Car viewId: '{0}' has {1} trailer(s), but we try access to index '{2}'", viewID,
                         trailers.size(), trailer.trailerId);
    } else if (Handle<RigidBody> body = trailers[trailer.trailerId]->Get<RigidBody>()) {
        trailer.Bind(this, body);
        // Remembered so that OnDestroyed can take the trailer out of the room together with the
        // car.
        boundViews.push_back(trailer.view);
        return true;
    } else {
        Log::ErrorFormat("## Trailer '{0}' has no Rigidbody component.",
                         trailers[trailer.trailerId]->Object().Name());
    }
    // Both failures end here, and the networked trailer that found no body is removed from the
    // room.
    RoomCars::SendDestroyNetworkObject(&trailer.view->Object());
    return false;
}

} // namespace Lotmark::Multiplayer
