/*
 * Turns a fixed prop into a physical body when a vehicle enters its trigger, and back once it has
 * come to rest. OnCreated gathers settings and colliders, OnTriggerEnter makes the body through
 * Init and frees it through TurnPhysics, and OnTriggerExit leads to Settle or to a fade that ends
 * in destruction. Standing, settling and waiting to go home share the handle settling, so that one
 * can be stopped before the next begins. The first Init fills home, on which GoHome relies.
 */
#include "game/world/props/PhysicalObstacle.h"

#include "engine/physics/BoxCollider.h"
#include "engine/physics/Contact.h"
#include "engine/physics/PhysicsMaterial.h"
#include "engine/physics/Queries.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/common/properties/SharedProperties.h"
#include "game/rewind/recorders/RigidbodyStateRecorder.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ObstacleSettingsSource) {
    c.VALUE(DEFAULT_PRESET).VALUE(ENUMS_PRESET).VALUE(MANUAL_PRESET).VALUE(CONFIG_PRESET);
}

DESCRIBE(ObstacleWeight) {
    c.VALUE(LIGHT).VALUE(MEDIUM).VALUE(Heavy);
}

DESCRIBE(MaterialType) {
    c.VALUE(METAL).VALUE(WOOD).VALUE(RUBBER).VALUE(NONE);
}

DESCRIBE(CollisionBehaviour) {
    c.VALUE(BOUNCE).VALUE(SLIDE).VALUE(STABLE).VALUE(NEUTRAL);
}

DESCRIBE(TransparentMaterial) {
    c.VALUE(UNIVERSALS);
}

DESCRIBE(PhysicsSimulation) {
    c.Base<Component>();
}

DESCRIBE(PhysicalObstacle) {
    c.Base<Component>().FIELD(obstacleSettingsSource).FIELD(presetId).FIELD(physicalObstacleSettings);
    c.FIELD(overrideGlobalSettings).FIELD(globalPhysicalObstacleSettings).FIELD(rigidbodySleepThreshold);
    c.FIELD(triggerByTag).FIELD(objectToSwitch);
    c.FIELD(obstacleWeight).FIELD(materialType).FIELD(collisionBehaviour).FIELD(allowPhysicMaterials);
    c.FIELD(createTransparentMaterial).FIELD(transparentMaterial);
    c.FIELD(triggerCollider).FIELD(collisionCollider).FIELD(objectRenderers).FIELD(physicMaterial);
    c.METHOD(StartFading).METHOD(SetMaterialsAlpha).METHOD(SetMaterialsToTransparent).METHOD(SwitchRenderers);
}

namespace {

// The factor is relative to the friction of a newly made material, so 0.9 means a tenth less than
// that.
Ref<PhysicsMaterial> ObstacleSurface(float frictionFactor, float bounciness = 0) {
    Ref<PhysicsMaterial> surface = Make<PhysicsMaterial>();
    surface->friction *= frictionFactor;
    surface->bounciness = bounciness;
    return surface;
}

} // namespace

// Preparation.

void PhysicalObstacle::OnCreated() {
    vehiclesLayer = LayerMask::Of({"Vehicle", "OtherVehicle"});
    trafficLayer = LayerMask::Of({"TrafficCar"});
    GetSettings();
}

void PhysicalObstacle::GetSettings() {
    Ref<MiscConfigNode> config = MiscConfigNode::Config();
    // The other two sources change nothing here: the settings stay as the fields hold them.
    if (obstacleSettingsSource == ObstacleSettingsSource::ENUMS_PRESET) GenerateSettingsFromEnums();
    if (obstacleSettingsSource == ObstacleSettingsSource::CONFIG_PRESET)
        physicalObstacleSettings = config->GetPhysicalObstaclesPreset(presetId);
    if (!overrideGlobalSettings) globalPhysicalObstacleSettings = config->GetGlobalObstaclesSettings();

    if (objectRenderers.empty()) objectRenderers = Object().GetAllBelow<MeshRenderer>(true);
    // Without a renderer there are no bounds to size a box by, so no colliders are made either.
    if (objectRenderers.empty()) return;
    const MeshRenderer& first = *objectRenderers.front();
    // Goes from the renderer's own space through the world into the obstacle's space, which is
    // where the box colliders are measured.
    bounds = first.LocalBounds().Transformed(Transform().World().Inverse() * first.Transform().World());
    if (physicalObstacleSettings.fadeOutOnTriggerExit) GetMaterialsToFadeOut();
    MakeColliders();
    if (physicMaterial) collisionCollider->SetMaterial(physicMaterial);
    // A tag in the global settings switches the test by tag on, even where the field is off.
    triggerByTag |= !globalPhysicalObstacleSettings.tagToTrigger.empty();
}

