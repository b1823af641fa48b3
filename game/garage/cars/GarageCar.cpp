/*
 * Builds a garage car from its vehicle type and moves it, its wheels and the camera. A change of
 * type throws away the old model and derives everything else from the new one: bounds, camera
 * view, wheels, tap colliders, cover and panel. Later calls only use these results, so they must
 * allow for parts that the model lacks. The slides themselves run in the base class, which calls
 * back here for the wheels. The dealer's variant adds a search for the nearest place at which the
 * car still fits the picture.
 */
#include "game/garage/cars/GarageCar.h"

#include "engine/animation/Animator.h"
#include "engine/physics/MeshCollider.h"
#include "engine/physics/Queries.h"
#include "engine/render/BlobShadow.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Template.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IAudioService.h"
#include "game/common/catalogues/VehiclesInfoConfigNode.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/common/util/Util.h"
#include "game/garage/cars/GarageCarList.h"
#include "game/garage/customizing/CustomizableParts.h"
#include "game/garage/scene/GarageManager.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/scene/Glide.h"
#include "game/garage/ui/GarageCarUI.h"

#include <numbers>

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(GarageCar) {
    c.Base<GarageObject>().FIELD(UITemplate).FIELD(focusOffset).FIELD(focusCamera);
    c.FIELD(wheelsAnimDir).FIELD(slideSoundKey);
}

DESCRIBE(DealerCar) {
    c.Base<GarageCar>();
}

DESCRIBE(CarUIPosition) {
    c.Base<Component>();
}

namespace {

// Less than half a turn: from 180 degrees on, an interpolation along the shorter arc would roll
// the wheels the other way.
constexpr float wheelTurnWhenShown = 170; // degrees

// A car is seen from the front and above, in the part of the screen that the panels leave free. That part is
// given in halves of the screen, from its middle.
const Vector3 wholeCarAngles = {11, 212, 0};
// Across, the whole car may reach from -0.27 - 0.5 = -0.77 to -0.27 + 0.5 = 0.23, which is left of
// the middle; up and down it may reach 0.58 either way.
constexpr float freePartMiddle = -0.27f, freePartHalfWidth = 0.5f, freePartHalfHeight = 0.58f;
constexpr float standHalfWidth = 0.62f, standHalfHeight = 0.8f; // at the dealer

Handle<SceneObject> MeshNamed(const SceneObject& model, std::string_view name, std::string_view capitals) {
    Handle<SceneObject> found = model.FindBelow(name);
    return found ? found : model.FindBelow(capitals);
}

// A skinned mesh gets its collider from the pose it has now; later movement of the bones is not
// followed.
void AddTapCollider(SceneObject& part) {
    Handle<MeshCollider> collider = part.GetOrAdd<MeshCollider>();
    if (auto skinned = part.Get<SkinnedMeshRenderer>()) collider->SetMesh(skinned->PosedMesh());
}

void ReportMissingBody(const std::string& storeKey) {
    Nembrio::Log::ErrorFormat("Car '{0}' does not contain mesh named 'body', it will not be clickable!",
                              storeKey);
}

Handle<SceneObject> CreateBelow(SceneObject& parent, const std::string& templatePath) {
    Ref<Template> source = resources.Load<Template>(templatePath);
    return source ? source->Create(&parent) : nullptr;
}

} // namespace

// Loading.

std::string GarageCar::ModelPath(const std::string& carID) {
    // The parts are joined as they are, so VehiclesPath must bring its own separator at the end.
    return MiscConfigNode::Config()->VehiclesPath + VehiclesInfoConfigNode::GetVehicleStoreKey(carID) +
           "/Common/Model";
}

