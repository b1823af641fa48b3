/*
 * Checks how cars are dressed: that assembled cars match their models, that look texts are
 * accepted whole or not at all, and that ghosts, the editor and other players' cars leave the
 * saved look alone. A look travels as text with ten fields between semicolons; FromString and Wear
 * put it on a car, while ToString writes the stored choice. Further tests cover the colour
 * palette, small designer components and the car creator tool. The picture tests lay out cars with
 * their colours and parts, and the last test sends looks from a second player in a room.
 */
#include "engine/render/Camera.h"
#include "engine/render/Quality.h"
#include "engine/scene/Application.h"
#include "engine/scene/Template.h"
#include "engine/ui/Image.h"
#include "framework/networking/Networking.h"
#include "game/common/spare/MaterialLoader.h"
#include "game/common/spare/MeshAids.h"
#include "game/garage/customizing/CustomizeConfigNode.h"
#include "game/garage/customizing/GhostCustomizer.h"
#include "game/garage/customizing/creator/CarCreator.h"
#include "game/garage/customizing/windows/ColorPicker.h"
#include "game/garage/ui/CarPaint.h"
#include "tests/app/customizing/CustomizingTest.h"
#include "tests/app/session/RoomTest.h"

#include <set>

namespace Lotmark::Customization {

using namespace engine;

class CarLooksTest : public PlayerTest {
protected:
    // Each call loads another car into the scene, so a test can dress several of the same kind
    // differently and place them side by side.
    Handle<CarCustomizer> Showpiece(const std::string& id) {
        return Load("Cars/Templates/" + id + "/Common/Model")->Get<CarCustomizer>();
    }
    static std::vector<std::string> CarsOfGarages() {
        return Garage::GarageConfigNode::GetAllGarageObjectTypes();
    }
};

TEST_F(CarLooksTest, ADeliveredCarIsItsPlainModelAndAllItsPartsExist) {
    StartCore();
    for (const std::string& id : CarsOfGarages()) {
        SCOPED_TRACE(id);
        Handle<CarCustomizer> car = Showpiece(id);
        CarSettings& settings = *car->customCarSettings;
        Handle<SceneObject> plain = Load("Cars/" + id + "/model");
        for (const CarAssembler::Holder& built : {car->Body, car->Glass, car->FL_Wheel}) {
            Ref<Mesh> modelled = plain->FindBelow(built->Object().Name())->Get<MeshHolder>()->SharedMesh();
            // The assembled mesh has to be an object of its own and not the model's, yet with as
            // many triangles and the same size to within a thousandth.
            EXPECT_NE(built->SharedMesh(), modelled);
            EXPECT_EQ(built->SharedMesh()->Triangles().size(), modelled->Triangles().size())
                << built->Object().Name();
            EXPECT_LT((built->SharedMesh()->Bounds().size - modelled->Bounds().size).Length(), 1e-3);
        }
        Color modelsPaint = car->Body->Get<Renderer>()->SharedMaterial()->Color();
        // Only red, green and blue are compared; XYZ() leaves alpha out.
        EXPECT_LT((Vector4(PaintOf(*car)) - Vector4(modelsPaint)).XYZ().Length(), 0.01)
            << "the first of its colors is not its model's paint";
        for (const Color& color : settings.BodyColors)
            EXPECT_EQ(std::ranges::count(settings.BodyColors, color), 1);
        if (id != "bike") {
            Vector3 pipe = plain->Child("Exhaust")->Transform().LocalPosition() + Vector3(0, 0, 0.05f);
            EXPECT_LT((settings.RearBumper.Attachments.at(0).Position - pipe).Length(), 1e-3) << "exhaust";
        }

        std::size_t parts = 0;
        // Runs over the part types by number, which relies on them being consecutive from 0 with
        // SPOILER as the last. A type added after SPOILER would be passed over here and in the
        // picture tests.
        for (int type = 0; type <= int(PartType::SPOILER); ++type) {
            for (const MeshData& part : settings.Choices(PartType(type)))
                EXPECT_TRUE(++parts && (part.Mesh() || part.DisplayName == "customise.none"))
                    << part.objectPath;
        }
        EXPECT_EQ(Garage::CustomizeConfigNode::GetAvailableVehiclesParts(id).size(), parts);

        // The physics measures the wheel.
        Vector3 wheel = car->FL_Wheel->SharedMesh()->Bounds().size;
        // Every other rim must leave the bounds exactly equal, as a different size would change
        // how the car drives. Preview only picks the rim; CreateCar builds the mesh that is
        // measured.
        for (int rim = 1; rim < 4; ++rim) {
            settings.Preview(PartType::RIMS, rim);
            car->CreateCar();
            EXPECT_EQ(car->FL_Wheel->SharedMesh()->Bounds().size, wheel) << rim;
        }
    }
}

TEST_F(CarLooksTest, OnlyAWholeAndFittingTextChangesTheLook) {
    StartCore();
    CarSettings& car = *Showpiece("hatch")->customCarSettings;
    // Each text breaks one rule: too few fields, letters for numbers, an empty field, a first
    // field below -1, or an index beyond its choices. 2147483647 is the largest 32-bit int, so a
    // range check that adds 1 to it would overflow. The spoiler must stay unset after each, which
    // shows that a refused text is not applied in part.
    for (const char* bad :
         {"", "1;2", "a;b;c;d;e;f;g;h;i;j", "1;1;1;1;1;1;1;2147483647;0;-1", "1;1;1;1;1;1;1;1;1",
          "1;1;1;1;1;1;1;;1;-1", "-2;1;1;1;1;1;1;1;1;-1", "1;1;1;4;1;1;1;1;1;-1"}) {
        EXPECT_FALSE(car.FromString(bad)) << bad;
        EXPECT_FALSE(car.Spoiler.Mesh) << bad;
    }
    // A space before a number and extra fields after the tenth are tolerated. The first field, -1,
    // means no front bumper, and the eighth is the body colour, hence BodyColors[3]. ToString
    // still gives the zeros, because wearing a look does not change the stored choice.
    ASSERT_TRUE(car.FromString("-1;2;1;1;1;1;2; 3;1;-1;more"));
    EXPECT_TRUE(!car.FrontBumper.Mesh && car.RearBumper.Attachments.empty() && car.Spoiler.Mesh);
    EXPECT_EQ(car.BodyColor, car.BodyColors[3]);
    EXPECT_EQ(car.ToString(), "0;0;0;0;0;0;0;0;0;-1");

    // These setters, unlike FromString, are the way to choose a part or colour for the car itself,
    // and loading the default profile has to undo both.
    car.Hood.SetMeshIndex(1);
    car.SetBodyColorIndex(5);
    car.LoadDefaultProfile();
    EXPECT_EQ(car.ToString(), "0;0;0;0;0;0;0;0;0;-1");
}

TEST_F(CarLooksTest, GhostsAndTheEditorLeaveTheSavedLookAlone) {
    StartCore();
    std::set<std::string> looks;
    // Ghosts pick their look at random, so twenty of them must show at least five different ones.
    // Their body colour stays within the first three.
    for (int i = 0; i < 20; ++i) {
        auto ghost = FromText(R"(<template><use template="Cars/hatch/model">
            <GhostCustomizer blueprintProfile="Cars/Settings/hatch"/></use></template>)")
                         ->Get<GhostCustomizer>();
        looks.insert(ghost->Look().ToString());
        EXPECT_LT(ghost->Look().bodyColor, 3);
    }
    EXPECT_GE(looks.size(), 5u);

    Handle<CarCustomizer> car = Showpiece("hatch");
    Handle<CustomizerEditor> editor = car->Object().Add<CustomizerEditor>();
    // Both values are far out of range, and Validate brings each down to 2. The paint on the car
    // follows the edited look while its stored settings keep their zeros.
    editor->look.spoiler = editor->look.bodyColor = 9;
    editor->Validate();
    EXPECT_EQ(editor->look.ToString(), "-1;-1;-1;0;-1;-1;2;2;0;-1");
    EXPECT_EQ(PaintOf(*car), car->customCarSettings->BodyColors[2]);
    EXPECT_EQ(car->customCarSettings->ToString(), "0;0;0;0;0;0;0;0;0;-1");
}

// Its picture has once given it those of the motorbike.
TEST_F(CarLooksTest, EachVehicleKeepsItsOwnTyres) {
    StartCore();
    // Only the saloon gets another stored index, so tyres carried over from one vehicle to the
    // next would show up as a mismatch.
    Core::Data()->GetProperty<int>("saloonTireIndex", 0)->SetValue(1);
    for (const char* id : {"hatch", "saloon", "bike"}) {
        Handle<Image> paint = Create()->Add<Image>();
        Garage::CarPaint::Show(*paint, id, Nembrio::Networking::myPlayer());
        const Ref<CarSettings>& shown = Showpiece(id)->customCarSettings;
        EXPECT_EQ(shown->Tire.MeshIndex(), shown->tireIndex) << id;
    }
}

TEST_F(CarLooksTest, APaletteGrowsButNeverShrinks) {
    StartCore();
    Handle<ColorPicker> picker = Load("Garage/Customizing/Palette")->Get<ColorPicker>();
    int changes = 0;
    Subscription counting = ColorSlot::ColorChanged.Add([&] { ++changes; });
    Color faint = {0, 0, 1, 0.5f};
    picker->Init({Color::Red(), Color::Green(), faint});
    // Three selections make one change: the repeated colour is not announced again, and black is
    // not in the palette, so the selection stays on the faint blue with its alpha intact.
    for (Color color : {faint, faint, Color::Black()}) picker->SetSelectedColor(color);
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(picker->SelectedColor(), faint);
    EXPECT_EQ(ColorSlot::Selected->ColorIndex, 2);
    picker->Init({Color::Red()});
    // The two surplus slots are kept for a later, larger palette, but only one is still found
    // below the picker.
    EXPECT_EQ(picker->slots.size(), 3u);
    EXPECT_EQ(picker->Object().GetAllBelow<ColorSlot>().size(), 1u);
}

TEST_F(CarLooksTest, TheDesignersAidsDoTheirWork) {
    StartCore();
    Handle<SceneObject> all = FromText(R"(<template><object name="All">
        <object name="Eye"><Camera/></object>
        <object name="Loader"><MaterialLoader/><MaterialLoaderCameraView cam="../Eye"/><object name="Quad"/></object>
        <object name="Cube" position="5 0 0"><MeshHolder/><MeshSizeDisplay/>
          <MeshRenderer><materials><item value="Materials/Main"/></materials></MeshRenderer>
          <ColorizeMeshWithArrayIndex textureIndex="7"/></object>
        <object name="Canvas"><RectTransform/><Canvas/><object name="Fill"><RectTransform sizeDelta="9 9"/><Image/>
          <MeshDebuggerProxyUI/><ColorSliderSmartPropertyUpdate editedColor="." smartPropertyKey="met"
                                                                sliderFillConditionMetColor="0 1 0 1"/></object></object>
        </object></template>)");
    // The camera view component has already put the quad half a unit in front of the camera, which
    // sits at the origin.
    EXPECT_NEAR(all->Child("Loader/Quad")->Transform().Position().z, 0.5, 1e-5);
    // Works on a copy, since colouring the shared cube would change it for all its users. It needs
    // one colour per vertex before ColorizeMesh can write the index 7 into the red channel.
    Ref<Mesh> cube = Mesh::Cube()->Copy();
    cube->SetColors(std::vector<Color>(cube->Positions().size(), Color::White()));
    all->Child("Cube")->Get<MeshHolder>()->SetMesh(cube);
    all->GetBelow<ColorizeMeshWithArrayIndex>()->ColorizeMesh();
    Core::Data()->GetTemporaryProperty<bool>("met")->SetValue(true);
    // The components react in their updates: within these steps the loader removes itself and the
    // fill turns green because "met" is now true.
    player.Step(2);

    EXPECT_FALSE(all->Child("Loader"));
    EXPECT_EQ(cube->Colors().back(), (Color32{7, 255, 255, 255}));
    EXPECT_NEAR(all->GetBelow<MeshSizeDisplay>()->rendererBounds.centre.x, 5, 1e-5);
    Ref<Mesh> drawn = all->GetBelow<MeshDebuggerProxyUI>()->mesh;
    // An assertion, because the next line reads the first vertex and must not run on an empty
    // mesh.
    ASSERT_EQ(drawn->VertexCount(), 4);
    EXPECT_EQ(drawn->Colors()[0], (Color32{0, 255, 0, 255}));
}

class CarCreatorTest : public PlayerTest {
protected:
    void ChangeRimsAndWing() {
        application.Load();
        StartCore();
        scenes.Load("Tools/CarCreator");
        player.WaitUntil("the tool", [] { return bool(scenes.Find<CarCreator>()); });
        player.Use(InputDevice::Mouse);
        player.Step(3);
        // The order matters: Rims comes before Rim4 and Color3, and RearWing before Spoiler2,
        // since a choice applies to the part picked before it.
        for (const char* control : {"Rims", "Rim4", "Color3", "RearWing", "Spoiler2"}) player.Press(control);
    }
};

TEST_F(CarCreatorTest, SwapsMeshesAndKeepsItsAnchors) {
    ChangeRimsAndWing();
    Handle<CarCreator> creator = scenes.Find<CarCreator>();
    auto meshAt = [&](const char* path) {
        return creator->bodyParent->Child(path)->Get<MeshHolder>()->SharedMesh();
    };
    EXPECT_EQ(meshAt("Body/Wheels/RR_Wheel/Rim"), resources.Load<Mesh>("Cars/wheels/Rim4"));
    EXPECT_EQ(meshAt("Body/RearWing/RearWing"), resources.Load<Mesh>("Cars/hatch/model/Spoiler2"));
    // Loading the car again takes the changes back. The wing's object must survive for its mesh to
    // be asked for, so the last check wants the anchor present and empty, and the wheel must still
    // have three children.
    creator->LoadCar();
    EXPECT_EQ(creator->bodyParent->Child("Body/Wheels/RR_Wheel")->Children().size(), 3u);
    EXPECT_FALSE(meshAt("Body/RearWing/RearWing"));
}

using LongCarCreatorPictures = CarCreatorTest;

TEST_F(LongCarCreatorPictures, AfterAChange) {
    ChangeRimsAndWing();
    player.Wait(1.5);
    player.Picture("customizing/creator");
}

using LongCarLooksPictures = CarLooksTest;

TEST_F(LongCarLooksPictures, EveryCarWithItsLastParts) {
    StartCore();
    Handle<SceneObject> eye =
        FromText(R"(<template><object name="Eye" tag="MainCamera"><SceneLook ambientIntensity="0.8"/>
        <Camera fieldOfView="22" clearMode="Color" clearColor="$dim"/><Light kind="Directional" intensity="0.6"/></object></template>)");
    for (const std::string& id : CarsOfGarages()) {
        std::array cars = {Showpiece(id), Showpiece(id)};
        Box size = cars[0]->Body->SharedMesh()->Bounds();
        float reach = size.size.Length();
        for (int side : {0, 1}) {
            CarLook look = {.bodyColor = 3, .rimColor = 3};
            for (int type = 0; type <= int(PartType::SPOILER); ++type)
                look[PartType(type)] = int(cars[side]->customCarSettings->Choices(PartType(type)).size()) - 1;
            cars[side]->Wear(look.ToString());
            // The pair stands 0.45 reach left and right of the middle, turned 180 degrees apart,
            // so one picture shows front and back. Distances scale with the car's size, which
            // keeps a bike and a saloon equally large in the frame.
            cars[side]->Transform().SetPose({(side - 0.5f) * reach * 0.9f, 0, 0},
                                            Quaternion::Euler(0, side ? 35 : 215, 0));
        }
        eye->Transform().SetPosition({0, reach * 0.65f, -reach * 2.8f});
        eye->Transform().LookAt(size.centre);
        player.Picture("customizing/last-" + id);
        for (const auto& car : cars) car->Object().DestroyNow();
    }
}

// One picture for each car: its colours in the first rows, then each choice of each part, seen from where the
// part sits.
TEST_F(LongCarLooksPictures, EveryColorAndPart) {
    Screen::SetResolution(2560, 1440, false);
    StartCore();
    Quality::Set("High");
    Handle<SceneObject> eye =
        FromText(R"(<template><object name="Eye" tag="MainCamera"><SceneLook ambientIntensity="0.8"/>
        <Camera fieldOfView="9.7" clearMode="Color" clearColor="$dim"/><Light kind="Directional" intensity="0.6"/></object></template>)");
    for (const std::string& id : CarsOfGarages()) {
        std::vector<Handle<CarCustomizer>> cars;
        auto add = [&](const CarLook& look, bool isFromBehind) {
            Handle<CarCustomizer> car = cars.emplace_back(Showpiece(id));
            car->Wear(look.ToString());
            car->Transform().SetRotation(Quaternion::Euler(0, isFromBehind ? 35 : 215, 0));
        };
        add({}, true);
        // Stays valid while the vector grows, because it refers to the first car's settings and
        // not to an element of the vector.
        CarSettings& settings = *cars[0]->customCarSettings;
        for (int color = 1; color < int(settings.BodyColors.size()); ++color)
            add({.bodyColor = color}, color % 2 == 0);
        for (int type = 0; type <= int(PartType::SPOILER); ++type) {
            for (int part = 1; part < int(settings.Choices(PartType(type)).size()); ++part) {
                // Spreads the colours over the parts. With six colours, type 2 and part 1 give (6
                // + 1) % 6 = 1.
                CarLook look{.bodyColor = (type * 3 + part) % int(settings.BodyColors.size())};
                look[PartType(type)] = part;
                add(look, type != int(PartType::HOOD) && type != int(PartType::FRONT_BUMPER));
            }
        }
        constexpr int columns = 7;
        Box size = cars[0]->Body->SharedMesh()->Bounds();
        float reach = size.size.Length() * 0.95f;
        // Seven columns run from -3 to 3 and rows go from the back towards the camera. Car 9, for
        // example, is in column 2 and row 1, so it stands at x = -1 and z = 0.5 x 1.25 = 0.625,
        // both times reach. The offset of 1.5 centres four rows.
        for (int i = 0; i < int(cars.size()); ++i)
            cars[i]->Transform().SetPosition(
                Vector3(float(i % columns) - 3, 0, (1.5f - float(i / columns)) * 1.25f) * reach);
        eye->Transform().SetPosition(Vector3(0, 11, -21) * reach);
        eye->Transform().LookAt({});
        player.Picture("customizing/all-" + id);
        for (const auto& car : scenes.FindAll<CarCustomizer>(true)) car->Object().DestroyNow();
    }
}

using LongWaitLooks = RoomTest;

TEST_F(LongWaitLooks, EachPlayersCarKeepsItsOwn) {
    JoinAndDriveOff();
    SecondPlayer other(player, Address());
    other.DriveOff();
    Handle<CarCustomizer> own = Car()->Get<CarCustomizer>(), his;
    player.WaitUntil("his car", [&] {
        // Keeps the last car that is not the player's own; until the other player's car has
        // appeared, the handle stays empty and the wait goes on.
        for (const auto& car : scenes.FindAll<CarCustomizer>(true)) his = car == own ? his : car;
        return bool(his);
    });
    auto tell = [&](const char* look) {
        // The lambda captures nothing: the look is handed over as an argument and reaches the
        // second player as he.text.
        other.Do(
            [](Guest& he) { Nembrio::Networking::myPlayer()->SetPlayerProperty("Customization", he.text); },
            look);
        player.Wait(0.5);
    };
    const std::vector<Color> colors = own->customCarSettings->BodyColors;
    tell("1;1;1;1;1;1;2;5;1;-1");
    player.WaitUntil("his paint", [&] { return PaintOf(*his) == colors[5]; });
    Ref<Mesh> body = his->Body->SharedMesh();

    tell("");
    for (const char* bad : {"1;2", "a;b;c;d;e;f;g;h;i;j", "0;0;0;0;0;0;0;2147483647;0;-1"}) {
        // Announced before sending, once for each bad look, so every refusal has to be reported.
        Expect("a look that it cannot wear");
        tell(bad);
    }
    Expect("a look that it cannot wear");
    // A number where text is expected must be refused in the same way and not break the receiver.
    other.Do([](Guest&) { Nembrio::Networking::myPlayer()->SetPlayerProperty("Customization", 7); });
    player.Wait(1);
    // The very same mesh object shows that none of the refused looks rebuilt his car, and the
    // player's own car has kept its first colour throughout.
    EXPECT_EQ(his->Body->SharedMesh(), body);
    EXPECT_EQ(PaintOf(*own), colors[0]);
    EXPECT_EQ(own->customCarSettings->ToString(), "0;0;0;0;0;0;0;0;0;-1");
}

} // namespace Lotmark::Customization