void PhysicalObstacle::MakeColliders() {
    auto addBox = [&](const Vector3& size, bool isTrigger) {
        Handle<BoxCollider> box = Object().Add<BoxCollider>();
        box->SetTrigger(isTrigger);
        box->SetCentre(bounds.centre);
        box->SetSize(size);
        return box;
    };
    if (!triggerCollider) {
        float margin = globalPhysicalObstacleSettings.constTriggerOffset;
        Vector2 range = globalPhysicalObstacleSettings.triggerSizeRange;
        // The margin is added to the whole side, so half of it lies on either face. A side of 2
        // becomes 2.5 with a margin of 0.5, and 2.2 with a margin of 0.1 or less. Each side is
        // then held within the range.
        Vector3 size = margin > 0.1f ? bounds.size + Vector3::One() * margin : bounds.size * 1.1f;
        triggerCollider = addBox(Max(Vector3::One() * range.x, Min(size, Vector3::One() * range.y)), true);
    }
    // The first solid collider is taken. The trigger box just added is passed over, because it is
    // a trigger.
    for (const Handle<Collider>& collider : Object().GetAllBelow<Collider>()) {
        if (!collisionCollider && !collider->IsTrigger()) collisionCollider = collider;
    }
    if (!collisionCollider) collisionCollider = addBox(bounds.size, false);
}

void PhysicalObstacle::GenerateSettingsFromEnums() {
    // Indexed by ObstacleWeight, so the rows must keep the order of its values: x is the mass
    // multiplier, y the drag multiplier.
    constexpr std::array massAndDrag = {Vector2{0.5f, 0.6f}, Vector2{2, 1}, Vector2{5, 1.4f}};
    PhysicalObstacleSettings& settings = physicalObstacleSettings;
    settings.objectMassMultiplier = massAndDrag.at(std::size_t(obstacleWeight)).x;
    settings.dragMultiplier = massAndDrag.at(std::size_t(obstacleWeight)).y;

    if (allowPhysicMaterials && materialType == MaterialType::METAL) physicMaterial = ObstacleSurface(0.9f);
    if (allowPhysicMaterials && materialType == MaterialType::WOOD) physicMaterial = ObstacleSurface(1.1f);
    if (allowPhysicMaterials && materialType == MaterialType::RUBBER) {
        physicMaterial = ObstacleSurface(1.2f, 0.5f);
        settings.dragMultiplier *= 1.1f;
    }

    // Dividing by the default friction gets the factor back, which ObstacleSurface multiplies in
    // again, so friction stays as it was. Rubber's bounciness of 0.5 becomes 0.65, while metal and
    // wood stay at 0.
    if (collisionBehaviour == CollisionBehaviour::BOUNCE && physicMaterial) {
        // A copy, because one that a template names is shared.
        physicMaterial = ObstacleSurface(physicMaterial->friction / PhysicsMaterial::Default()->friction,
                                         physicMaterial->bounciness * 1.3f);
        settings.thresholdImpactMultiplier *= 0.9f;
    }
    bool slides = collisionBehaviour == CollisionBehaviour::SLIDE;
    if (!slides && collisionBehaviour != CollisionBehaviour::STABLE) return;
    // Replaces the surface outright, so the friction chosen for the material type is not carried
    // over. Where there is no surface, none is made.
    if (physicMaterial) physicMaterial = slides ? ObstacleSurface(0.5f) : ObstacleSurface(1.25f, 0.75f);
    // Multiplies on top of what weight and material gave: heavy rubber that is stable ends at 1.4
    // * 1.1 * 1.25 = 1.925.
    settings.dragMultiplier *= 1.25f;
    settings.thresholdImpactMultiplier *= slides ? 0.75f : 1.25f;
}

