/*
 * Builds a parking place to the measure of the player's rig and tells how far the rig stands from
 * it. SetupPlacement first has BuildOutlines make the unseen targets for cab and trailers, then
 * BuildMarks make the visible marks from templates that may be missing. Measure compares the
 * vehicle with those targets, and the methods that show or hide work on whichever marks were made.
 */
#include "game/missions/finish/VehicleVisualPlacement.h"

#include "engine/animation/LoopingMove.h"
#include "engine/base/Format.h"
#include "engine/physics/BoxCollider.h"
#include "game/common/GameplayEvents.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/entities/PoweredVehicle.h"
#include "game/vehicles/entities/Trailer.h"
#include "game/world/triggers/WaypointVisual.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(VehicleVisualPlacement) {
    c.Base<Component>().FIELD(frame).FIELD(stretchableArea).FIELD(pointer).FIELD(arrowDown);
    c.FIELD(cabinTag).FIELD(trailerTag).FIELD(placementColliderScale).FIELD(defaultOutlineWidth);
}

namespace {

// That of a tow hook stands in for a load and has no size of its own. In a new vehicle it is still active.
bool IsPartOfRig(const Handle<Trailer>& trailer) {
    return trailer && trailer->Object().IsActiveSelf() && trailer->vehicleBounds.size.z > 0;
}

Vector3 SizeOfRig(const CompoundVehicle& vehicle) {
    // The boxes are merged rather than their lengths added, so gaps and overlaps come out right: a
    // cab from -3 to 3 and a trailer from -12 to -2 make 15, not 16. This needs all bounds in one
    // common frame.
    Box all = vehicle.mainPoweredVehicle->vehicleBounds;
    for (const Handle<Trailer>& trailer : vehicle.Trailers()) {
        if (IsPartOfRig(trailer)) all.Encapsulate(trailer->vehicleBounds);
    }
    return all.size;
}

void FitTrigger(SceneObject& object, const std::string& tag, const Vector3& size, float z) {
    Handle<BoxCollider> box = object.GetOrAdd<BoxCollider>();
    box->SetTrigger(true);
    box->SetSize(size);
    // Raised by half its height, so that the box stands on the object's level instead of sinking
    // in: a height of 3 puts the centre at 1.5.
    box->SetCentre({0, size.y / 2, z});
    object.SetTag(tag);
}

Handle<SceneObject> MakeMark(const Ref<Template>& source, SceneObject& parent, float z = 0) {
    if (!source) return nullptr;
    Handle<SceneObject> mark = source->Create(&parent);
    mark->Transform().SetLocalPosition(Vector3{0, 0, z});
    return mark;
}

void ShowMark(const Handle<SceneObject>& mark, bool shown) {
    if (mark) mark->SetActive(shown);
}

VehicleVisualPlacement::Deviation DeviationOf(const Transform& part, const Transform& outline) {
    // Height is left out of the distance, but the angle compares the full forward directions, so a
    // difference in pitch counts.
    return {Distance(part.Position().XZ(), outline.Position().XZ()),
            Angle(part.Forward(), outline.Forward())};
}

} // namespace

void VehicleVisualPlacement::OnCreated() {
    GameplayEvents::LevelLoaded.Add(this, &VehicleVisualPlacement::ResetVisuals);
}

void VehicleVisualPlacement::SetupPlacement() {
    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    // The cab's outline doubles as the sign that set-up is done, so a second call makes no
    // duplicates. A call that comes before there is a vehicle builds nothing and can be repeated.
    if (cabOutline || !vehicle || !vehicle->mainPoweredVehicle) return;
    BuildOutlines(*vehicle);
    BuildMarks(SizeOfRig(*vehicle));
}

void VehicleVisualPlacement::BuildOutlines(const CompoundVehicle& vehicle) {
    Vector3 cabSize = Scale(vehicle.mainPoweredVehicle->vehicleBounds.size, placementColliderScale);
    // The origin is the front end, so a cab 6 long has its centre at z = -3.
    Vector3 cabPlace = {0, 0, -cabSize.z / 2};
    vehiclePlacement = Object().CreateChild("VehiclePlacement");
    cabOutline = vehiclePlacement->CreateChild("CabOutline");
    cabOutline->Transform().SetLocalPosition(cabPlace);
    // The cab's trigger sits on the bay's own object and needs the offset; each trailer's sits on
    // its outline.
    FitTrigger(Object(), cabinTag, cabSize, cabPlace.z);

    // Stops at the first trailer that does not count, so outline i belongs to trailer i. Measure
    // pairs them by that index.
    for (std::size_t i = 0; i < vehicle.Trailers().size() && IsPartOfRig(vehicle.Trailers()[i]); ++i) {
        const Box& bounds = vehicle.Trailers()[i]->vehicleBounds;
        float behindCab = vehicle.TrailerPlaces()[i].z;
        ObjectHandle outline = vehiclePlacement->CreateChild(Format("TrailerOutline{0:00}", int(i)));
        outline->Transform().SetLocalPosition(Vector3{0, 0, cabPlace.z + behindCab});
        // The box centre is relative to the outline, so the trailer's place is taken off again: a
        // bounds centre of -7 with a place of -8 gives 1.
        FitTrigger(*outline, trailerTag, Scale(bounds.size, placementColliderScale),
                   bounds.centre.z - behindCab);
        trailerOutlines.push_back(outline);
    }
}

