#pragma once

#include "engine/base/Color.h"
#include "engine/scene/Component.h"

namespace engine {
class LensFlare;
class Material;
class Resource;
} // namespace engine

namespace Lotmark::Customization {

// A designer's tool that dresses a car in a scene: ./play --scene Tools/CarCreator
//
// It puts a placeholder below each anchor of the car's "Body", and gives it the mesh of the chosen sample.
// Colours are written into shared materials, and nothing is saved.
class CarCreator final : public engine::Component {
    DESCRIBED(CarCreator)

public:
    using Objects = std::vector<engine::Handle<engine::SceneObject>>;
    using MaterialRef = engine::Ref<engine::Material>;

    // What a designer sets. Each sample has a MeshHolder.
    engine::Handle<engine::SceneObject> bodyParent;
    Objects NewRim, NewTire, NewBase, NewPlate, NewExhaust, NewHood, NewFrontBumper, NewRearBumper;
    Objects NewSkirts, NewRearWing, NewDecals;
    Objects FlaresPosition;
    MaterialRef RimsMat, TiresMat, BrakeMat, RegiMat, ExhaustMat, HoodMat, FrontBumpMat, RearBumpMat;
    MaterialRef SkirtsMat, SpoilerMat;
    MaterialRef standardMaterial, dirtMaterial, CommonMaterial, WheelsMaterial;
    engine::Ref<engine::Resource> Decals; // without it decals are refused
    bool DirtUsage = false;

    // What has been chosen.
    int RimInt = 0, TiresInt = 0, BrakeInt = 0, RegiInt = 0, ExhaustInt = 0, HoodInt = 0, FrontBumpInt = 0;
    int RearBumpInt = 0, SkirtsInt = 0, SpoilerInt = 0;
    int i = 0;                                                 // placeholders changed
    bool CarInt = false, DecalsInt = false, FlaresInt = false; // these are set up

    void LoadCar();
    void InitializeFirstSetup(); // the first of each kind
    void Clear();                // forgets the car and all samples

    void ChangeRims(int index);
    void ChangeTire(int index);
    void ChangeBase(int index);
    void ChangePlate(int index);
    void ChangeSkirts(int index);
    void ChangeExhaust(int index);
    void ChangeFrontBumper(int index);
    void ChangeRearBumper(int index);
    void ChangeHood(int index);
    void ChangeRearWing(int index);
    void ChangeDecals(int index);

    void UpdateColors(std::string_view type, const engine::Color& color); // "Rims" or "Windows"
    void ChangeMaterialDirt(bool option);
    void FillObjectList(Objects& output, const engine::SceneObject& source, const std::string& id);

private:
    engine::Handle<engine::SceneObject> Anchor(const std::string& name) const; // below the body; may be none
    Objects AnchorsIn(const std::string& group) const;
    void ClearPlaceholders();
    void CreatePlaceholders();
    void CreateDecalPlaceholder();
    void SetWindowColor(std::string_view property, const engine::Color& color);
    bool Change(const Objects& placeholders, const Objects& samples, int index, const MaterialRef& material);
    bool ChangeSingle(const std::string& anchor, const Objects& samples, int index,
                      const MaterialRef& material);

    Objects RimList, TireList, BaseList, PlateList, SkirtsList;
    std::vector<engine::Handle<engine::LensFlare>> FlareList;
    engine::Handle<engine::SceneObject> ActualDecal;
};

} // namespace Lotmark::Customization
