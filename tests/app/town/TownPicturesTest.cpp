/*
 * Renders the whole town from chosen spots and uses the result in three ways: pictures are saved
 * to be looked at, pixels are counted to judge single things, and the cost of drawing is held
 * against a budget. The shared fixture loads the scene and collects its chunks once. After that a
 * tier sets the quality and the view distance, and each look places the camera and switches on
 * just the chunks within that distance. The tier must therefore be chosen before the first look.
 */
#include "engine/render/Light.h"
#include "engine/render/PictureFile.h"
#include "engine/render/Quality.h"
#include "engine/render/SceneLook.h"
#include "engine/render/drawing/Painter.h"
#include "engine/scene/Template.h"
#include "game/world/roads/Sign.h"
#include "game/world/roads/TrafficLineGroup.h"
#include "game/world/town/Places.h"
#include "game/world/town/StandIns.h"
#include "tests/app/town/TownView.h"
#include "tests/support/CoreTest.h"
#include "tests/support/WindowTest.h"

namespace Lotmark {

using namespace engine;

// A level of quality with what the town may cost on it, without cars and people.
struct TownTier {
    const char* name;
    // Serves both as the camera's far plane and as the distance within which chunks are switched
    // on.
    float view; // metres
    // Upper bounds for a single frame, compared with the costliest spot of a ride.
    int triangles, calls;
};
constexpr TownTier lowestTier{"Lowest", 150, 50'000, 100}, highTier{"High", 600, 400'000, 270};

// The town as a driver sees it, with the chunks that his tier would have loaded.
class TownViewTest : public Nembrio::WithCore<WindowTest> {
protected:
    TownViewTest(int width, int height) : WithCore(width, height) {
        StartCore();
        Answer<Handle<Scene>> loading =
            scenes.Load("Scenes/TownWhole", LoadMode::Instead, LoadPriority::High);
        RunUntil([&] { return loading.IsDone(); });
        // Collected while all are loaded, so that those switched off for one look can be switched
        // on again for another.
        chunks = scenes.FindAll<ChunkContent>();
    }

    void Use(const TownTier& tier) {
        Quality::Set(tier.name);
        Camera::Main()->far = tier.view;
    }

    // The place is that of a car; the camera hangs 2.6 m above it and 6 m behind, tilted by 5
    // degrees. The yaw is in degrees.
    void LookFrom(const Vector3& place, float yaw) {
        constexpr float chunkSize = 80;
        Quaternion heading = Quaternion::Euler(0, yaw, 0);
        Camera::Main()->Transform().SetPose(place + heading * Vector3{0, 2.6f, -6},
                                            heading * Quaternion::Euler(5, 0, 0));
        for (const Handle<ChunkContent>& chunk : chunks) {
            // The chunk's square is found from its first child, so a chunk needs at least one. A
            // child at x = 95 gives 1.19, floored 1, and a centre at 1.5 * 80 = 120. Flooring also
            // holds below zero: -30 gives -1 and a centre at -40.
            Vector3 inside = chunk->Object().Children().front()->Transform().Position() / chunkSize;
            Vector2 centre = Vector2{std::floor(inside.x) + 0.5f, std::floor(inside.z) + 0.5f} * chunkSize;
            // Measured from the place, not from the camera behind it, and to the centre of the
            // square. At a view of 150 m, a chunk whose centre is 160 m away stays off though its
            // near edge is closer.
            chunk->Object().SetActive(Distance(centre, place.XZ()) < Camera::Main()->far);
        }
    }

    // Nothing here brings the day back, so a test that needs both must do its daylight part first.
    static void FallNight() {
        SceneLook& look = SceneLook::Active();
        look.sky->Set(PropertyId::Of("_Blend"), 0);
        look.ambientIntensity = 0.24f;
        Light::Sun()->Transform().SetAngles({-40, -50, 0});
    }

    std::vector<Handle<ChunkContent>> chunks;
};

// Saves its pictures below pictures/town, to be looked at after changes of the plan, the models or the
// shaders.
class LongTownPictures : public TownViewTest {
protected:
    LongTownPictures() : TownViewTest(800, 450) {}

    void Save(const std::string& name) {
        // The camera has just been moved, and the picture shows the new pose only after a frame
        // has been drawn.
        RunFrames();
        Path folder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "pictures/town";
        EXPECT_TRUE(WriteBytes(folder / (name + ".png"), WritePng(*Picture())));
    }