// Contact.

float PhysicalObstacle::GetKineticEnergy(const Handle<RigidBody>& body) {
    return body ? body->Mass() * body->Velocity().Length() * 0.1f : 0;
}

void PhysicalObstacle::Init() {
    constexpr float lightest = 0.1f; // kilograms
    // Has to come before anything can push the prop, as it records the untouched pose. On later
    // calls it keeps the first one.
    RememberHome();
    const GlobalPhysicalObstacleSettings& global = globalPhysicalObstacleSettings;
    SwitchObstacleObject(true);
    Vector3 size = Scale(bounds.size, Transform().Scale());
    body = Object().GetOrAdd<RigidBody>();
    body->SetKinematic(true);
    body->SetUsesGravity(false);
    // Mass follows from the volume of the scaled bounds. A box of 1 by 0.5 by 2 metres with a
    // multiplier of 2 and a mass factor of 10 weighs 20 kilograms. The lower limit covers flat or
    // tiny props, whose volume is close to zero.
    body->SetMass(
        std::max(size.x * size.y * size.z * physicalObstacleSettings.objectMassMultiplier * global.massFactor,
                 lightest));
    body->SetDrag(global.dragFactors.x * physicalObstacleSettings.dragMultiplier);
    body->SetAngularDrag(global.dragFactors.y * physicalObstacleSettings.dragMultiplier);
    body->SetSleepThreshold(rigidbodySleepThreshold);
    body->SetDetection(CollisionDetection::Continuous);
    body->SetInterpolated(true);
}

void PhysicalObstacle::OnTriggerEnter(Handle<Collider> other) {
    if (!other || isFading) return;
    const int layer = other->Object().Layer();
    // Traffic counts only once the prop has left its place; until then it stays fixed for those
    // cars.
    if (!vehiclesLayer.Contains(layer) && !(IsAway() && trafficLayer.Contains(layer))) return;
    // The body is made even if the vehicle proves too slow, because the test below needs its mass.
    if (!body) Init();
    if (isPlayerInTrigger) return;
    Handle<RigidBody> vehicle = other->Body();
    // With a multiplier of 2, a prop of 50 kilograms asks for 100. A vehicle of 1200 kilograms
    // gives 120 for each metre per second, so it frees the prop from about 0.83 metres per second
    // on. A collider without a body skips the test and frees it at once.
    if (vehicle &&
        GetKineticEnergy(vehicle) < physicalObstacleSettings.thresholdImpactMultiplier * body->Mass())
        return;
    isPlayerInTrigger = true;
    TurnPhysics(true, false);
}

bool PhysicalObstacle::EndsContact(const Collider& collider) const {
    const GlobalPhysicalObstacleSettings& global = globalPhysicalObstacleSettings;
    return (triggerByTag && collider.Object().Tag() == global.tagToTrigger) ||
           std::ranges::count(global.layers, Layers::Name(collider.Object().Layer())) > 0;
}

void PhysicalObstacle::OnTriggerExit(Handle<Collider> other) {
    if (!isPlayerInTrigger || !other || !EndsContact(*other)) return;
    // A vehicle has several colliders.
    for (const Handle<Collider>& inside : triggerCollider->Inside()) {
        // The leaving collider is skipped by comparison, so it doesn't matter whether Inside still
        // lists it.
        if (inside && inside != other && EndsContact(*inside)) return;
    }
    isPlayerInTrigger = false;
    TurnPhysics(false, false);
}

void PhysicalObstacle::TurnPhysics(bool isOn, bool init) {
    if (!body) return;
    // Whichever of the waiting routines is running must end first, or it would go on holding the
    // prop still or sending it home under the new state.
    settling.Stop();
    if (isOn || init) {
        body->SetKinematic(!isOn);
        body->SetUsesGravity(isOn);
        if (isOn) settling = Start(StandUntilTouched());
    } else if (physicalObstacleSettings.fadeOutOnTriggerExit) {
        // Not kept in settling, so a later touch doesn't call the fade off.
        Start(FadeLater());
    } else {
        settling = Start(Settle());
    }
}

