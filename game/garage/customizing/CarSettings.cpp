/*
 * Keeps the chosen parts and colours of one car as saved indices, and turns indices into the
 * meshes, textures and colours to show. Init comes first, since it binds the slots to their keys
 * and builds the colour lists. Load then mends the saved indices, reads them as a CarLook and
 * passes that to Show, which fills the slots through ShowPart. Preview and FromString end in these
 * two methods as well, but do not save the indices they are given.
 */
#include "game/garage/customizing/CarSettings.h"

#include "engine/render/Mesh.h"
#include "engine/render/Texture.h"
#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"
#include "game/common/catalogues/Catalogue.h"

#include <array>

namespace Lotmark::Customization {

using namespace engine;

DESCRIBE(CarSettings) {
    c.Base<Resource>().FIELD(carID).FIELD(wheelScale).FIELD(tireIndex).FIELD(keySuffix).FIELD(hasOpenWheels);
}

namespace {

constexpr std::array chosenPartTypes = {PartType::HOOD,    PartType::FRONT_BUMPER, PartType::REAR_BUMPER,
                                        PartType::RIMS,    PartType::SKIRTS,       PartType::DECALS,
                                        PartType::EXHAUST, PartType::SPOILER};

// Without a running Core there is no data service to ask, so the index lives in a property made
// here that starts at the default.
Ref<Nembrio::SmartProperty<int>> SavedIndex(const std::string& key, int defaultIndex) {
    return Core::IsInitialized() ? Core::Data()->GetProperty<int>(key, defaultIndex)
                                 : Make<Nembrio::SmartProperty<int>>(defaultIndex);
}

bool LiesIn(const auto& list, int index) {
    return index >= 0 && index < std::ssize(list);
}

Ref<Mesh> MeshAt(std::span<const MeshData> list, int index) {
    return LiesIn(list, index) ? list[index].Mesh() : nullptr;
}

std::vector<Color> OwnThenShared(std::vector<Color> own, const std::vector<Color>& shared) {
    own.insert(own.end(), shared.begin(), shared.end());
    return own;
}

} // namespace

CarMeshData::CarMeshData(const std::string& key, int defaultIndex) : index(SavedIndex(key, defaultIndex)) {
    // With a default of 0, a saved -1 becomes 0 and is saved so; a saved 5 stays even if the list
    // is shorter, as no list is known here.
    if (MeshIndex() < defaultIndex) SetMeshIndex(defaultIndex);
}

// The copy has no bound slots, colour lists or catalogue node yet, so call Init or Load on it
// before setting a choice.
Ref<CarSettings> CarSettings::Copy() const {
    auto copy = Make<CarSettings>();
    copy->carID = carID;
    copy->wheelScale = wheelScale;
    copy->tireIndex = tireIndex;
    copy->keySuffix = keySuffix;
    copy->hasOpenWheels = hasOpenWheels;
    return copy;
}

CarMeshData* CarSettings::GetPartData(PartType type) {
    // In the number order of PartType, as in CarLook's operator[]; a type beyond these eight gives
    // null instead of throwing.
    std::array slots = {&Hood, &FrontBumper, &RearBumper, &Rim, &Skirt, &Decal, &Exhaust, &Spoiler};
    return LiesIn(slots, int(type)) ? slots[int(type)] : nullptr;
}

const CompatibilePatsConfigNode& CarSettings::Config() {
    // The node is looked up once and then kept, an empty one too, so callers need no null check.
    if (!config && Core::IsInitialized()) config = ReadCatalogueNode<CompatibilePatsConfigNode>();
    if (!config) config = Make<CompatibilePatsConfigNode>();
    return *config;
}

std::span<const MeshData> CarSettings::Choices(PartType type) {
    std::span<const MeshData> own;
    if (const CompatibileParts* car = CarParts()) own = car->Meshes(type);
    // Only rims fall back to the shared list: a car with none of its own and six shared ones
    // offers those six.
    if (own.empty() && type == PartType::RIMS) return Config().rims;
    return own;
}

int CarSettings::FirstIndex(PartType type) {
    const CompatibileParts* car = CarParts();
    // Choices has no list for decals, which are textures, so the car itself has to count them.
    return !Choices(type).empty() || (car && car->Count(type) > 0) ? 0 : -1;
}

// The saved choices.

void CarSettings::Init(std::string id, std::string suffix) {
    carID = std::move(id);
    keySuffix = std::move(suffix);
    Init();
}

void CarSettings::Init() {
    // For carID "van", name "Hood" and suffix "2" the key is "vanHoodIndex2"; changing any piece
    // of it loses touch with what is saved.
    auto key = [this](const char* name) { return carID + name + "Index" + keySuffix; };
    // Each assignment replaces the whole slot, so meshes and attachments on show are dropped until
    // a loader fills them again.
    Body = {key("Body"), -1};
    BrakeLights = {key("BrakeLights"), -1};
    LeftBlinkers = {key("LeftBlinkers"), -1};
    RightBlinkers = {key("RightBlinkers"), -1};
    Plates = {key("Plates"), -1};
    Interior = {key("Interior"), -1};
    Window = {key("Window"), -1};
    Lamps = {key("Lamps"), -1};
    Rim = {key("Rim"), 0};
    Brake = {key("Brake"), 0};
    Tire = {key("Tire"), tireIndex};
    FrontBumper = {key("FrontBumper"), FirstIndex(PartType::FRONT_BUMPER)};
    RearBumper = {key("RearBumper"), FirstIndex(PartType::REAR_BUMPER)};
    Skirt = {key("Skirt"), FirstIndex(PartType::SKIRTS)};
    Exhaust = {key("Exhaust"), FirstIndex(PartType::EXHAUST)};
    Hood = {key("Hood"), FirstIndex(PartType::HOOD)};
    Spoiler = {key("Spoiler"), FirstIndex(PartType::SPOILER)};
    Decal = {key("Decal"), FirstIndex(PartType::DECALS)};
    bodyColorIndex = SavedIndex(key("BodyColor"), 0);
    rimColorIndex = SavedIndex(key("RimColor"), 0);

    // With two colours of the car's own, index 2 is the first shared one. A car that the catalogue
    // does not know gets no colours, not even the shared ones.
    const CompatibileParts* car = CarParts();
    BodyColors = car ? OwnThenShared(car->bodyColors, Config().bodyColors) : std::vector<Color>();
    RimColors = car ? OwnThenShared(car->rimColors, Config().rimColors) : std::vector<Color>();
}

CarLook CarSettings::SavedLook() const {
    return {FrontBumper.MeshIndex(), RearBumper.MeshIndex(), Skirt.MeshIndex(),   Rim.MeshIndex(),
            Exhaust.MeshIndex(),     Hood.MeshIndex(),       Spoiler.MeshIndex(), BodyColorIndex(),
            RimColorIndex(),         Decal.MeshIndex()};
}

void CarSettings::SetBodyColorIndex(int index) {
    // An index outside the list makes at() throw before anything is saved.
    BodyColor = BodyColors.at(index);
    bodyColorIndex->SetValue(index);
}

void CarSettings::SetRimColorIndex(int index) {
    RimColor = RimColors.at(index);
    rimColorIndex->SetValue(index);
}

void CarSettings::LoadDefaultProfile() {
    // Parts change only in their saved indices here and need a Load to be seen, while the shown
    // colours are set along with theirs.
    Tire.SetMeshIndex(tireIndex);
    Brake.SetMeshIndex(0);
    for (PartType type : chosenPartTypes) GetPartData(type)->SetMeshIndex(FirstIndex(type));
    if (!BodyColors.empty()) SetBodyColorIndex(0);
    if (!RimColors.empty()) SetRimColorIndex(0);
}

// An empty list proves nothing about an index. Older saves have given some cars the tyres of others.
void CarSettings::MendSavedIndices() {
    auto isAstray = [](const auto& list, int index) { return !list.empty() && !LiesIn(list, index); };
    // A car with rims of its own counts its rim index in that list, so the length of the shared
    // one says nothing about it.
    bool hasOwnRims = CarParts() && !CarParts()->rims.empty();
    Tire.SetMeshIndex(tireIndex);
    if (isAstray(Config().brakes, Brake.MeshIndex())) Brake.SetMeshIndex(0);
    if (!hasOwnRims && isAstray(Config().rims, Rim.MeshIndex())) Rim.SetMeshIndex(0);
    if (isAstray(BodyColors, BodyColorIndex())) SetBodyColorIndex(0);
    if (isAstray(RimColors, RimColorIndex())) SetRimColorIndex(0);
}

// What is on show.

void CarSettings::Load() {
    Init();
    LoadParts();
}

void CarSettings::Load(CarSettings& profile) {
    // Mending must come before the look is read, or a stray index would still be the one shown.
    profile.MendSavedIndices();
    CarLook look = profile.SavedLook();
    Show(look, profile.Tire.MeshIndex(), profile.Brake.MeshIndex());
    if (LiesIn(BodyColors, look.bodyColor)) SetBodyColorIndex(look.bodyColor);
    if (LiesIn(RimColors, look.rimColor)) SetRimColorIndex(look.rimColor);
}

void CarSettings::Preview(PartType type, int index) {
    // Going back to the saved look first undoes an earlier preview, so only one part at a time
    // differs from it.
    LoadParts();
    ShowPart(type, index);
}

bool CarSettings::FromString(std::string_view text) {
    std::optional<CarLook> look = CarLook::Parse(text);
    if (!look) return false;
    bool hasColors =
        !CarParts() || (LiesIn(BodyColors, look->bodyColor) && LiesIn(RimColors, look->rimColor));
    bool hasRim = LiesIn(Choices(PartType::RIMS), look->rims) || LiesIn(Config().rims, look->rims);
    // All checks come before Show touches a slot, so a refused text leaves the car as it was.
    // Parts other than rims are not checked: a hood index past its list just shows no hood.
    if (!hasColors || !hasRim) return false;

    Show(*look, Tire.MeshIndex(), Brake.MeshIndex());
    // With two own rims and six shared ones, index 4 lies outside the car's list and leaves the
    // slot empty; shared rim 4 then fills it.
    if (!Rim.Mesh) Rim.Mesh = MeshAt(Config().rims, look->rims);
    return true;
}

// The look comes by value because its operator[] is not const. A colour index outside its list
// keeps the colour shown before, whereas such a part index empties the slot.
void CarSettings::Show(CarLook look, int tire, int brake) {
    Tire.Mesh = MeshAt(Config().tires, tire);
    Brake.Mesh = MeshAt(Config().brakes, brake);
    for (PartType type : chosenPartTypes) ShowPart(type, look[type]);
    if (LiesIn(BodyColors, look.bodyColor)) BodyColor = BodyColors[look.bodyColor];
    if (LiesIn(RimColors, look.rimColor)) RimColor = RimColors[look.rimColor];

    const CompatibileParts* car = CarParts();
    if (!car) return;
    Body.Mesh = car->body.Mesh();
    BrakeLights.Mesh = car->brakeLights.Mesh();
    Interior.Mesh = car->interior.Mesh();
    Lamps.Mesh = car->lamps.Mesh();
    Plates.Mesh = car->plates.Mesh();
    Window.Mesh = car->window.Mesh();
}

void CarSettings::ShowPart(PartType type, int index) {
    if (type == PartType::DECALS) {
        const CompatibileParts* car = CarParts();
        Decal.Decal = car && LiesIn(car->decals, index) ? car->decals[index].Decal() : nullptr;
    } else if (CarMeshData* slot = GetPartData(type)) {
        std::span<const MeshData> list = Choices(type);
        // Mesh and attachments are replaced together, so no attachment outlives the part it
        // belonged to; -1 and an index past the end both clear the slot.
        slot->Mesh = MeshAt(list, index);
        slot->Attachments = LiesIn(list, index) ? list[index].Attachments : std::vector<Attachment>();
    }
}

} // namespace Lotmark::Customization
