/*
 * Draws real pictures in a window of 640 by 360 and checks their pixels, with the middle at (320,
 * 180) and rows counted from the bottom. The fixture starts from the lowest quality, a black
 * background and a camera at z = -5; tests that need more, such as shadow maps, raise the quality
 * themselves. Picture draws the scene as it stands and hands back the result, and Painter::calls
 * then tells how many draw calls that took. World points are turned into pixels with the camera,
 * so it has to stay as it was when the picture was taken.
 */
#include "engine/base/Base64.h"
#include "engine/base/Files.h"
#include "engine/render/BlobShadow.h"
#include "engine/render/CanvasBatch.h"
#include "engine/render/Curtain.h"
#include "engine/render/DayTable.h"
#include "engine/render/LevelGroup.h"
#include "engine/render/Light.h"
#include "engine/render/MeshHolder.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/PictureFile.h"
#include "engine/render/Quality.h"
#include "engine/render/SceneLook.h"
#include "engine/render/StaticBatch.h"
#include "engine/render/SurfaceKind.h"
#include "engine/render/drawing/Painter.h"
#include "engine/render/drawing/ShaderPrograms.h"
#include "engine/scene/Layers.h"
#include "tests/support/WindowTest.h"

namespace engine {
namespace {

class PictureTest : public WindowTest {
protected:
    PictureTest() {
        Quality::Set(0);
        camera = AddCamera({0, 0, -5}, {});
        camera->clearMode = ClearMode::Color;
        camera->clearColor = Color::Black();
    }

    Handle<Renderer> Add(Ref<Mesh> mesh, const Vector3& position, Ref<Material> material) {
        Handle<SceneObject> object = Create("Thing");
        object->Transform().SetPosition(position);
        object->Add<MeshHolder>()->SetMesh(std::move(mesh));
        Handle<MeshRenderer> renderer = object->Add<MeshRenderer>();
        renderer->SetMaterial(std::move(material));
        return renderer;
    }
    // The unlit shader leaves the colour untouched by lights, so tests can compare pixels exactly.
    static Ref<Material> Plain(const Color& color) {
        auto material = Make<Material>(Shader::Find("unlit"));
        material->SetColor(color);
        return material;
    }
    // The picture's colour where a point of the world is.
    Color32 At(const Texture& picture, const Vector3& point) {
        // Uses the camera as it is now, not as it was when the picture was drawn. The point must
        // lie on the screen, since nothing here checks the range.
        Vector3 place = camera->WorldToScreen(point);
        return picture.Pixel(int(place.x), int(place.y));
    }