    void SavePlaces(const TownTier& tier, bool isNight) {
        Use(tier);
        if (isNight) FallNight();
        for (std::string name :
             {"TownSquare", "Station", "Hotel",   "Hospital",    "PoliceStation", "Home",       "School",
              "SchoolYard", "Bakery",  "Docks",   "Depot",       "RentalYard",    "Lookout",    "Quarry",
              "Funfair",    "Market",  "CarPark", "NorthBridge", "SouthBridge",   "FuelStation"}) {
            const Transform& door = Places::Find(name)->Transform();
            // Starts 14 m back from the door and turns 22 degrees aside, so the front is seen at a
            // slant. With the 6 m that LookFrom adds, the camera is about 19.6 m before the door
            // and 2.2 m to one side.
            LookFrom(door.Position() - door.Forward() * 14, door.Angles().y + 22);
            Save(std::string(tier.name) + (isNight ? "-night-" : "-day-") + name);
        }
    }
};

TEST_F(LongTownPictures, LowestByDay) {
    SavePlaces(lowestTier, false);
}
TEST_F(LongTownPictures, LowestByNight) {
    SavePlaces(lowestTier, true);
}
TEST_F(LongTownPictures, HighByDay) {
    SavePlaces(highTier, false);
}
TEST_F(LongTownPictures, HighByNight) {
    SavePlaces(highTier, true);
}

TEST_F(LongTownPictures, Outwards) {
    struct View {
        const char* name;
        Vector3 place;
        float yaw;
    };
    // Spots near the edges and on the hills, each facing away from the town. A yaw of 0 looks
    // along z and 90 along x.
    const View views[] = {{"north", {-28, 0, 370}, 0},        {"east", {520, 0, -2}, 90},
                          {"south", {-32, 0, -370}, 180},     {"west", {-520, 0, 2}, 270},
                          {"upstream", {215, 0, 400}, 0},     {"downstream", {212, 0, -400}, 180},
                          {"hill-west", {262, 35, 193}, 260}, {"hill-east", {493, 23, 262}, 60}};
    Use(highTier);
    for (const View& view : views) {
        LookFrom(view.place, view.yaw);
        Save(std::string("outwards-") + view.name);
    }
}

TEST_F(LongTownPictures, InAllWeathers) {
    Ref<Material> ground = resources.Load<Material>("Materials/Main");
    for (const TownTier& tier : {lowestTier, highTier}) {
        Use(tier);
        for (std::string weather : {"dry", "rain", "snow"}) {
            // All four settings are written for every weather, since the material keeps them:
            // without that, the snow of the first tier would still lie on the dry pictures of the
            // second.
            ground->SetKeyword("GLOSS_OFF", weather != "rain");
            ground->Set(PropertyId::Of("_Gloss"), weather == "rain" ? 0.8f : 0);
            ground->SetKeyword("SNOW_FEATURE", weather == "snow");
            ground->Set(PropertyId::Of("_Snow"), weather == "snow" ? 0.5f : 1);
            for (const TownView& view : usualViews) {
                LookFrom(view.place, view.yaw);
                Save(std::string(view.name) + "-" + tier.name + "-" + weather);
            }
        }
    }
}

// Looks at single things from afar.
class TownSightTest : public TownViewTest {
protected:
    TownSightTest() : TownViewTest(160, 90) {
        // ShareOf moves the camera itself and does not go through LookFrom, so the chunks stay off
        // for the whole test.
        for (const Handle<ChunkContent>& chunk : chunks) chunk->Object().SetActive(false);
    }