// What drives past wakes it, and on a slope it would fall over by itself.
Routine PhysicalObstacle::StandUntilTouched() {
    isTouched = false;
    const Vector3 place = body->Position();
    const Quaternion rotation = body->Rotation();
    while (body && !isTouched) {
        // When something has woken the body without touching it, the pose from the moment of
        // release is restored and it is put to sleep again, at each physics step until a contact
        // sets isTouched.
        if (!body->IsAsleep()) {
            body->SetPosition(place);
            body->SetRotation(rotation);
            body->Sleep();
        }
        co_await NextPhysicsStep();
    }
}

void PhysicalObstacle::OnContactEnter(const Contact& contact) {
    // Only a collider with a body counts, so resting against plain scenery doesn't release the
    // prop.
    isTouched |= contact.otherCollider && contact.otherCollider->Body();
}

// Two looks in a row, because what is thrown straight up stands still for a moment.
Routine PhysicalObstacle::Settle() {
    constexpr float slow = 0.05f; // metres and radians per second
    // An untouched prop starts at 2, skips the loop and is fixed at once. A touched one needs at
    // least half a second, and one fast look sets the count back to 0. The body is tested again
    // after each wait, since it may be gone by then.
    for (int stillLooks = isTouched ? 0 : 2; body && stillLooks < 2;) {
        co_await Seconds(0.25);
        if (HasSlippedThroughGround()) {
            GoHome();
            co_return;
        }
        bool isStill = body && body->Velocity().Length() < slow && body->AngularVelocity().Length() < slow;
        stillLooks = isStill ? stillLooks + 1 : 0;
    }
    if (!body) co_return;
    body->SetKinematic(true);
    // The member is emptied as the body goes, so the next vehicle finds none and runs Init again.
    if (globalPhysicalObstacleSettings.initTime == PhysicsInitTime::ONTRIGGER)
        std::exchange(body, nullptr)->DestroyNow();
    if (isOfTown && IsAway()) settling = Start(GoHomeUnseen());
}

Routine PhysicalObstacle::FadeLater() {
    co_await Seconds(globalPhysicalObstacleSettings.timeToStartFadeOut);
    StartFading();
}

void PhysicalObstacle::StartFading() {
    // The exchange lets only the first call order the destruction, however many fades were
    // started. From then on OnTriggerEnter ignores vehicles too.
    if (!std::exchange(isFading, true)) Object().Destroy(globalPhysicalObstacleSettings.fadingTime);
}

// The place where it belongs. A level's own things have recorders already, and are loaded anew with it.

void PhysicalObstacle::RememberHome() {
    if (home) return;
    home = {Transform().Position(), Transform().Rotation(), SharedProperties::ElapsedTime()->Value()};
    // Must be asked before the recorder is added below, or the prop would find its own and never
    // count as the town's.
    isOfTown = !Get<RigidbodyStateRecorder>();
    if (!isOfTown) return;
    Object().Add<RigidbodyStateRecorder>();
    GameplayEvents::LevelPreload.Add(this, &PhysicalObstacle::GoHome);
    Moment::WentBack.Add(this, [this] {
        // If it was first touched at 40 seconds, going back to 35 sends it home, but going back to
        // 45 doesn't.
        if (SharedProperties::ElapsedTime()->Value() <= home->leftAt) GoHome();
    });
}

bool PhysicalObstacle::IsAway() const {
    constexpr float near = 0.3f; // metres
    // Only the distance counts: a prop that has tipped over within 0.3 metres of its place is not
    // away.
    return home && Distance(home->position, Transform().Position()) > near;
}

// As what is pushed along a lane may.
bool PhysicalObstacle::HasSlippedThroughGround() const {
    constexpr float below = 2, deepest = 100; // metres
    const Vector3 place = Transform().Position();
    RayHit ground;
    // Lying lower is not enough, since it may have rolled downhill. There must also be no ground
    // beneath it; the ray starts a little above the prop so that ground level with it is still
    // met.
    return home && place.y < home->position.y - below &&
           !Raycast(place + Vector3::Up(), Vector3::Down(), deepest, {LayerMask::Of({"Chanks"}), false},
                    ground);
}

