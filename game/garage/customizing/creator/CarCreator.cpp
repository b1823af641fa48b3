/*
 * Dresses a car by putting placeholders below the anchors of its body and giving them the meshes
 * of samples. LoadCar must come first: it fills the lists of placeholders that rims, tires, bases,
 * plates and skirts are changed through, while the other parts are found again by the name of
 * their anchor. Both ways end in Change, and the index of a part is stored only when that
 * succeeds. Clear takes it all down again and needs the body until its last steps.
 */
#include "game/garage/customizing/creator/CarCreator.h"

#include "engine/base/Text.h"
#include "engine/render/LensFlare.h"
#include "engine/render/MeshHolder.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/logging/Log.h"

namespace Lotmark::Customization {

using namespace engine;
using Nembrio::Log;

DESCRIBE(CarCreator) {
    c.Base<Component>().FIELD(bodyParent).FIELD(FlaresPosition).FIELD(Decals).FIELD(DirtUsage);
    c.FIELD(NewRim).FIELD(NewTire).FIELD(NewBase).FIELD(NewPlate).FIELD(NewExhaust).FIELD(NewHood);
    c.FIELD(NewFrontBumper).FIELD(NewRearBumper).FIELD(NewSkirts).FIELD(NewRearWing).FIELD(NewDecals);
    c.FIELD(RimsMat).FIELD(TiresMat).FIELD(BrakeMat).FIELD(RegiMat).FIELD(ExhaustMat).FIELD(HoodMat);
    c.FIELD(FrontBumpMat).FIELD(RearBumpMat).FIELD(SkirtsMat).FIELD(SpoilerMat);
    c.FIELD(standardMaterial).FIELD(dirtMaterial).FIELD(CommonMaterial).FIELD(WheelsMaterial);
    c.METHOD(LoadCar).METHOD(InitializeFirstSetup).METHOD(Clear).METHOD(ChangeMaterialDirt);
}

namespace {

constexpr const char* noWheelAsset = "YOU DONT HAVE WHEEL ASSET";
constexpr const char* noCommonAsset = "YOU DONT HAVE COMMON ASSET";
constexpr const char* noDecalsAsset = "YOU DONT HAVE DECALS ASSET";
constexpr std::array singleAnchors = {"Exhaust", "Hood", "FrontBumper", "RearBumper", "RearWing"};

// Passes the condition through, so that a caller can log the error and leave in a single if.
bool Require(bool isThere, const char* error) {
    if (!isThere) Log::ErrorFormat("{0}", error);
    return isThere;
}

// Change expects both a MeshHolder and a MeshRenderer on a placeholder, so they are added here
// even when there is no material yet.
Handle<SceneObject> MakePlaceholder(SceneObject& anchor, const std::string& name,
                                    const Ref<Material>& material = nullptr) {
    Handle<SceneObject> placeholder = anchor.CreateChild(name);
    placeholder->SetLayer(Layers::Find("Placeholder"));
    placeholder->Add<MeshHolder>();
    placeholder->Add<MeshRenderer>()->SetMaterial(material);
    return placeholder;
}

// Only x is looked at: a scale of (2, 1, 1) becomes (1, 1, 1), but one of (0.5, 3, 1) stays. It is
// called before the placeholder is made, which would otherwise be stretched along with its anchor.
SceneObject& Unstretched(SceneObject& anchor) {
    if (anchor.Transform().LocalScale().x > 1) anchor.Transform().SetLocalScale({1, 1, 1});
    return anchor;
}

// The loop ends only because DestroyNow takes the child out of the list at once; a delayed
// destruction would keep it running forever.
void DestroyPlaceholdersOf(Handle<SceneObject> anchor) {
    while (anchor && !anchor->Children().empty()) anchor->Children().back()->DestroyNow();
}

} // namespace

// Loading.

Handle<SceneObject> CarCreator::Anchor(const std::string& name) const {
    // For "Wheels" this looks up "Body/Wheels" below the car. Without a body the result is empty,
    // so callers have to test it.
    return bodyParent ? bodyParent->Child("Body/" + name) : nullptr;
}

// Returns a copy of the list of children, so callers can go through it while objects are added or
// destroyed. A missing group gives an empty list.
CarCreator::Objects CarCreator::AnchorsIn(const std::string& group) const {
    Handle<SceneObject> parent = Anchor(group);
    return parent ? Objects(parent->Children().begin(), parent->Children().end()) : Objects();
}

void CarCreator::LoadCar() {
    if (!Require(bool(bodyParent), "Body are not loaded!")) return;
    // Clearing first lets LoadCar run again on the same car without stacking a second set of
    // placeholders on the wheels.
    ClearPlaceholders();
    SetWindowColor("_EmissionColor", Color::Black());
    CreatePlaceholders();
}

void CarCreator::ClearPlaceholders() {
    for (const char* group : {"Wheels", "Registration_Plate", "Decals", "Skirts", "Lights_type"}) {
        // This empties the anchors in each group but leaves the anchors themselves, since they
        // belong to the car.
        for (const Handle<SceneObject>& anchor : AnchorsIn(group)) DestroyPlaceholdersOf(anchor);
    }
    for (const char* name : singleAnchors) DestroyPlaceholdersOf(Anchor(name));
    // The list is emptied before its flares are destroyed, so it never holds one that is gone.
    for (const Handle<LensFlare>& flare : std::exchange(FlareList, {})) {
        if (flare) flare->Object().DestroyNow();
    }
    RimList = TireList = BaseList = PlateList = SkirtsList = {};
}

void CarCreator::CreatePlaceholders() {
    for (const Handle<SceneObject>& wheel : AnchorsIn("Wheels")) {
        // Other objects in the group get no placeholders. A car with four wheels ends up with four
        // rims, four bases and four tires.
        if (!Contains(wheel->Name(), "Wheel")) continue;
        RimList.push_back(MakePlaceholder(*wheel, "Rim", WheelsMaterial));
        BaseList.push_back(MakePlaceholder(*wheel, "Base", WheelsMaterial));
        TireList.push_back(MakePlaceholder(*wheel, "Tire", WheelsMaterial));
    }
    for (const Handle<SceneObject>& anchor : FlaresPosition)
        FlareList.push_back(anchor->CreateChild("Flare")->Add<LensFlare>());
    for (const Handle<SceneObject>& anchor : AnchorsIn("Registration_Plate"))
        PlateList.push_back(MakePlaceholder(Unstretched(*anchor), "Plate", CommonMaterial));
    for (const Handle<SceneObject>& anchor : AnchorsIn("Skirts"))
        SkirtsList.push_back(MakePlaceholder(*anchor, "Skirt"));

    if (Handle<SceneObject> exhaust = Anchor("Exhaust")) Unstretched(*exhaust);
    for (const char* name : singleAnchors) {
        // The placeholder bears the name of its anchor, but ChangeSingle finds it as the anchor's
        // first child, not by that name.
        if (Handle<SceneObject> anchor = Anchor(name)) MakePlaceholder(*anchor, name, CommonMaterial);
    }
    CreateDecalPlaceholder();
}

void CarCreator::CreateDecalPlaceholder() {
    Handle<SceneObject> anchor = Anchor("Decals");
    // The decal lies directly below "Decals", where ClearPlaceholders does not reach it, as it
    // only empties the objects one level further down. It therefore survives a second LoadCar, and
    // the test for children prevents a duplicate.
    if (anchor && anchor->Children().empty() && Require(bool(Decals), noDecalsAsset))
        ActualDecal = MakePlaceholder(*anchor, "Decals");
}

// Needs the placeholders of LoadCar. A kind without samples logs its error and is passed over, so
// the others are still put on.
void CarCreator::InitializeFirstSetup() {
    ChangeRims(0);
    ChangeTire(0);
    ChangeBase(0);
    ChangePlate(0);
    ChangeExhaust(0);
    ChangeFrontBumper(0);
    ChangeRearBumper(0);
    ChangeSkirts(0);
    ChangeHood(0);
    ChangeRearWing(0);
    CarInt = true;
    if (Decals) DecalsInt = true;
}

void CarCreator::Clear() {
    // This and ClearPlaceholders find their objects through bodyParent, so it may be reset only
    // after them.
    ChangeMaterialDirt(false);
    ClearPlaceholders();
    // ClearPlaceholders leaves the decal in place, so it is destroyed here.
    if (ActualDecal) ActualDecal->DestroyNow();
    NewRim = NewTire = NewBase = NewPlate = NewExhaust = NewHood = NewFrontBumper = NewRearBumper = {};
    NewSkirts = NewRearWing = NewDecals = FlaresPosition = {};
    bodyParent = nullptr;
    CarInt = DecalsInt = FlaresInt = false;
}

void CarCreator::FillObjectList(Objects& output, const SceneObject& source, const std::string& id) {
    Handle<SceneObject> group = source.Child(id);
    // An id such as "Flares" also records whether the group exists, so this has to come before the
    // return for a missing one.
    if (Contains(id, "Flares")) FlaresInt = bool(group);
    // The output then keeps what it held before; it is not emptied.
    if (!group) return Log::InfoFormat("{0} ARE NULL", id);
    output.assign(group->Children().begin(), group->Children().end());
}

// Changing parts.

bool CarCreator::Change(const Objects& placeholders, const Objects& samples, int index,
                        const MaterialRef& material) {
    if (!Require(!placeholders.empty() && !samples.empty(), "Lists are null!")) return false;
    // An index outside the samples throws here, before a placeholder has been touched. The mesh is
    // shared by all placeholders, not copied for each.
    Ref<Mesh> mesh = samples.at(index)->Get<MeshHolder>()->SharedMesh();
    for (const Handle<SceneObject>& placeholder : placeholders) {
        placeholder->Get<MeshHolder>()->SetMesh(mesh);
        placeholder->Get<MeshRenderer>()->SetMaterial(material);
        // This adds up over all changes: new rims on four wheels add 4, and new tires after them
        // make it 8.
        ++i;
    }
    return true;
}

bool CarCreator::ChangeSingle(const std::string& anchor, const Objects& samples, int index,
                              const MaterialRef& material) {
    // Only the first object below the anchor is changed. A missing anchor gives an empty list and
    // ends in the warning, as missing samples do.
    Objects below = AnchorsIn(anchor);
    if (!below.empty() && !samples.empty()) return Change({below.front()}, samples, index, material);
    Log::WarningFormat("Position or {0} lists are null!", anchor);
    return false;
}

void CarCreator::ChangeRims(int index) {
    if (!Require(!NewRim.empty(), noWheelAsset)) return;
    // The index is kept only after a successful change, so RimInt goes on naming the rims on the
    // car when one is refused.
    if (Change(RimList, NewRim, index, RimsMat)) RimInt = index;
}

void CarCreator::ChangeTire(int index) {
    if (!Require(!NewTire.empty(), noWheelAsset)) return;
    if (Change(TireList, NewTire, index, TiresMat)) TiresInt = index;
}

void CarCreator::ChangeBase(int index) {
    if (!Require(!NewBase.empty(), noWheelAsset)) return;
    if (Change(BaseList, NewBase, index, BrakeMat)) BrakeInt = index;
}

void CarCreator::ChangePlate(int index) {
    // Here the placeholders are tested first, and missing samples are caught by Change.
    if (!Require(!PlateList.empty(), noCommonAsset)) return;
    if (Change(PlateList, NewPlate, index, RegiMat)) RegiInt = index;
}

void CarCreator::ChangeSkirts(int index) {
    if (!Require(!SkirtsList.empty(), noCommonAsset)) return;
    if (Change(SkirtsList, NewSkirts, index, SkirtsMat)) SkirtsInt = index;
}

void CarCreator::ChangeExhaust(int index) {
    if (!Require(bool(Anchor("Exhaust")), noCommonAsset)) return;
    if (ChangeSingle("Exhaust", NewExhaust, index, ExhaustMat)) ExhaustInt = index;
}

void CarCreator::ChangeFrontBumper(int index) {
    if (!Require(!NewFrontBumper.empty(), noCommonAsset)) return;
    if (ChangeSingle("FrontBumper", NewFrontBumper, index, FrontBumpMat)) FrontBumpInt = index;
}

void CarCreator::ChangeRearBumper(int index) {
    if (!Require(!NewRearBumper.empty(), noCommonAsset)) return;
    if (ChangeSingle("RearBumper", NewRearBumper, index, RearBumpMat)) RearBumpInt = index;
}

void CarCreator::ChangeHood(int index) {
    if (!Require(!NewHood.empty(), noCommonAsset)) return;
    if (ChangeSingle("Hood", NewHood, index, HoodMat)) HoodInt = index;
}

void CarCreator::ChangeRearWing(int index) {
    if (!Require(!NewRearWing.empty(), noCommonAsset)) return;
    if (ChangeSingle("RearWing", NewRearWing, index, SpoilerMat)) SpoilerInt = index;
}

void CarCreator::ChangeDecals(int index) {
    if (!Require(bool(Decals), noDecalsAsset) || !ChangeSingle("Decals", NewDecals, index, CommonMaterial))
        return;
    Log::Error("Don't have material!"); // decals have none of their own
    if (ActualDecal) ActualDecal->Transform().SetLocalScale({1, 1, 1});
}

// Colours and dirt.

void CarCreator::UpdateColors(std::string_view type, const Color& color) {
    if (type == "Windows") SetWindowColor("_Color", color);
    if (type != "Rims") return;
    for (const Handle<SceneObject>& rim : RimList) {
        // The colour goes into the shared material, so it shows on everything that uses it, not
        // just on this rim.
        if (Ref<Material> material = rim->Get<Renderer>()->SharedMaterial())
            material->Set(PropertyId::Of("_RimColor"), color);
    }
}

void CarCreator::SetWindowColor(std::string_view property, const Color& color) {
    Handle<Renderer> glass = Anchor("Windows") ? Anchor("Windows")->Get<Renderer>() : nullptr;
    if (glass && glass->SharedMaterial()) glass->SharedMaterial()->Set(PropertyId::Of(property), color);
}

void CarCreator::ChangeMaterialDirt(bool option) {
    // Even switching the dirt off needs dirtMaterial, for without it the method returns before it
    // changes anything.
    if (!dirtMaterial && (option || DirtUsage)) Log::Error("You don't have DIRT MATERIAL!");
    Handle<SceneObject> body = bodyParent ? bodyParent->Child("Body") : nullptr;
    if (!dirtMaterial || !body) return;

    std::vector<Ref<Material>> materials = body->Get<Renderer>()->SharedMaterials();
    for (Ref<Material>& material : materials) {
        // Materials with "stop" in their name are kept, while empty slots are filled. With dirt
        // on, the slots (paint, stop, none) become (dirt, stop, dirt); switching it off puts
        // standardMaterial there, not the paint.
        if (!material || !Contains(material->name, "stop"))
            material = option ? dirtMaterial : standardMaterial;
    }
    body->Get<Renderer>()->SetMaterials(std::move(materials));
}

} // namespace Lotmark::Customization
