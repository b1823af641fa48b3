/*
 * Draws the same street once for each Hour and saves what the window shows as a PNG in a pictures
 * folder beside the test program. The values of the Hour go into the scene's look, its sky, its
 * sun and the town material before the frames that are pictured. The test itself checks just that
 * the file was written and that drawing stayed under 400 calls; the looks are left to a person.
 */
#include "engine/base/Files.h"
#include "engine/render/Light.h"
#include "engine/render/Painter.h"
#include "engine/render/Pictures.h"
#include "engine/render/Quality.h"
#include "engine/render/SceneLook.h"
#include "tests/support/WindowTest.h"

namespace engine {

// What the town looks like at an hour or in a weather: to be looked at after changes of shaders and models.
struct Hour {
    const char* name;
    float day;         // 0 at night
    Vector3 sunAngles; // degrees
    float sun;         // intensity
    Color color;       // of the sun and the ambient light
    float wet = 0;
    float snow = 1;
    int level = 3;
};

void PrintTo(const Hour& hour, std::ostream* out) {
    *out << hour.name;
}

class StreetTest : public WindowTest, public testing::WithParamInterface<Hour> {
protected:
    StreetTest() : WindowTest(1280, 720) {}
};

TEST_P(StreetTest, IsDrawn) {
    const Hour& hour = GetParam();
    if (!resources.Load<Template>("Town/Road/Straight"))
        GTEST_SKIP() << "the build target content is missing";
    Quality::Set(hour.level);
    scenes.Load("Scenes/Street");
    // Loading takes frames, and until it ends another scene may be the active one and count as
    // loaded, so the name is checked too.
    RunUntil([] { return scenes.Active()->Name() == "Street" && scenes.Active()->IsLoaded(); });
    SceneLook& look = SceneLook::Active();
    look.ambientColor = hour.color;
    // Night gives 1.2 * 0.2 = 0.24 and noon 1.32, so all five hours lie inside the bounds.
    look.ambientIntensity = std::clamp(1.2f * hour.sun, 0.2f, 1.5f);
    look.sky->Set(PropertyId::Of("_Blend"), hour.day);
    look.sky->Set(PropertyId::Of("_Tint"), hour.color);
    Handle<Light> sun = Light::Sun();
    sun->Transform().SetAngles(hour.sunAngles);
    sun->intensity = hour.sun;
    sun->color = hour.color;
    Ref<Material> town = resources.Load<Material>("Materials/Main");
    town->Set(PropertyId::Of("_Gloss"), hour.wet);
    town->Set(PropertyId::Of("_Snow"), hour.snow);
    // Snow counts downwards: 1 means none, so only snow.png with its 0.5 turns the keyword on.
    town->SetKeyword("SNOW_FEATURE", hour.snow < 1);
    RunFrames(2);
    Ref<Texture> picture = Picture();
    Path file = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "pictures" / hour.name;
    MakeFolder(file.parent_path());
    EXPECT_TRUE(WriteBytes(file, WritePng(*picture)));
    EXPECT_LT(Painter::calls, 400);
}

// googletest allows no dot in a test's name, so "noon.png" becomes "noon".
INSTANTIATE_TEST_SUITE_P(
    Hours, StreetTest,
    testing::Values(Hour{"noon.png", 1, {48, -50, 0}, 1.1f, {1, 0.97f, 0.9f}},
                    Hour{"dusk.png", 0.55f, {9, -60, 0}, 0.6f, {1, 0.62f, 0.36f}},
                    Hour{"night.png", 0, {-40, -50, 0}, 0.2f, {0.75f, 0.6f, 0.5f}},
                    Hour{"rain.png", 0.75f, {50, -50, 0}, 0.35f, {0.8f, 0.88f, 1}, 0.9f},
                    Hour{"snow.png", 0.9f, {30, -50, 0}, 0.8f, {0.95f, 0.95f, 1}, 0, 0.5f}),
    [](const auto& hour) { return Path(hour.param.name).stem().string(); });

} // namespace engine