void GarageCar::OnGarageObjectTypeChanged() {
    GarageObject::OnGarageObjectTypeChanged();
    // Must come before the measuring, because the bounds are made relative to the position that
    // this sets.
    StandOnFloor();
    // Destroyed at once, not later: the old model and cover would otherwise still be below this
    // object and be measured with the new one.
    if (model) model->DestroyNow();
    if (cover) cover->DestroyNow();
    // These point at transforms of the model that has just gone.
    wheels.clear();

    std::string storeKey = VehiclesInfoConfigNode::GetVehicleStoreKey(GarageObjectType());
    bool wasActive = Object().IsActiveSelf();
    Object().SetActive(true); // only what is active can be measured
    model = CreateBelow(Object(), ModelPath(GarageObjectType()));
    if (model) {
        bounds = Util::CalculateObjectBounds(Object());
        // From the world to this object, so that the bounds stay right when the car slides.
        bounds.centre -= Transform().Position();
        animator = model->GetBelow<Animator>();
        customizableParts = model->GetBelow<CustomizableParts>();
        FitCameraAnchor();
        FindWheels();

        Handle<GarageCarList> list = GarageCarList::Instance();
        // Platform, cover and panel are added only after the measuring, so they neither enlarge
        // the bounds nor push the camera back.
        if (list && list->isCarDealer)
            CreateBelow(*model, MiscConfigNode::Config()->VehiclesPath + "Common/Platform");
        else
            MakeClickable(storeKey);
        if (list && list->OutsideCarDealer()) MakeCover(storeKey);
        MakePanel(storeKey);
    }
    Object().SetActive(wasActive);
}

// Puts the car on the ground below it, looking from 1 m above its origin to 9 m beneath. Without a
// hit it stays where it is.
void GarageCar::StandOnFloor() {
    RayHit floor;
    if (!Raycast(Transform().Position() + Vector3::Up(), -Vector3::Up(), 10, {LayerMask::Of({"Chanks"})},
                 floor))
        return;
    Nembrio::Log::Info("CHANGING GARAGE CAR POSITION");
    Transform().SetPosition(floor.point - Vector3::Up() * 0.01f);
    // Both ends of the slide move by the same vector, so the way between them keeps its length and
    // direction.
    garageObjectShown += Transform().LocalPosition() - garageObjectHidden;
    garageObjectHidden = Transform().LocalPosition();
}

void GarageCar::MakeClickable(const std::string& storeKey) {
    if (Handle<SceneObject> body = MeshNamed(*model, "Body", "BODY"))
        AddTapCollider(*body);
    else
        ReportMissingBody(storeKey);
    if (Handle<SceneObject> glass = MeshNamed(*model, "Glass", "GLASS"))
        AddTapCollider(*glass);
    else
        Nembrio::Log::WarningFormat("Car '{0}' does not contain mesh named 'glass'.", storeKey);
}

void GarageCar::MakeCover(const std::string& storeKey) {
    cover = CreateBelow(Object(), MiscConfigNode::Config()->emptyGarageSlotModel);
    if (!cover) return;
    Handle<SceneObject> body = cover->FindBelow("Body");
    // A cover without a "Body" is tapped on its first renderer instead.
    if (auto first = cover->GetBelow<Renderer>(); first && !body) body = &first->Object();
    body ? AddTapCollider(*body) : ReportMissingBody(storeKey);
}

// The three lowest bits of i choose the sides in x, y and z. So i = 5, binary 101, gives +x, -y,
// +z.
std::array<Vector3, 8> GarageCar::Corners() const {
    std::array<Vector3, 8> corners;
    for (int i = 0; i < 8; ++i) {
        Vector3 signs(i & 1 ? 1 : -1, i & 2 ? 1 : -1, i & 4 ? 1 : -1);
        corners[i] = bounds.centre + Scale(bounds.Extents(), signs);
    }
    return corners;
}

