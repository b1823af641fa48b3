/*
 * Draws the street scene at several hours and in several weathers and saves each as a PNG. An Hour
 * holds the settings of one picture, and the test applies them in a fixed order: quality, scene,
 * light and materials, then colours and people, then rain or snow. The picture is taken only after
 * that. Apart from the saving, the number of draw calls is what gets checked.
 */
#include "engine/animation/Animator.h"
#include "engine/base/Files.h"
#include "engine/render/Light.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/PictureFile.h"
#include "engine/render/Quality.h"
#include "engine/render/SceneLook.h"
#include "engine/render/drawing/Painter.h"
#include "tests/support/WindowTest.h"

namespace engine {

// What the town looks like at an hour or in a weather: to be looked at after changes of shaders and models.
struct Hour {
    // Serves as the name of the picture file and, without its ending, as the name of the test.
    const char* name;
    float day;         // 0 at night
    Vector3 sunAngles; // degrees
    float sun;         // intensity
    Color color;       // of the sun and the ambient light
    // Above 0 it rains, and the town gets this much gloss.
    float wet = 0;
    // Runs the other way round: 1 is no snow, and anything below lets it snow.
    float snow = 1;
    float clouds = 0;
    // The level for Quality::Set; the "lowest" pictures use 0.
    int level = 2;
};

// GoogleTest finds this through the namespace of Hour, so it has to stay in engine.
void PrintTo(const Hour& hour, std::ostream* out) {
    *out << hour.name;
}

class StreetPictureTest : public WindowTest, public testing::WithParamInterface<Hour> {
protected:
    StreetPictureTest() : WindowTest(1280, 720) {}

    // Gives each car and each person a colour of its own, and lets two of three people walk.
    static void Paint() {
        const Color colors[] = {{0.85f, 0.16f, 0.12f}, {0.12f, 0.35f, 0.75f}, {0.95f, 0.95f, 0.93f},
                                {0.98f, 0.72f, 0.1f},  {0.13f, 0.5f, 0.36f},  {0.16f, 0.17f, 0.2f}};
        int next = 0;
        for (const Handle<Renderer>& renderer : scenes.FindAll<Renderer>()) {
            Ref<Material> material = renderer->SharedMaterial();
            bool isPainted = material && (material->name == "CarPaint" || material->name == "Clothes");
            if (!isPainted || renderer->Object().Name() != "Body") continue;
            // The material is shared, so a colour set there would paint all its users alike.
            // Overrides belong to one renderer. With six colours, the seventh body gets the first
            // again.
            Overrides own;
            own.Set(PropertyId::Of("_Color"), colors[next++ % std::size(colors)]);
            renderer->SetOverrides(own);
        }
        for (const Handle<Animator>& person : scenes.FindAll<Animator>()) {
            // The count goes on from the painting. Numbers divisible by three stand with a phone,
            // the other two of three walk. The last argument of Play grows by 0.43 for each
            // person, so that they don't move in step.
            bool walks = next++ % 3 != 0;
            person->Set(ParameterId::Of("Move"), walks);
            person->Play(StateId::Of(walks ? "Base.Walk" : "Base.Phone"), 0, float(next) * 0.43f);
        }
    }

    static Ref<Texture> SoftDot() {
        auto dot = Make<Texture>(32, 32);
        for (int y = 0; y < 32; y++) {
            for (int x = 0; x < 32; x++) {
                // The middle of 32 pixels lies at 15.5. The pixel (15, 15) is 0.04 away from it
                // and almost opaque; the corner (0, 0) is 1.37 away, beyond 1, and fully
                // transparent.
                float distance = Vector2{float(x) - 15.5f, float(y) - 15.5f}.Length() / 16;
                dot->SetPixel(x, y, Color(1, 1, 1, SmoothStep(1, 0, distance)).To32());
            }
        }
        dot->Upload();
        return dot;
    }