    Handle<Camera> camera;
};

TEST_F(PictureTest, WhatIsRightIsDrawnRight) {
    Add(Mesh::Cube(), {1, 0, 0}, Plain(Color::Red()));
    Ref<Texture> picture = Picture();
    EXPECT_EQ(picture->Pixel(320 + 70, 180), (Color32{255, 0, 0, 255}));
    // The same distance to the left of the middle must stay empty, so a picture flipped sideways
    // fails.
    EXPECT_EQ(picture->Pixel(320 - 70, 180), (Color32{0, 0, 0, 255}));
}

TEST_F(PictureTest, TheDrawnPictureOfAFileGivesItsPixelsAgain) {
    Path file = folders.data / "dot.png";
    Texture red(8, 8, {255, 0, 0, 255});
    ASSERT_TRUE(WriteBytes(file, WritePng(red)));
    Ref<Texture> texture = Texture::FromFile(file);
    Ref<Material> material = Plain(Color::White());
    material->SetMainTexture(texture);
    Add(Mesh::Cube(), {}, material);
    auto middle = [&] { return Picture()->Pixel(320, 180); };
    EXPECT_EQ(middle(), (Color32{255, 0, 0, 255}));
    // The pixels must still be readable after the texture has been drawn.
    EXPECT_TRUE(std::ranges::equal(texture->Pixels(), red.Pixels()));
    texture->SetFilter(TextureFilter::Nearest); // goes to the graphics card anew
    EXPECT_EQ(middle(), (Color32{255, 0, 0, 255}));

    // Fills the rows 0 to 3, which are 8 * 4 = 32 pixels. The rows above must keep the file's red,
    // so a write to part of a texture may not lose the rest.
    texture->SetPixels(0, 0, 8, 4, std::vector<Color32>(32, {0, 255, 0, 255}));
    texture->Upload();
    middle();
    EXPECT_EQ(texture->Pixel(0, 0), (Color32{0, 255, 0, 255})); // no longer the file's
    EXPECT_EQ(texture->Pixel(0, 7), (Color32{255, 0, 0, 255}));
    EXPECT_FALSE(Texture::FromFile(folders.data / "none.png"));
}

// A letter F of three bars, as any modelling program would write it: right-handed, seen from +z.
TEST_F(PictureTest, ModelFilesReadCorrectlyFromTheirFront) {
    std::vector<float> numbers;
    std::vector<std::uint16_t> corners;
    for (const Rect& bar :
         {Rect{-0.5f, -1, 0.3f, 2}, Rect{-0.5f, 0.7f, 1, 0.3f}, Rect{-0.5f, -0.1f, 0.7f, 0.3f}}) {
        // Three numbers make a vertex and each bar has four, so the bars start at vertex 0, 4 and
        // 8.
        auto first = std::uint16_t(numbers.size() / 3);
        for (auto [x, y] : {std::pair(bar.x, bar.y),
                            {bar.x + bar.width, bar.y},
                            {bar.x + bar.width, bar.y + bar.height},
                            {bar.x, bar.y + bar.height}})
            numbers.insert(numbers.end(), {x, y, 0});
        // Two triangles for a bar, anticlockwise when seen from +z, which is the front in glTF.
        for (int corner : {0, 1, 2, 0, 2, 3}) corners.push_back(std::uint16_t(first + corner));
    }
    ByteWriter data;
    // The positions come first: 12 vertices of 12 bytes are 144, then 18 indices of 2 bytes are
    // 36, together 180. The JSON below repeats these sizes and counts, so a change to the bars
    // must be carried over there.
    for (float number : numbers) data.Write(number);
    for (std::uint16_t corner : corners) data.Write(corner);
    std::string file =
        R"({"asset":{"version":"2.0"},"scene":0,"scenes":[{"nodes":[0]}],"nodes":[{"name":"F","mesh":0}],
        "meshes":[{"name":"Letter","primitives":[{"attributes":{"POSITION":0},"indices":1}]}],
        "accessors":[{"bufferView":0,"componentType":5126,"count":12,"type":"VEC3","min":[-1,-1,0],"max":[1,1,0]},
                     {"bufferView":1,"componentType":5123,"count":18,"type":"SCALAR"}],
        "bufferViews":[{"buffer":0,"byteOffset":0,"byteLength":144},{"buffer":0,"byteOffset":144,"byteLength":36}],
        "buffers":[{"byteLength":180,"uri":"data:application/octet-stream;base64,)" +
        ToBase64(data.bytes) + "\"}]}";
    WriteText(folders.data / "Letters/F.gltf", file);
    // The test's data folder becomes a place for content, so the letter can be loaded by its path
    // without the ending.
    folders.content.push_back(folders.data);
    Handle<SceneObject> letter = Load("Letters/F");
    ASSERT_TRUE(letter);
    EXPECT_TRUE(resources.Load<Mesh>("Letters/F/Letter"));
    letter->Get<MeshRenderer>()->SetMaterial(Plain(Color::White()));

    // Its front looks along +z here too.
    camera->Transform().SetPosition({0, 0, 5});
    // From here the world's -x is on the right. The letter reads correctly only if the reader has
    // turned glTF's right-handed axes into the engine's left-handed ones.
    camera->Transform().SetAngles({0, 180, 0});
    Ref<Texture> picture = Picture();
    // The number of pixels one unit covers at the letter's distance, so the points below can be
    // given in the letter's own measures.
    float height = camera->WorldToScreen({0, 1, 0}).y - 180;
    auto isWhite = [&](float x, float y) {
        return picture->Pixel(int(320 + x * height), int(180 + y * height)).r == 255;
    };
    // The three white points lie on the foot of the stem, the end of the top bar and the middle
    // bar. The black one is where the stem would stand if the letter were mirrored.
    EXPECT_TRUE(isWhite(-0.35f, -0.8f));
    EXPECT_TRUE(isWhite(0.4f, 0.85f));
    EXPECT_TRUE(isWhite(0.1f, 0));
    EXPECT_FALSE(isWhite(0.35f, -0.8f));

    camera->Transform().SetPosition({0, 0, -5});
    camera->Transform().SetAngles({0, 0, 0});
    for (const Color32& pixel : Picture()->Pixels()) ASSERT_EQ(pixel.r, 0); // nothing from behind
}

TEST_F(PictureTest, FiftyColoursAreOneDrawCall) {
    // A cube of paint whose upper half glows as a brake lamp.
    Ref<Mesh> car = Mesh::Cube()->Copy();
    std::vector<Color32> kinds;
    // The alpha of a vertex colour carries its surface kind, so one mesh with one material can
    // hold both paint and lamp.
    for (const Vector3& normal : car->Normals())
        kinds.push_back(
            {255, 255, 255, ToAlpha(normal.y > 0.5f ? SurfaceKind::BrakeLamp : SurfaceKind::Paint)});
    car->SetColors(std::span<const Color32>(kinds));
    auto paint = Make<Material>(Shader::Find("carpaint"));
    std::vector<Handle<Renderer>> cars;
    for (int i = 0; i < 50; i++) {
        // Ten columns and five rows, 1.5 apart and centred: x runs from -6.75 to 6.75 and y from
        // -3 to 3.
        Vector3 place = {float(i % 10) * 1.5f - 6.75f, float(i / 10) * 1.5f - 3, 8};
        cars.push_back(Add(car, place, paint));
        Overrides own;
        own.Set(PropertyId::Of("_Color"), Color::FromHsv(float(i) / 50, 1, 1));
        // The cars share mesh and material and differ just in these overrides, which must not
        // split the draw call.
        cars.back()->SetOverrides(own);
    }
    // Seen from above, so that the lamps on the upper faces are in the picture.
    camera->Transform().SetPosition({0, 6, -5});
    camera->Transform().LookAt({0, 0, 8});
    Ref<Texture> before = Picture();
    EXPECT_EQ(Painter::calls, 1);

    // Starts from the car's present overrides; a fresh set would lose its colour.
    Overrides braking = cars[12]->Overrides();
    braking.Set(PropertyId::Of("_Intensity"), 1.0f);
    cars[12]->SetOverrides(braking);
    Ref<Texture> after = Picture();
    EXPECT_EQ(Painter::calls, 1);
    Vector3 middle = cars[12]->Transform().Position();
    // The lamp on top changes, while the painted front of the same car and the lamp of its
    // neighbour do not.
    EXPECT_NE(At(*before, middle + Vector3{0, 0.5f, 0}), At(*after, middle + Vector3{0, 0.5f, 0}));
    EXPECT_EQ(At(*before, middle + Vector3{0, 0, -0.5f}), At(*after, middle + Vector3{0, 0, -0.5f}));
    Vector3 next = cars[13]->Transform().Position() + Vector3{0, 0.5f, 0};
    EXPECT_EQ(At(*before, next), At(*after, next));
}

TEST_F(PictureTest, MirroredPictureIsTheSameTheOtherWayRound) {
    Quality::Set(1);
    camera->allowsMultisampling = false;
    Handle<Light> sun = Create("Sun")->Add<Light>();
    sun->kind = LightKind::Directional;
    sun->shadows = ShadowKind::Hard;
    sun->Transform().SetAngles({50, 40, 0});
    auto dull = Make<Material>();
    Handle<Renderer> ground = Add(Mesh::Cube(), {0, -1.5f, 3}, dull);
    ground->Transform().SetLocalScale({12, 1, 12});
    Add(Mesh::Sphere(), {1, 0, 2}, dull)->Transform().SetLocalScale({1.5f, 2, 1.5f});
    Ref<Texture> plain = Picture();
    camera->SetProjectionFactor(Matrix4::Scale({-1, 1, 1}));
    // Mirroring reverses the order of each triangle's corners on the screen. Without this the
    // front faces would be dropped and the back faces drawn.
    camera->invertsCulling = true;
    Ref<Texture> mirrored = Picture();
    int differing = 0;
    for (int y = 0; y < 360; y++) {
        for (int x = 0; x < 640; x++) {
            // Column x of the plain picture belongs to column 639 - x of the mirrored one: 0 pairs
            // with 639.
            int difference = plain->Pixel(x, y).r - mirrored->Pixel(639 - x, y).r;
            if (std::abs(difference) > 24) differing++;
        }
    }
    // Allows 230400 / 200 = 1152 pixels to differ.
    EXPECT_LT(differing, 640 * 360 / 200); // edges fall a little otherwise
    // There is a shadow at all.
    sun->shadows = ShadowKind::None;
    Ref<Texture> bright = Picture();
    int shaded = 0;
    for (std::size_t i = 0; i < bright->Pixels().size(); i++)
        shaded += bright->Pixels()[i].r > mirrored->Pixels()[i].r + 30;
    EXPECT_GT(shaded, 200);
}

TEST_F(PictureTest, AMirroredWheelStaysRoundInAnotherWindow) {
    Add(Mesh::Sphere(), {}, Plain(Color::White()));
    camera->SetProjectionFactor(Matrix4::Scale({-1, 1, 1}));
    camera->invertsCulling = true;
    for (auto [width, height] : {std::pair(1280, 720), {900, 900}}) {
        // The mirror factor was set before the size changes, so it must work with the new window's
        // proportions and not with stored ones.
        Screen::SetResolution(width, height, false);
        Ref<Texture> picture = Picture();
        ASSERT_EQ(picture->Width(), width);
        // Counts the lit pixels along the middle row and the middle column. For a round outline
        // both counts are nearly the same.
        int across = 0, up = 0;
        for (int x = 0; x < width; x++) across += picture->Pixel(x, height / 2).r > 0;
        for (int y = 0; y < height; y++) up += picture->Pixel(width / 2, y).r > 0;
        EXPECT_GT(across, 100);
        EXPECT_NEAR(across, up, 3);
    }
}

TEST_F(PictureTest, AShadowInViewMakesNothingVisible) {
    Quality::Set(1);
    Handle<Light> sun = Create("Sun")->Add<Light>();
    sun->kind = LightKind::Directional;
    sun->shadows = ShadowKind::Hard;
    // The light shines straight down, so the cube at height 20 throws its shadow on the ground
    // right below it.
    sun->Transform().SetAngles({90, 0, 0});
    Add(Mesh::Cube(), {0, -1.5f, 0}, Make<Material>())->Transform().SetLocalScale({10, 1, 10});
    Handle<Renderer> above = Add(Mesh::Cube(), {0, 20, 0}, Make<Material>());
    Ref<Texture> picture = Picture();
    // The ground's upper face is at y = -1. The shadow reaches from x = -0.5 to 0.5, so x = 2 lies
    // in the light.
    EXPECT_LT(At(*picture, {0, -1, 0}).r, At(*picture, {2, -1, 0}).r - 30);
    // The cube was drawn into the shadow map but is outside the camera's view, and the former must
    // not count as being seen.
    EXPECT_FALSE(above->IsVisible());
}

TEST_F(PictureTest, TheLevelOfDetailFollowsTheHeightOnScreen) {
    Quality::Set(2);
    Handle<Renderer> fine = Add(Mesh::Cube(), {}, Plain(Color::Red()));
    Handle<Renderer> coarse = Add(Mesh::Cube(), {}, Plain(Color::Green()));
    Handle<LevelGroup> group = Create("Car")->Add<LevelGroup>();
    // Each level names the smallest share of the screen's height at which it is still used, finest
    // first. Below the last limit nothing is drawn.
    group->levels = {{0.1f, {fine}}, {0.03f, {coarse}}};
    group->MarkChanged();
    for (auto [metres, color] :
         {std::pair(5.0f, Color::Red()), {15.0f, Color::Green()}, {40.0f, Color::Black()}}) {
        // The share shrinks with the distance: at 15 metres it is a third of that at 5, at 40 an
        // eighth. That passes first 0.1 and then 0.03, leaving the black background.
        camera->Transform().SetPosition({0, 0, -metres});
        EXPECT_EQ(At(*Picture(), {}), color.To32()) << metres;
    }
}

// A fault in one of them would show only when the game first needs it.
TEST_F(PictureTest, EveryShaderCompiles) {
    for (const auto& file : std::filesystem::directory_iterator(*folders.FindContent("Shaders"))) {
        if (file.path().extension() != ".shader") continue;
        // Shaders are found by their file's name without the ending.
        Ref<Shader> shader = Shader::Find(file.path().stem().string());
        ASSERT_TRUE(shader) << file.path();
        std::uint32_t allKeywords = shader->KeywordBits(shader->Keywords());
        // Tries four variants of each shader: plain, for particles, without a picture, and with
        // all its keywords plus skinning and fading. A program name of 0 means that there is none.
        for (std::uint32_t bits : {0u, ShaderVariant::Particles, ShaderVariant::NoPicture,
                                   allKeywords | ShaderVariant::Skinned | ShaderVariant::Faded})
            EXPECT_NE(ShaderPrograms::Get(*shader, bits).name, 0u) << file.path();
    }
}

// Forty different meshes below one object: one draw call, and each can still be hidden and measured.
// What an artist writes into the table of the day is what the sky shows, on all levels.
TEST_F(PictureTest, TheSkyHasTheColoursOfTheDay) {
    SceneLook& look = *Create("Look")->Add<SceneLook>();
    look.sky = resources.Load<Material>("Materials/Sky");
    Handle<Light> sun = Create("Sun")->Add<Light>();
    sun->kind = LightKind::Directional;
    camera->clearMode = ClearMode::Sky;
    for (const DayRow& row : DayTable::Get().rows) {
        for (int level : {0, 2}) {
            SCOPED_TRACE(row.height);
            Quality::Set(level);
            // A row's height is the sine of the sun's angle above the horizon: 0.5 gives 30
            // degrees.
            sun->Transform().SetAngles({ToDegrees(std::asin(row.height)), 0, 0});
            // Looks almost straight up, so the middle pixel shows the top of the sky.
            camera->Transform().SetAngles({-89, 0, 0});
            Color top = Picture()->Pixel(320, 180);
            EXPECT_NEAR(top.r, row.top.r, 0.02f);
            EXPECT_NEAR(top.b, row.top.b, 0.02f);
            camera->Transform().SetAngles({0, 0, 0}); // the sun stands behind
            // Looking level, the middle pixel lies on the horizon. An edge colour above 0.96 in
            // the table is expected to show as 0.96.
            EXPECT_NEAR(Color(Picture()->Pixel(320, 180)).g, std::min(row.edge.g, 0.96f), 0.02f);
        }
    }
}

TEST_F(PictureTest, JoinedMeshesStayApart) {
    Handle<SceneObject> street = Create("Street");
    std::vector<Handle<Renderer>> houses;
    auto wall = Plain(Color::Red());
    for (int i = 0; i < 40; i++) {
        Vector3 place = {float(i % 8) - 3.5f, float(i / 8) - 2, 2};
        // Each house gets its own copy of the mesh, so they cannot share a draw call before they
        // are joined.
        houses.push_back(Add(Mesh::Cube()->Copy(), place, wall));
        houses.back()->Transform().SetLocalScale({0.5f, 0.5f, 0.5f});
        houses.back()->Object().SetParent(street);
    }
    Picture();
    EXPECT_EQ(Painter::calls, 40);
    JoinStatic(*street);
    Ref<Texture> joined = Picture();
    EXPECT_EQ(Painter::calls, 1);
    EXPECT_EQ(At(*joined, houses[11]->Transform().Position()), (Color32{255, 0, 0, 255}));
    // Joining must not give a house the bounds of the whole street.
    EXPECT_EQ(houses[11]->Bounds().size, (Vector3{0.5f, 0.5f, 0.5f}));

    houses[11]->SetEnabled(false);
    // Moving and growing a house after the joining must still show in the picture.
    houses[12]->Transform().Move({0, 0, -1.5f});
    houses[12]->Transform().SetLocalScale({0.9f, 0.9f, 0.9f});
    Ref<Texture> changed = Picture();
    EXPECT_EQ(At(*changed, houses[11]->Transform().Position() - Vector3{0.2f, 0, 0}),
              (Color32{0, 0, 0, 255}));
    // The point is 0.4 from the centre, outside the old half width of 0.25 but inside the new one
    // of 0.45.
    EXPECT_EQ(At(*changed, houses[12]->Transform().Position() + Vector3{0.4f, 0, 0}),
              (Color32{255, 0, 0, 255}));
    EXPECT_TRUE(houses[13]->IsVisible());
    // One call for the houses still joined, one for the house that was moved.
    EXPECT_EQ(Painter::calls, 2);
}

TEST_F(PictureTest, OnlyTheHorizonIsSeenBeyondTheFarPlane) {
    camera->clearMode = ClearMode::Sky;
    camera->far = 100;
    auto shape = Make<Material>(Shader::Find("horizon"));
    auto stand = [&](const Vector3& place, const char* layer) {
        Handle<Renderer> renderer = Add(Mesh::Cube(), place, shape);
        // The size grows with the distance, 3 at z = 30 and 30 at z = 300, so all the cubes look
        // about equally large.
        renderer->Transform().SetLocalScale(Vector3::One() * place.z / 10);
        renderer->Object().SetLayer(Layers::Find(layer));
    };
    const Vector3 far{-80, 0, 300}, near{8, 0, 30}, usual{80, 0, 300}, sky{0, 100, 300};
    // Beyond the far plane at 100, but on the layer that is drawn there all the same.
    stand(far, "Horizon");
    stand(near, "Horizon"); // where the real thing is drawn, it has sunk into the ground
    // Just as far away as the first cube but on an ordinary layer, so the far plane cuts it off.
    stand(usual, "Default");
    Ref<Texture> picture = Picture();
    EXPECT_NE(At(*picture, far), At(*picture, sky));
    EXPECT_EQ(At(*picture, near), At(*picture, sky));
    EXPECT_EQ(At(*picture, usual), At(*picture, sky));
}

TEST_F(PictureTest, SpotsStandInForShadowMaps) {
    Handle<Light> sun = Create("Sun")->Add<Light>();
    sun->kind = LightKind::Directional;
    sun->shadows = ShadowKind::Soft;
    sun->Transform().SetAngles({60, 0, 0});
    Add(Mesh::Cube(), {0, -1.5f, 0}, Make<Material>())->Transform().SetLocalScale({10, 1, 10});
    Handle<BlobShadow> blob = Create("Person")->Add<BlobShadow>();
    blob->Transform().SetAngles({90, 0, 0}); // one metre above the ground
    Ref<Texture> spotted = Picture();
    // At the fixture's quality the spot darkens the ground below the person, although the light
    // asks for soft shadows.
    EXPECT_LT(At(*spotted, {0, -1, 0}).r, At(*spotted, {1, -1, 0}).r - 30);
    Quality::Set(1);
    Ref<Texture> mapped = Picture();
    // With shadow maps the spot has to go. The person has no mesh to throw a shadow, so both
    // places are about equally bright.
    EXPECT_NEAR(At(*mapped, {0, -1, 0}).r, At(*mapped, {1, -1, 0}).r, 6);
}

TEST_F(PictureTest, UserInterfaceBlendsDisplayValues) {
    CanvasPicture canvas;
    for (auto [x, y] : {std::pair(100.0f, 100.0f), {300, 100}, {300, 200}, {100, 200}})
        canvas.vertices.push_back({{x, y, 0}, {}, {255, 255, 255, 51}});
    canvas.indices = {0, 1, 2, 0, 2, 3};
    CanvasBatch& batch = canvas.batches.emplace_back();
    batch.indexCount = 6;
    batch.clip = Rect{0, 0, 250, 1000};
    Ref<Texture> picture = ReadPictureNow(WritePng(*Picture()));
    // White with alpha 51 over black is expected as 255 * 51 / 255 = 51, the result of blending
    // stored values directly. Blending in linear light would come out brighter.
    EXPECT_EQ(picture->Pixel(200, 150), (Color32{51, 51, 51, 255}));
    // Within the quad, which reaches to x = 300, but past the clip's edge at 250.
    EXPECT_EQ(picture->Pixel(280, 150), (Color32{0, 0, 0, 255}));
    EXPECT_EQ(picture->Pixel(200, 250), (Color32{0, 0, 0, 255}));
}

TEST_F(PictureTest, BehindACurtainThingsStayVisibleButOnlyTheFirstPictureIsDrawn) {
    Handle<Renderer> cube = Add(Mesh::Cube(), {}, Plain(Color::Green()));
    Handle<Curtain> curtain = Create()->Add<Curtain>();
    RunFrames();
    EXPECT_GT(Painter::calls, 0);
    RunFrames(3);
    // The count falls to 0 because nothing is drawn, yet the cube must keep the visibility it had.
    EXPECT_EQ(Painter::calls, 0);
    EXPECT_TRUE(cube->IsVisible());
    // Drawing has to start again by itself once the curtain is gone.
    curtain->Destroy();
    RunFrames(3);
    EXPECT_GT(Painter::calls, 0);
}

TEST_F(PictureTest, CamerasDrawIntoTexturesOnRequest) {
    Add(Mesh::Cube(), {}, Plain(Color::Green()));
    auto photo = Make<RenderTexture>(64, 32, 4);
    // Disabled, the camera takes no part in ordinary frames; the call below draws all the same,
    // into the texture it is given.
    camera->SetEnabled(false);
    camera->Draw(photo);
    Ref<Texture> read = photo->Read();
    ASSERT_TRUE(read);
    EXPECT_EQ(read->Pixel(32, 16), (Color32{0, 255, 0, 255}));
    // The left edge holds the camera's clear colour, so the texture was cleared and the cube did
    // not fill it.
    EXPECT_EQ(read->Pixel(1, 16), (Color32{0, 0, 0, 255}));
}

} // namespace
} // namespace engine