    // The share of the picture's middle for which this holds.
    float ShareOf(const Vector3& from, const Vector3& thing, float metres, const auto& holds) {
        Handle<Camera> camera = Camera::Main();
        camera->near = 0.1f;
        // Chooses the angle at which the given metres fill the height of the picture at the
        // thing's distance. Half a metre seen from 30.1 m needs about 0.95 degrees, and a pixel
        // then covers some 5.6 mm.
        camera->fieldOfView = 2 * ToDegrees(Atan2(metres / 2, Distance(from, thing)));
        camera->Transform().SetPosition(from);
        camera->Transform().LookAt(thing);
        RunFrames(2); // the first one chooses the level of detail
        Ref<Texture> picture = Picture();
        int count = 0;
        // Counts a square of 90 by 90 pixels, leaving out 35 columns on each side of the 160.
        for (int y = 0; y < 90; y++)
            for (int x = 35; x < 125; x++) count += holds(picture->Pixel(x, y));
        return float(count) / (90 * 90);
    }
};

TEST_F(TownSightTest, EveryStopSignIsRedFromAfar) {
    const auto signs = scenes.FindAll<TrafficSystem::SignStop>();
    EXPECT_EQ(signs.size(), 25u);
    // Compares the channels with each other instead of with a fixed brightness, so a dim red of
    // (60, 20, 20) still counts at night, while (200, 110, 90) does not.
    auto isRed = [](const Color32& c) { return c.r > 2 * c.g && c.r > 2 * c.b; };
    for (bool isNight : {false, true}) {
        if (isNight) FallNight();
        for (const auto& sign : signs) {
            const Transform& place = sign->Transform();
            const float share =
                ShareOf(place.ToWorld({-2.8f, 2, -30}), place.ToWorld({0, 2.45f, 0}), 0.5f, isRed);
            EXPECT_GT(share, 0.6f) << "at " << place.Position().x << " " << place.Position().z
                                   << (isNight ? " by night" : " by day");
        }
    }
}

TEST_F(TownSightTest, NobodyLightsTheWindowsOfADrivingCar) {
    FallNight();
    Transform& car = resources.Load<Template>("Cars/van/traffic")->Create()->Transform();
    auto isLit = [](const Color32& c) { return c.r > 110; };
    for (const std::string& quality : Quality::Names()) {
        Quality::Set(quality);
        // Ten spots 1.3 m apart, from x = -120 to -108.3, so that the light around falls on the
        // van differently each time. The camera's place is given in the van's own space and moves
        // along with it.
        for (int metres = 0; metres < 10; metres++) {
            car.SetPosition({-120 + float(metres) * 1.3f, 0, -2});
            // Less than 0.02 of the 8100 pixels means that at most 161 may be bright.
            EXPECT_LT(ShareOf(car.ToWorld({9, 2.5f, 0.6f}), car.ToWorld({0.9f, 1.6f, 0.6f}), 0.8f, isLit),
                      0.02f)
                << quality << " " << metres;
        }
    }
}

// A camera rides along every street, and tells of the spots that cost most.
class LongTownRide : public TownViewTest {
protected:
    LongTownRide() : TownViewTest(160, 90) {}

    void Ride(const TownTier& tier, size_t pointsPerLook) {
        Use(tier);
        // Sorted from the highest cost down, so the first entry is the one to hold against the
        // budget. Spots of equal cost are all kept.
        std::multimap<int, std::string, std::greater<>> triangles, calls;
        for (const Handle<TrafficSystem::TrafficLineGroup>& lane :
             scenes.FindAll<TrafficSystem::TrafficLineGroup>()) {
            if (lane->pointType != TrafficSystem::PointType::Traffic || lane->groupType > 0) continue;
            // Looks at every so many points of a lane, starting with its first: of ten points, a
            // step of 4 takes 0, 4 and 8, and a step of 12 only 0.
            for (size_t i = 0; i < lane->points.size(); i += pointsPerLook) {
                LookFrom(lane->Transform().Position() + lane->points[i]->position,
                         lane->points[i]->rotation.y);
                // The very first look gets three frames before its costs are read, the others one.
                RunFrames(triangles.empty() ? 3 : 1);
                triangles.emplace(Painter::triangles, lane->GUID + " at point " + std::to_string(i));
                calls.emplace(Painter::calls, lane->GUID + " at point " + std::to_string(i));
            }
        }
        for (auto [costs, unit] : {std::pair(&triangles, " triangles: "), std::pair(&calls, " calls: ")}) {
            // Printed before the checks, so the numbers are there when the budget is kept, too.
            // The ride must have made at least three looks.
            for (auto spot = costs->begin(); spot != std::next(costs->begin(), 3); ++spot)
                std::cout << tier.name << ", " << spot->first << unit << spot->second << "\n";
        }
        EXPECT_LE(triangles.begin()->first, tier.triangles);
        EXPECT_LE(calls.begin()->first, tier.calls);
    }
};

TEST_F(LongTownRide, LowestKeepsItsBudget) {
    Ride(lowestTier, 4);
}
TEST_F(LongTownRide, HighKeepsItsBudget) {
    Ride(highTier, 12);
}

} // namespace Lotmark
