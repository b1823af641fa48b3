/*
 * Switches a networked car's colliders between a ghost layer and a solid one. Requests and changes
 * are separate: the events only ask, and the layer changes when SetCollisionEnabled or
 * SetColliderLayer is called. Turning collisions off starts a routine that tests the boxes around
 * the car and its towed bodies until they are clear, then asks for solidity. Initialize must run
 * first, because it chooses which layer counts as solid.
 */
#include "game/multiplayer/cars/MultiplayerCollisionChecker.h"

#include "engine/physics/BoxCollider.h"
#include "engine/physics/MeshCollider.h"
#include "engine/physics/Queries.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/SphereCollider.h"
#include "engine/render/DebugDraw.h"
#include "framework/networking/Networking.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"

namespace Lotmark::Multiplayer {

using namespace engine;

DESCRIBE(CollisionCheckType) {
    c.VALUE(CheckBox).VALUE(OverlapBox);
}

DESCRIBE(CollisionCheckerConfig) {
    c.Base<Nembrio::Config::ConfigNode>();
    c.FIELD(castMask).FIELD(disabledLayer).FIELD(enabledLayer).FIELD(enabledAsOtherLayer);
}

DESCRIBE(MultiplayerCollisionChecker) {
    c.Base<Component>().FIELD(checkType).FIELD(castMask);
    c.FIELD(disabledLayer).FIELD(enabledLayer).FIELD(enabledAsOtherLayer);
    c.FIELD(colliders).FIELD(boxCastBounds);
}

namespace {

constexpr float checkInterval = 0.1f; // seconds
constexpr int mostWaitsForData = 4;
constexpr Vector3 boxMargin = {0.25f, 0, 0.25f}; // metres, both sides together

// Seen from its own object.
Box ShapeBounds(const Handle<Collider>& collider) {
    if (auto box = As<BoxCollider>(collider)) return {box->Centre(), box->Size()};
    // Size is the full width, so a ball of radius 0.5 gets a box of 1 by 1 by 1.
    if (auto ball = As<SphereCollider>(collider)) return {ball->Centre(), Vector3{2, 2, 2} * ball->Radius()};
    auto hull = As<MeshCollider>(collider);
    return hull && hull->GetMesh() ? hull->GetMesh()->Bounds() : Box();
}

} // namespace

void MultiplayerCollisionChecker::OnCreated() {
    // The colliders come first, because both kinds of box below are measured from them.
    if (colliders.empty()) GetColliders();
    if (boxCastBounds.size == Vector3()) SetBoxCastBoundsSize();
    for (const Handle<RigidBody>& body : Whole().GetAllBelow<RigidBody>()) {
        // A body above or below this object shares its branch; only one beside it, such as a
        // trailer's, needs a box of its own.
        if (Object().IsBelow(body->Object()) || body->Object().IsBelow(Object())) continue;
        Box bounds = BoxAround(body->Object());
        if (bounds.size != Vector3()) towedBoxes.push_back({&body->Object(), bounds});
    }
}

// Its routine has ended with the object, as when a car of the traffic waits in its pool.
void MultiplayerCollisionChecker::OnEnabled() {
    // An empty layer name means that no layer was chosen yet, so there is nothing to restore.
    if (!currentLayer.empty() && !GetCollisionState()) StartRestoring();
}

SceneObject& MultiplayerCollisionChecker::Whole() const {
    auto view = Object().GetAbove<Nembrio::Networking::NetworkingView>(true);
    return view ? view->Object() : Object();
}

void MultiplayerCollisionChecker::GetColliders() {
    colliders = Whole().GetAllBelow<Collider>();
    // Whatever stays in this list is moved between layers, so triggers are left out and keep
    // theirs.
    std::erase_if(colliders, [](const Handle<Collider>& collider) { return collider->IsTrigger(); });
}

void MultiplayerCollisionChecker::SetBoxCastBoundsSize() {
    boxCastBounds = BoxAround(Object());
}

Box MultiplayerCollisionChecker::BoxAround(const SceneObject& part) const {
    std::optional<Box> around;
    for (const Handle<Collider>& collider : colliders) {
        if (!collider || !collider->Object().IsBelow(part)) continue;
        // Goes from the collider's space through the world into that of the part, so the box turns
        // with the part later.
        Box bounds = ShapeBounds(collider).Transformed(part.Transform().World().Inverse() *
                                                       collider->Transform().World());
        // The first collider sets the box; growing from an empty one would pull in the part's
        // origin.
        around ? around->Encapsulate(bounds) : void(around = bounds);
    }
    // A box 2 wide and 5 long becomes 2.25 by 5.25, 0.125 more on each side. Without colliders no
    // margin is added, so the size stays zero and OnCreated can skip it.
    return around ? Box{around->centre, around->size + boxMargin} : Box();
}

void MultiplayerCollisionChecker::Initialize() {
    playersCar = Get<MultiplayerCarController>();
    // Set before any event goes out, since SetCollisionEnabled and GetCollisionState rely on this
    // name.
    enabledName = !playersCar || playersCar->IsControlledHere() ? enabledLayer : enabledAsOtherLayer;
    if (IsAlone()) return SetColliderLayer(enabledName);
    SetCollisionAndVisibility(true);
}

// Then he begins solid, because triggers would miss a ghost.
bool MultiplayerCollisionChecker::IsAlone() const {
    if (!playersCar || !playersCar->IsControlledHere()) return false;
    return Nembrio::Networking::offlineMode || !playersCar->view || !playersCar->view->IsInRoom();
}

bool MultiplayerCollisionChecker::HasSyncData() const {
    return !playersCar || playersCar->PositionSynchronized();
}

void MultiplayerCollisionChecker::SetCollisionAndVisibility(bool areOff) {
    // The parameter says off while the events say on, hence the negation.
    SetCollision.Raise(!areOff);
    SetVisibility.Raise(!areOff);
}

void MultiplayerCollisionChecker::SetCollisionEnabled(bool state) {
    SetColliderLayer(state ? enabledName : disabledLayer);
    // Runs even if the layer was already the ghost's, so disabling again restarts the wait from
    // its beginning.
    if (!state) StartRestoring();
}

void MultiplayerCollisionChecker::SetColliderLayer(const std::string& layer) {
    // Without a change of layer, SetTransparent is not raised either.
    if (layer == currentLayer) return;
    currentLayer = layer;
    if (int number = Layers::Find(layer); number >= 0) {
        for (const Handle<Collider>& collider : colliders) {
            if (collider) collider->Object().SetLayer(number);
        }
    }
    SetTransparent.Raise(layer == disabledLayer, true);
}

// By the separating axes of the two floor plans; cars stand side by side, not on top of each other.
bool MultiplayerCollisionChecker::WouldTouch(const MultiplayerCollisionChecker& other,
                                             const Vector3& way) const {
    const engine::Transform &a = Transform(), &b = other.Transform();
    const Vector3 between = b.ToWorld(other.boxCastBounds.centre) - a.ToWorld(boxCastBounds.centre);
    const Vector3 own = boxCastBounds.Extents(), his = other.boxCastBounds.Extents();
    auto comesWithin = [&](float reach, const Vector3& axis) {
        // The distance along the axis at the start and at the end of the way. With reach 2, a
        // start of 5 and a way of 10 end at -5: both ends lie outside, yet the car passes through,
        // and the test below says so.
        const float first = Dot(between, axis), last = first - Dot(way, axis);
        return std::min(first, last) < reach && std::max(first, last) > -reach;
    };
    if (!comesWithin(own.y + his.y, Vector3::Up())) return false;
    // Each axis is judged over the whole way, not at one moment, so a narrow miss can also count
    // as a touch.
    return std::ranges::all_of(
        std::array{a.Right(), a.Forward(), b.Right(), b.Forward()}, [&](const Vector3& axis) {
            // Half of each box as seen along the axis. For half sizes of 1 by 2.5, two parallel
            // cars have a sideways reach of 1 + 1 = 2; with the other at right angles it is 1 +
            // 2.5 = 3.5.
            float reach = std::abs(Dot(a.Right(), axis)) * own.x + std::abs(Dot(a.Forward(), axis)) * own.z +
                          std::abs(Dot(b.Right(), axis)) * his.x + std::abs(Dot(b.Forward(), axis)) * his.z;
            return comesWithin(reach, axis);
        });
}

bool MultiplayerCollisionChecker::InCollisionState() {
    if (castMask == LayerMask::None()) return false;
    return Overlaps(Transform(), boxCastBounds) ||
           std::ranges::any_of(towedBoxes, [this](const TowedBox& box) {
               return box.body && box.body->IsActive() && Overlaps(box.body->Transform(), box.bounds);
           });
}

bool MultiplayerCollisionChecker::Overlaps(const engine::Transform& part, const Box& bounds) {
    const QueryFilter filter = {.layers = castMask, .triggers = false};
    Vector3 centre = part.ToWorld(bounds.centre);
    // This way leaves collisionCount and checkResults untouched.
    if (checkType == CollisionCheckType::CheckBox)
        return OverlapBox(centre, bounds.Extents(), part.Rotation(), filter);
    collisionCount = OverlapBox(centre, bounds.Extents(), part.Rotation(), filter, checkResults);
    return std::ranges::any_of(OverlapColliders(), [this](const Handle<Collider>& found) {
        // The box is only a coarse test with a margin; a neighbour counts once the shapes
        // themselves overlap deeply enough.
        return std::ranges::count(colliders, found) == 0 && IsInside(*found);
    });
}

// Who only touches a car that waits must not drive through it after a pause.
bool MultiplayerCollisionChecker::IsInside(const Collider& other) const {
    constexpr float deepestTouch = 0.1f; // metres, which a contact still presses apart gently
    return std::ranges::any_of(colliders, [&](const Handle<Collider>& own) {
        // An overlap of 0.05 is still a touch, one of 0.3 is inside.
        return own && PenetrationDepth(*own, other) > deepestTouch;
    });
}

// A view into checkResults, so the next overlap test changes what it shows.
std::span<const Handle<Collider>> MultiplayerCollisionChecker::OverlapColliders() const {
    return std::span(checkResults).first(collisionCount);
}

void MultiplayerCollisionChecker::StartRestoring() {
    // Keeps a single routine running, so that one ghost does not ask twice.
    restoreCollisions.Stop();
    if (Object().IsActive()) restoreCollisions = Start(Restore());
}

Routine MultiplayerCollisionChecker::Restore() {
    co_await Seconds(checkInterval);
    // Together with the first wait this takes about 0.5 seconds at most; then the car is shown
    // even without data.
    for (int wait = 0; wait < mostWaitsForData && !HasSyncData(); ++wait) co_await Seconds(checkInterval);
    // It may be seen before it is solid: collisions still wait for the boxes to clear.
    SetVisibility.Raise(true);
    while (InCollisionState()) co_await Seconds(checkInterval);
    restoreCollisions = {}; // the answer may start it anew
    SetCollision.Raise(true);
}

void MultiplayerCollisionChecker::RestoreIfClear() {
    if (GetCollisionState() || !HasSyncData() || InCollisionState()) return;
    // Stopped before asking, or the pending routine would ask again.
    StopRestoring();
    SetCollisionAndVisibility(false);
}

void MultiplayerCollisionChecker::OnFrame() {
    if (DebugDraw::isOn) DebugDraw::Box(boxCastBounds, Color::Yellow(), 0, Transform().World());
}

} // namespace Lotmark::Multiplayer