// It goes back until each corner of the car's box lies in the free part of the picture.
void GarageCar::FitCameraAnchor() {
    cameraAnchor = model->GetBelow<Camera>(true);
    if (!cameraAnchor) return;
    Quaternion view = Quaternion::Euler(wholeCarAngles);
    // Half the field of view in radians, hence 360 and not 180. The tangent is half the height of
    // the picture at a distance of 1.
    float up = Tan(cameraAnchor->fieldOfView * std::numbers::pi_v<float> / 360);
    float aside = up * GarageManager::designedAspect;
    float distance = 0;
    for (const Vector3& corner : Corners()) {
        Vector3 seen = view.Inverse() * (corner - bounds.centre);
        // A corner at depth z from the centre fits if |x| is at most (distance + z) * aside *
        // freePartHalfWidth, and this is solved for distance. With aside * freePartHalfWidth =
        // 0.5, a corner at x = 2, z = -1 asks for 2 / 0.5 + 1 = 5. The greatest demand of all
        // corners wins.
        distance = std::max({distance, std::abs(seen.x) / (aside * freePartHalfWidth) - seen.z,
                             std::abs(seen.y) / (up * freePartHalfHeight) - seen.z});
    }
    // Stepping aside as well as back puts the centre of the car at freePartMiddle in the picture,
    // not in its middle.
    Vector3 place = bounds.centre - view * Vector3(freePartMiddle * aside * distance, 0, distance);
    cameraAnchor->Transform().SetPose(Transform().ToWorld(place), Transform().Rotation() * view);
}

// The panel hangs below the marker in the model, so it goes when the model goes. It stays hidden
// until the car is shown.
void GarageCar::MakePanel(const std::string& storeKey) {
    Handle<CarUIPosition> place = model->GetBelow<CarUIPosition>();
    CarUI = place && UITemplate ? UITemplate->Create(&place->Object())->Get<GarageCarUI>() : nullptr;
    if (!CarUI) return;
    CarUI->carStoreKey = storeKey;
    CarUI->Hide();
}

void GarageCar::FindWheels() {
    Handle<SceneObject> parent = Util::FindDeepChild(*model, "Wheels");
    if (!parent) return;
    Quaternion turn = Quaternion::Euler(float(wheelsAnimDir) * wheelTurnWhenShown, 0, 0);
    for (const Ref<SceneObject>& wheel : parent->Children()) {
        // The turn is multiplied on the right, so each wheel rolls about its own x axis, whatever
        // its parked pose.
        Quaternion parked = wheel->Transform().LocalRotation();
        wheels.push_back({&wheel->Transform(), parked, parked * turn, parked});
    }
}

// The model also holds the views and the panel, so it stays active.
void GarageCar::SetCovered(bool isCovered) {
    if (cover) cover->SetActive(isCovered);
    if (!model) return;
    for (const Handle<Renderer>& part : model->GetAllBelow<Renderer>(true)) part->SetEnabled(!isCovered);
    for (const Handle<Collider>& part : model->GetAllBelow<Collider>(true)) part->SetEnabled(!isCovered);
    for (const Handle<BlobShadow>& part : model->GetAllBelow<BlobShadow>(true)) part->SetEnabled(!isCovered);
}

// Coming and going.

void GarageCar::Show() {
    isOnShow = true; // the new type asks the list for this car
    GarageModule::Config()->SetCurrentGarageObjectType(GarageObjectType());
    Transform().SetLocalRotation(garageObjectRotation);
    GarageObject::Show();
    if (CarUI) CarUI->Show();
}

void GarageCar::Hide() {
    GarageObject::Hide();
    if (CarUI) CarUI->Hide();
}

void GarageCar::StartShowAnim() {
    Object().SetActive(true);
    GarageObject::StartShowAnim();
}

void GarageCar::ShowByTransition() {
    // Asked before the base class starts the slide. The limit is a squared length, so a way of up
    // to about 0.32 makes no sound.
    bool moves = (garageObjectShown - Transform().LocalPosition()).LengthSquared() > 0.1f;
    if (moves && !slideSoundKey.empty()) Core::Audio()->Play(slideSoundKey);
    GarageObject::ShowByTransition();
}

// Taken from the present pose and not from the parked one, so a slide that begins halfway through
// another does not make the wheels jump.
void GarageCar::SetAdditionalTransitions() {
    for (RollingWheel& wheel : wheels) wheel.beforeSlide = wheel.transform->LocalRotation();
}

