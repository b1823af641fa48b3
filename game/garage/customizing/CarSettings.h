#pragma once

#include "engine/scene/Resources.h"
#include "framework/core/properties/SmartProperty.h"
#include "game/garage/customizing/CarLook.h"
#include "game/garage/customizing/CompatibileParts.h"

namespace Lotmark::Customization {

// One slot of a car: what it shows, and which part the player has chosen for it.
class CarMeshData {
public:
    CarMeshData() = default;
    CarMeshData(const std::string& key, int defaultIndex); // a saved index below the default is raised to it

    engine::Ref<engine::Mesh> Mesh;
    engine::Ref<engine::Texture> Decal;
    std::vector<Attachment> Attachments;

    int MeshIndex() const { return index ? index->Value() : -1; }
    void SetMeshIndex(int newIndex) { index->SetValue(newIndex); } // saves it

private:
    engine::Ref<Nembrio::SmartProperty<int>> index;
};

// The player's saved choices for one model of car, and the meshes and colours that a car shows. An asset is
// shared, so a car works on a Copy.
class CarSettings final : public engine::Resource {
    DESCRIBED(CarSettings)

public:
    std::string carID;
    engine::Vector3 wheelScale = {1, 1, 1};
    int tireIndex = 0;          // in the shared list; the player has no choice
    std::string keySuffix;      // ends every key of the save
    bool hasOpenWheels = false; // rim and brake are seen from both sides

    engine::Ref<CarSettings> Copy() const; // of the fields above

    // What is on show. Init makes the slots, the loaders fill them.
    CarMeshData Body, BrakeLights, LeftBlinkers, RightBlinkers, Plates, Interior, Brake, Tire, Window, Lamps;
    CarMeshData FrontBumper, RearBumper, Skirt, Rim, Exhaust, Hood, Spoiler, Decal;
    std::vector<engine::Color> BodyColors, RimColors; // the car's own, then the shared ones
    engine::Color BodyColor = engine::Color::White(), RimColor = engine::Color::White();

    CarMeshData* GetPartData(PartType type); // none for what cannot be chosen

    const CompatibilePatsConfigNode& Config(); // an empty one without a configuration
    const CompatibileParts* CarParts() { return Config().GetCarParts(carID); }
    std::span<const MeshData> Choices(PartType type); // those that its index picks from

    // The saved choices.
    void Init();
    void Init(std::string id) { Init(std::move(id), keySuffix); }
    void Init(std::string id, std::string suffix);
    CarLook SavedLook() const;
    std::string ToString() const { return SavedLook().ToString(); }
    int BodyColorIndex() const { return bodyColorIndex->Value(); }
    int RimColorIndex() const { return rimColorIndex->Value(); }
    void SetBodyColorIndex(int index); // saved and shown; it must lie in the list
    void SetRimColorIndex(int index);
    void LoadDefaultProfile(); // all back to the first of each list

    // Showing them. A colour, tyre, brake or shared rim that is not in its list goes back to the default.
    void Load();
    void LoadParts() { Load(*this); }
    void Load(CarSettings& profile); // the choices of another; its colours are saved as these settings' own

    // Showing others; the saved choices stay. A text that is no look for this car changes nothing.
    void Preview(PartType type, int index);
    [[nodiscard]] bool FromString(std::string_view text);

private:
    int FirstIndex(PartType type);
    void MendSavedIndices();
    void Show(CarLook look, int tire, int brake);
    void ShowPart(PartType type, int index);

    engine::Ref<CompatibilePatsConfigNode> config;
    engine::Ref<Nembrio::SmartProperty<int>> bodyColorIndex, rimColorIndex;
};

} // namespace Lotmark::Customization