void VehicleVisualPlacement::BuildMarks(const Vector3& size) {
    constexpr float frameScale = 1.1f;
    constexpr float slideShare = 0.8f; // of the length
    float half = size.z / 2;
    visualPlacement = Object().CreateChild("VisualPlacement");
    visualPlacement->Transform().SetLocalPosition(Vector3{0, 0, -half});

    floatingArrow = MakeMark(arrowDown, Object(), -half);
    ShowMark(floatingArrow, false);

    if (ObjectHandle made = MakeMark(stretchableArea, *visualPlacement)) area = made->Get<WaypointVisual>();
    if (area) {
        // The width is added on both sides: a rig 15 long with 0.5 gets an area of 16.
        area->SetSize(size + Vector3::One() * (2 * defaultOutlineWidth));
        area->SetPosition(visualPlacement->Transform().Position());
        area->SetShown(false);
    }

    if ((outlineFrame = MakeMark(frame, Object(), -half))) {
        outlineFrame->SetName("OutlineFrame");
        if (auto visual = outlineFrame->Get<WaypointVisual>()) visual->SetSize(size * frameScale);
    }

    if ((pointerArrow = MakeMark(pointer, *visualPlacement, -slideShare * half))) {
        Handle<LoopingMove> slide = pointerArrow->Add<LoopingMove>();
        // The path is centred on the middle of the bay: a length of 15 makes half 7.5, and the
        // arrow slides from -6 to 6.
        slide->from = {0, 0, -slideShare * half};
        slide->to = {0, 0, slideShare * half};
    }
}

VehicleVisualPlacement::Deviation VehicleVisualPlacement::Measure() const {
    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    // Zeros also come back when there is nothing to compare, so a zero deviation alone does not
    // prove a perfect fit.
    if (!vehicle || !cabOutline) return {};
    Deviation all = DeviationOf(vehicle->Transform(), cabOutline->Transform());
    std::size_t count = std::min(trailerOutlines.size(), vehicle->Trailers().size());
    for (std::size_t i = 0; i < count; ++i) {
        Deviation own = DeviationOf(vehicle->Trailers()[i]->Transform(), trailerOutlines[i]->Transform());
        // Dividing by the count gives the trailers' mean: a cab off by 0.4 with trailers off by
        // 0.2 and 0.6 makes 0.4 + 0.1 + 0.3 = 0.8.
        all.distance += own.distance / float(count);
        all.angle += own.angle / float(count);
    }
    return all;
}

void VehicleVisualPlacement::SetActive() {
    isShown = true;
    ShowMark(floatingArrow, true);
    if (!area) return;
    area->SetShown(true);
    area->SetVisibility(1);
}

void VehicleVisualPlacement::PutOff() {
    isShown = false;
    ShowMark(floatingArrow, false);
    if (!area) return;
    area->SetVisibility(0);
    area->SetShown(false);
}

void VehicleVisualPlacement::SetInactive() {
    // PutOff leaves the frame and the pointer alone, so they are hidden separately here.
    PutOff();
    for (const ObjectHandle& mark : {outlineFrame, pointerArrow}) ShowMark(mark, false);
}

void VehicleVisualPlacement::SetOutlinesShown(bool shown) {
    isShown = shown;
    // Area and pointer hang below visualPlacement and go with it. The floating arrow and the cab's
    // trigger belong to the bay's own object and are left as they are.
    for (const ObjectHandle& mark : {outlineFrame, visualPlacement, vehiclePlacement}) ShowMark(mark, shown);
}

// The first stage may have begun already.
void VehicleVisualPlacement::ResetVisuals() {
    if (isShown) return;
    ShowMark(floatingArrow, false);
    if (area) area->SetShown(false);
}

} // namespace Lotmark
