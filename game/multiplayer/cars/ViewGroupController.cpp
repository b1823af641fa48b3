/*
 * Works out whether a car is solid and whether its meshes show, from the view groups of its owner
 * and the local player, the wishes of the collision checker, and whether the owner rewinds. A
 * change of group runs through Visibility, which may have the checker look for a clear place. The
 * checker answers by events, which Initialize ties to SetCollision and SetVisibility. There the
 * group is asked again, so a late answer cannot make a car of another group solid.
 */
#include "game/multiplayer/cars/ViewGroupController.h"

#include "engine/physics/RigidBody.h"
#include "framework/networking/Networking.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"
#include "game/multiplayer/cars/MultiplayerCollisionChecker.h"
#include "game/multiplayer/cars/RoomCars.h"
#include "game/multiplayer/session/ViewGroups.h"
#include "game/player/profile/RoomPlayer.h"
#include "game/vehicles/effects/PlayerTransparency.h"

namespace Lotmark::Multiplayer {

using namespace engine;

DESCRIBE(ViewGroupController) {
    c.Base<Component>().FIELD(transparencyController).FIELD(collisionController).FIELD(hideWhenNotOnGroup);
}

void ViewGroupController::Initialize() {
    // SetRewinding and Visibility may come before OnStarted and so call this themselves; a second
    // run would add the handlers twice.
    if (std::exchange(isInitialized, true)) return;
    if (!transparencyController) transparencyController = Get<PlayerTransparency>();
    if (!collisionController) collisionController = Get<MultiplayerCollisionChecker>();
    Check(transparencyController && collisionController, "A view group needs a transparency and a checker");

    collisionController->SetVisibility.Add(this, &ViewGroupController::SetVisibility);
    collisionController->SetCollision.Add(this, &ViewGroupController::SetCollision);
    collisionController->SetTransparent.Add(this, [this](bool isTransparent, bool immediately) {
        transparencyController->SetTransparent(isTransparent, immediately);
    });
    // Comes after the handlers, so that whatever the checker raises while it starts is heard.
    collisionController->Initialize();
}

// Reading also refreshes viewGroupIndex, from which ShowMeshes decides. A missing property keeps
// the last value.
int ViewGroupController::GetMyViewGroup() {
    RoomPlayer me = Nembrio::Networking::myPlayer();
    if (!me) return viewGroupIndex = NotInitializedGroupIndex;
    return viewGroupIndex = me->GetPlayerProperty(ViewGroups::ViewGroupPropertyKey()).Or(viewGroupIndex);
}

bool ViewGroupController::ViewCanShow() {
    return GetMyViewGroup() == viewGroup || !Nembrio::Networking::myPlayer();
}

void ViewGroupController::SetViewGroup(int group) {
    viewGroup = group;
    UpdateVisibility();
}

void ViewGroupController::SetRewinding(bool ownerRewinds) {
    if (isRewinding == ownerRewinds) return;
    Initialize();
    // Set before the checker is called, as SetCollision reads it when an event comes in.
    isRewinding = ownerRewinds;
    if (isRewinding) return collisionController->SetCollisionAndVisibility(true);
    collisionController->SetCollisionEnabled(false); // where he has come out may be taken
}

// Snapshots know nothing of what stands in their way here. They would push the own car through walls and the
// ground.
void ViewGroupController::YieldToPlayer(const NetworkingViewController& car, float fastest) {
    constexpr int longestShove = 10; // steps
    constexpr float steepest = 10;   // m/s; what rises so is no car
    auto own = collisionController->GetCollisionState() ? RoomCars::GetLocalCar() : nullptr;
    if (!own || !DrivesInto(*own, car)) {
        // Shoves add up while they follow on one another; a step without one starts the count
        // anew.
        stepsOfShoving = 0;
        return;
    }
    const Vector3 velocity = car.myRigidbody->Velocity();
    const bool isMissile = car.SimulatedPose().isJump || velocity.Length() > fastest || velocity.y > steepest;
    // Ten steps in a row are borne, and the eleventh makes it a ghost. A jump, too high a speed or
    // an own car that bears no shoves does so at the first.
    if (++stepsOfShoving <= longestShove && !isMissile && own->BearsShoves()) return;
    own->NoteShove();
    SetCollision(false); // until it stands clear
}

bool ViewGroupController::DrivesInto(const MultiplayerCarController& other,
                                     const NetworkingViewController& car) const {
    constexpr float reach = 15, ahead = 0.1f; // metres, seconds
    constexpr float driving = 1;              // m/s
    if (!other.myRigidbody) return false;
    const RigidBody& body = *car.myRigidbody;
    const Vector3 way = other.myRigidbody->Position() - body.Position(), velocity = body.Velocity();
    // Unless it has jumped, a car slower than 1 m/s or moving away shoves nobody, so the player
    // can still crash into a standing one.
    const bool isOnItsWay = velocity.Length() >= driving && Dot(way, velocity) > 0;
    if (way.Length() > reach || !(isOnItsWay || car.SimulatedPose().isJump)) return false;
    auto his = other.Get<MultiplayerCollisionChecker>();
    // At 20 m/s this tests the place 2 m further on, so it can yield before they touch.
    return his && collisionController->WouldTouch(*his, velocity * ahead);
}

void ViewGroupController::Visibility(bool visibility) {
    Initialize();
    if (!visibility || (internalCollision && collisionController->InCollisionState())) SetCollision(false);

    // Of another group it has nothing to wait for, and so runs no test.
    if (!visibility) {
        collisionController->StopRestoring();
    } else if (!internalCollision && !collisionController->IsRestoring()) {
        collisionController->SetCollisionEnabled(false);
        collisionController->RestoreIfClear(); // at once, or a pause just before a crash would spare it
    }
    ShowMeshes(visibility);
}

void ViewGroupController::SetVisibility(bool state) {
    if (std::exchange(internalVisible, state) != state) ShowMeshes(ViewCanShow());
}

void ViewGroupController::SetCollision(bool state) {
    if (state == internalCollision) return;
    // A wish to be solid is refused in another group or during a rewind. The checker is then told
    // to stop restoring, as no clear place would help.
    bool maySolidify = ViewCanShow() && !isRewinding;
    internalCollision = state && maySolidify;
    collisionController->SetCollisionEnabled(internalCollision);
    if (state && !maySolidify) collisionController->StopRestoring();
}

void ViewGroupController::ShowMeshes(bool isInGroup) {
    // In group -1 the local player does not see a car of group 0. In group 1 he sees it, even if
    // the checker wishes it hidden, unless hideWhenNotOnGroup is set.
    bool showsOtherGroups = !hideWhenNotOnGroup && viewGroupIndex != InvisibleGroupIndex;
    isVisible = showsOtherGroups || (isInGroup && internalVisible);
    transparencyController->SetMeshVisibility(isVisible);
}

} // namespace Lotmark::Multiplayer