    // Rain or snow around the camera, as if it had fallen for a while.
    void Fall(ParticleRange seconds, float speed, float size, float stretch) {
        Handle<Camera> camera = Camera::Main();
        Handle<SceneObject> cloud = scenes.Active()->Create("Cloud");
        // Seven units above the camera and nine along the world's z axis, whichever way the camera
        // looks. The turn by 90 degrees about x points the emitter downwards.
        cloud->Transform().SetPosition(camera->Transform().Position() + Vector3{0, 7, 9});
        cloud->Transform().SetAngles({90, 0, 0});
        Handle<ParticleSystem> drops = cloud->Add<ParticleSystem>();
        drops->material = Make<Material>(Shader::Find("tinted"));
        // Only rain is stretched, and it is drawn more transparent than snow.
        drops->material->Set(PropertyId::Of("_TintColor"), Color{0.9f, 0.94f, 1, stretch > 0 ? 0.6f : 0.9f});
        drops->material->Set(PropertyId::Of("_MainTex"), SoftDot());
        drops->shape = EmitterShape::Box;
        drops->shapeSize = {24, 22, 1};
        drops->isInWorld = true;
        drops->lifetime = seconds;
        drops->speed = {speed, speed * 1.2f};
        drops->size = {size, size * 1.3f};
        drops->stretch = stretch;
        drops->maxParticles = 5000;
        // At most 2500 particles live at once, half of what maxParticles allows: rain that lasts
        // up to 3 seconds starts about 833 a second, snow with up to 10 seconds 250.
        drops->rate = 2500 / seconds.max;
        camera->SetEnabled(false); // nobody looks while it begins
        // Runs for the longest lifetime, 30 frames for rain and 100 for snow, so that the first
        // drops have had time to fall all the way.
        RunFrames(int(seconds.max / 0.1), 0.1);
        camera->SetEnabled(true);
    }
};

TEST_P(StreetPictureTest, IsDrawn) {
    const Hour& hour = GetParam();
    Quality::Set(hour.level);
    scenes.Load("Scenes/Street");
    // The name is asked for as well, since the scene active before may count as loaded too.
    RunUntil([] { return scenes.Active()->Name() == "Street" && scenes.Active()->IsLoaded(); });
    SceneLook& look = SceneLook::Active();
    look.ambientColor = hour.color;
    // Noon gives 1.2 * 1.1 = 1.32 and night 1.2 * 0.2 = 0.24; the limits keep a dark hour visible
    // and a bright one from washing out.
    look.ambientIntensity = std::clamp(1.2f * hour.sun, 0.2f, 1.5f);
    look.sky->Set(PropertyId::Of("_Blend"), hour.day);
    look.sky->Set(PropertyId::Of("_Tint"), hour.color);
    Handle<Light> sun = Light::Sun();
    sun->Transform().SetAngles(hour.sunAngles);
    sun->intensity = hour.sun;
    sun->color = hour.color;
    // Clouds soften the shadows: 0.95 under a clear sky, 0.25 under full clouds.
    sun->shadowStrength = 0.95f - 0.7f * hour.clouds;
    Ref<Material> town = resources.Load<Material>("Materials/Main");
    town->Set(PropertyId::Of("_Gloss"), hour.wet);
    // Both keywords are set in either case, on or off, so the result doesn't depend on what the
    // material had before.
    town->SetKeyword("GLOSS_OFF", hour.wet == 0);
    town->Set(PropertyId::Of("_Snow"), hour.snow);
    town->SetKeyword("SNOW_FEATURE", hour.snow < 1);
    look.sky->Set(PropertyId::Of("_Clouds"), hour.clouds);
    // Of the hours below, rain and snow come with this fog; the others keep that of the scene.
    if (hour.clouds > 0.5f) {
        look.fogColor = {0.62f, 0.66f, 0.71f, 1};
        look.fogDensity = 0.007f;
    }
    Paint();
    // Rain is fast, small and drawn out; snow is slow, larger and round.
    if (hour.wet > 0) Fall({1.5f, 3}, 14, 0.016f, 0.035f);
    if (hour.snow < 1) Fall({8, 10}, 1.5f, 0.05f, 0);
    RunFrames(2);
    Ref<Texture> picture = Picture();
    Path file = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "pictures" / hour.name;
    // The folder has to exist before the picture is written into it.
    MakeFolder(file.parent_path());
    EXPECT_TRUE(WriteBytes(file, WritePng(*picture)));
    EXPECT_GT(Painter::calls, 100); // all of the town is there
    EXPECT_LT(Painter::calls, 400);
}

// Values left out keep their defaults: noon is dry, clear and without snow, at level 2. The rows
// ending in "0, 1, 0, 0" repeat an hour at level 0. The names of the tests drop ".png", because
// GoogleTest allows no dot in them.
INSTANTIATE_TEST_SUITE_P(
    Hours, StreetPictureTest,
    testing::Values(Hour{"noon.png", 1, {48, -50, 0}, 1.1f, {1, 0.97f, 0.9f}},
                    Hour{"lowest.png", 1, {48, -50, 0}, 1.1f, {1, 0.97f, 0.9f}, 0, 1, 0, 0},
                    Hour{"dusk.png", 0.55f, {9, -60, 0}, 0.6f, {1, 0.62f, 0.36f}},
                    Hour{"night.png", 0, {-40, -50, 0}, 0.2f, {0.75f, 0.6f, 0.5f}},
                    Hour{"lowestNight.png", 0, {-40, -50, 0}, 0.2f, {0.75f, 0.6f, 0.5f}, 0, 1, 0, 0},
                    Hour{"rain.png", 0.75f, {50, -50, 0}, 0.35f, {0.9f, 0.95f, 1}, 0.9f, 1, 1},
                    Hour{"snow.png", 0.9f, {30, -50, 0}, 0.8f, {0.95f, 0.95f, 1}, 0, 0.5f, 0.7f}),
    [](const auto& hour) { return Path(hour.param.name).stem().string(); });

} // namespace engine