void PhysicalObstacle::GoHome() {
    // Needs home to be set, which holds for its callers: the events are joined after home is
    // filled, and the routines test it first.
    settling.Stop();
    isPlayerInTrigger = false;
    home->leftAt = 0; // the next level has a clock of its own
    if (body) std::exchange(body, nullptr)->DestroyNow();
    Transform().SetPose(home->position, home->rotation);
}

// Where it lies, or where it belongs.
bool PhysicalObstacle::IsInView() const {
    constexpr float far = 100; // metres; beyond, it is a few pixels high
    Handle<Camera> camera = Camera::Main();
    if (!camera) return false;
    auto isNear = [&](const Vector3& place) { return Distance(camera->Transform().Position(), place) < far; };
    // First the prop itself, by whether one of its renderers is visible, so that it doesn't vanish
    // before the player's eyes.
    if (isNear(Transform().Position()) && std::ranges::any_of(objectRenderers, [](const auto& each) {
            return each && each->IsActive() && each->IsVisible();
        }))
        return true;
    // Then its old place, where it would appear from nowhere. Viewport coordinates from 0 to 1 are
    // on the screen, and a positive z is in front of the camera.
    const Vector3 seen = camera->WorldToViewport(home->position);
    return isNear(home->position) && seen.z > 0 && seen.x > 0 && seen.x < 1 && seen.y > 0 && seen.y < 1;
}

Routine PhysicalObstacle::GoHomeUnseen() {
    constexpr int patience = 10; // seconds
    for (int unseen = 0; unseen < patience;) {
        co_await Seconds(1);
        // The seconds must be consecutive: a glance after nine of them starts the count again, as
        // does a rewind.
        unseen = Moment::isRewinding || IsInView() ? 0 : unseen + 1;
    }
    GoHome();
}

// Looks.

void PhysicalObstacle::SwitchObstacleObject(bool activateObstacle) {
    if (!objectToSwitch) return;
    objectToSwitch->SetActive(!activateObstacle);
    for (const Handle<MeshRenderer>& renderer : objectRenderers) renderer->SetEnabled(activateObstacle);
}

void PhysicalObstacle::GetMaterialsToFadeOut() {
    materialsToFadeOut.clear();
    for (const Handle<MeshRenderer>& renderer : objectRenderers)
        std::ranges::copy(renderer->SharedMaterials(), std::back_inserter(materialsToFadeOut));
}

void PhysicalObstacle::SetMaterialsAlpha(float alpha) {
    for (const Handle<MeshRenderer>& renderer : objectRenderers) {
        // Uses the renderer's own materials, because a colour set on a shared one would show on
        // other objects that use it.
        for (const Ref<Material>& material : renderer->OwnMaterials())
            material->SetColor(material->Color().WithAlpha(alpha));
    }
}

void PhysicalObstacle::SetMaterialsToTransparent() {
    Ref<Material> clear = resources.Load<Material>(physicalObstacleSettings.obstaclesTransparentMaterial);
    // Falls back to the material of the default preset when the one in these settings can't be
    // loaded.
    if (!clear)
        clear = resources.Load<Material>(
            MiscConfigNode::Config()->GetPhysicalObstaclesDefaultPreset().obstaclesTransparentMaterial);
    for (const Handle<MeshRenderer>& renderer : objectRenderers) {
        std::vector<Ref<Material>> materials = renderer->SharedMaterials();
        // A copy keeps each slot's own look and can be changed alone; otherwise the slots all
        // share the one loaded material.
        for (Ref<Material>& material : materials)
            material = createTransparentMaterial ? material->Copy() : clear;
        renderer->SetMaterials(std::move(materials));
    }
}

void PhysicalObstacle::SwitchRenderers() {
    for (const Handle<MeshRenderer>& renderer : Object().GetAllBelow<MeshRenderer>())
        renderer->SetEnabled(false);
}

} // namespace Lotmark