void GarageCar::UpdateAdditionalTransitions(float progress, bool isShowing) {
    for (const RollingWheel& wheel : wheels)
        wheel.transform->SetLocalRotation(
            Slerp(wheel.beforeSlide, isShowing ? wheel.shown : wheel.parked, progress));
}

void GarageCar::RefreshUpgrade() {
    if (!CarUI) return;
    CarUI->Show();
    CarUI->RefreshCarPanel();
}

void GarageCar::Focus() {
    SlideTo(garageObjectShown + focusOffset, true);
    GlideCameraTo(focusCamera, Glide::usualSpeed);
}

void GarageCar::Unfocus() {
    ResetCamera(Glide::usualSpeed);
    SlideTo(garageObjectShown, false);
}

void GarageCar::MovePosition() {
    Transform().Move(Transform().Forward() * 1.5f);
}

// Views.

void GarageCar::MoveCameraToCurrentPart(float speed) {
    cameraIndex < 0 ? ResetCamera(speed) : MoveCameraToPart(cameraIndex, speed);
}

// A type without a view is remembered all the same, while the camera stays. A negative one makes
// MoveCameraToCurrentPart return to the whole car.
void GarageCar::MoveCameraToPart(int type, float speed) {
    if (!customizableParts) return;
    cameraIndex = type;
    if (type >= 0 && type < int(customizableParts->cameraPositions.size()))
        GlideCameraTo(customizableParts->cameraPositions[type].camera, speed);
}

// The parts keep their own position in the round; cameraIndex does not follow it.
void GarageCar::MoveCameraToNextPart() {
    if (customizableParts) GlideCameraTo(customizableParts->NextPart().partCamera, Glide::usualSpeed);
}

void GarageCar::MoveCameraToPreviousPart() {
    if (customizableParts) GlideCameraTo(customizableParts->PreviousPart().partCamera, Glide::usualSpeed);
}

// The base must run first, as it gives the bounds and puts the shown place on the floor.
void DealerCar::OnGarageObjectTypeChanged() {
    GarageCar::OnGarageObjectTypeChanged();
    Handle<GarageCarList> list = GarageCarList::Instance();
    Handle<Camera> view = list && list->overviewPoint ? list->overviewPoint->cameraAnchor : nullptr;
    if (!view || !Model()) return;
    constexpr float nearest = 3, farthest = -6, step = 0.1f; // metres before its place
    // Starts at the nearest place and backs off in steps of 0.1 until all corners fit. FitsInto
    // reads this very field. If nothing fits, the car ends at about -6.
    garageObjectShown.z = nearest;
    while (garageObjectShown.z > farthest && !FitsInto(*view)) garageObjectShown.z -= step;
}

// Judges the car at its shown place, although it may still stand at its hidden one. Dividing by
// the depth gives the place in halves of the screen: across, -0.27 - 0.62 = -0.89 to 0.35 is
// allowed, and up and down 0.8 either way.
bool DealerCar::FitsInto(const Camera& view) const {
    const float up = Tan(view.fieldOfView * std::numbers::pi_v<float> / 360);
    const float aside = up * GarageManager::designedAspect;
    return std::ranges::all_of(Corners(), [&](const Vector3& corner) {
        const Vector3 place = garageObjectShown + Transform().LocalRotation() * corner;
        const Vector3 seen = view.Transform().ToLocal(Object().Parent()->Transform().ToWorld(place));
        return std::abs(seen.x / (aside * seen.z) - freePartMiddle) < standHalfWidth &&
               std::abs(seen.y / (up * seen.z)) < standHalfHeight;
    });
}

// A car that is already switched off has nothing to slide away.
void DealerCar::Hide() {
    if (Object().IsActive()) GarageCar::Hide();
}

// HidingEnded has switched the object off, so it must be on again before the slide starts.
void DealerCar::ShowByTransition() {
    Object().SetActive(true);
    GarageCar::ShowByTransition();
}

} // namespace Lotmark::Garage
