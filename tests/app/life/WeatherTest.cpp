/*
 * Checks the course of the day, the storms, the snow set from remote values and the sky that
 * players in a room share, and saves pictures of them. Rather than wait, most tests set the hour
 * or the storm's time close to the wanted moment and let the game run on from there. They then
 * read the results: sounds that play, sprays, drops, wipers, and values of materials that outlive
 * a level. In a room the hour follows from its start time, so the last room test moves that start
 * to reach a stormy night.
 */
#include "engine/audio/AudioSource.h"
#include "engine/base/Text.h"
#include "engine/render/Light.h"
#include "engine/render/Material.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Shader.h"
#include "framework/networking/IConnection.h"
#include "framework/networking/NetworkGameTime.h"
#include "framework/networking/Networking.h"
#include "framework/plugins/firebase/IFirebaseRemoteConfigService.h"
#include "game/common/GameplayEvents.h"
#include "game/garage/scene/GarageModule.h"
#include "game/world/weather/DayNightCycle.h"
#include "game/world/weather/RainSystem.h"
#include "game/world/weather/RoomSky.h"
#include "game/world/weather/WeatherManager.h"
#include "tests/app/life/LifeTest.h"
#include "tests/app/session/RoomTest.h"

namespace Lotmark {
namespace {

using namespace engine;
using Weather::TimeOfDay;

// Whether its blades are on their way.
bool IsWiping(const Component& car) {
    // The empty rotation is the blade's rest. A blade that sweeps through its rest reads as still
    // for a moment, so tests that expect wiping wait for it.
    return Angle(car.Object().FindBelow("WiperLeft")->Transform().LocalRotation(), {}) > 1;
}

class WeatherTest : public LifeTest {
protected:
    static Weather::DayNightCycle& Day() { return *Weather::WeatherManager::Instance()->dayNightCycle; }
    static Weather::RainSystem& Rain() { return *Weather::RainSystem::Instance(); }
    static float ValueOf(std::string_view material, std::string_view property) {
        return resources.Load<Material>(material)->GetFloat(PropertyId::Of(property));
    }
    static int Sprays() {
        return int(std::ranges::count_if(Car()->Object().GetAllBelow<ParticleSystem>(), [](auto& system) {
            return system->Object().Name() == "Mist" && system->IsPlaying();
        }));
    }
    // Looks for the text anywhere in the clip's path. The clip is asked for only from a source
    // that plays.
    static int Sounding(std::string_view clip) {
        return int(std::ranges::count_if(scenes.FindAll<AudioSource>(), [&](auto& source) {
            return source->IsPlaying() && Contains(source->Clip()->Path(), clip);
        }));
    }
    // Raises the event of loaded values directly, so no network is needed.
    static void Send(const std::string& enabled, const std::string& intensity) {
        Core::GetService<Nembrio::Firebase::IFirebaseRemoteConfigService>()
            ->RemoteConfigLoadingSucceeded.Raise({{"SNOW_ENABLED", enabled}, {"SNOW_INTENSITY", intensity}});
    }
};

TEST_F(WeatherTest, ADayIsAsLongAtAnyFrameRateAndTheSunComesBack) {
    DriveOffAlone();
    // Makes the day 64 times as short: 1440 s become 22.5 s. The expected times below are divided
    // by the same number.
    Day().cycleTime /= 64;
    // A step is 1/12 s long or 1/144 s; time that was counted in frames would differ twelvefold.
    for (double rate : {12, 144}) {
        SCOPED_TRACE(rate);
        GameplayState::Instance()->OnVehicleLoaded(Car());
        Road().Deactivate();
        Quaternion morning = Day().sunLight->Transform().Rotation();
        double start = GameTime();
        while (Day().timeOfDay != TimeOfDay::NIGHT) RunFrames(1, 1 / rate);
        EXPECT_NEAR(GameTime() - start, 730.0 / 64, 0.3);
        // At nightfall the sunlight must be level or point upwards, so it no longer lights the
        // ground.
        EXPECT_GT(Day().sunLight->Transform().Forward().y, -0.01f);
        EXPECT_EQ(Sounding("crickets"), 1);
        while (Day().timeOfDay == TimeOfDay::NIGHT) RunFrames(1, 1 / rate);
        // Still counted from the morning: 730 s of day and 480 s of night make 1210, or 18.9 s
        // here.
        EXPECT_NEAR(GameTime() - start, 1210.0 / 64, 0.4);
        while (Day().CurrentTime() < Day().startingTime) RunFrames(1, 1 / rate);
        EXPECT_EQ(Sounding("birds"), 1);
        // At 12 frames a second one frame is 1/270 of the short day, on average 1.3 degrees of the
        // sun's circle, so the end may overshoot by a frame or two.
        EXPECT_LT(Angle(Day().sunLight->Transform().Rotation(), morning), 3);
    }
}

TEST_F(WeatherTest, TheFirstLevelHasItsStormAndNothingOfItIsLeft) {
    DriveOffAlone();
    float untilStorm = Rain().stormDelay - Rain().CurrentStormTime();
    EXPECT_TRUE(untilStorm > 250 && untilStorm <= 600) << untilStorm;
    int storms = 0;
    Subscription counting = Rain().RainBegan.Add([&] { ++storms; });
    Rain().SetStormTime(Rain().stormDelay - 0.5f);
    // A storm of 12 s that begins in half a second. The waits below meet it at about 0.5 s with
    // the thunder, at 5.5 s in full strength, and after 15.5 s or more when it must be over.
    Rain().stormTime = 12;
    player.Wait(1);
    EXPECT_EQ(Sounding("thunder"), 1);
    player.Wait(5);
    EXPECT_GT(Sounding("rain"), 0);
    EXPECT_EQ(Rain().stormPower, 1);
    EXPECT_EQ(Sprays(), 4);
    player.WaitUntil(
        "the wipers", [] { return IsWiping(*Car()); }, 1);
    EXPECT_GT(Rain().ActiveDropCount(), 0);
    EXPECT_EQ(ValueOf("Materials/Main", "_Gloss"), 1);
    player.Wait(10);
    EXPECT_EQ(storms, 1);
    EXPECT_FALSE(IsWiping(*Car()));
    EXPECT_EQ(Sounding("rain"), 0);
    // None of these counts can be negative, so a sum of 0 means that all three are 0.
    EXPECT_EQ(Sprays() + Rain().ActiveDropCount() + Rain().GetBelow<ParticleSystem>()->Count(), 0);
    EXPECT_TRUE(resources.Load<Material>("Materials/Main")->HasKeyword("GLOSS_OFF"));

    // A car that is loaded after the first storm must get its sprays as well.
    Garage::GarageModule::Config()->SetLastSelectedVehicle("van");
    Loader().ReloadVehicle();
    WaitForLevel();
    Rain().StartRain(0.5f);
    player.Step(2);
    EXPECT_EQ(Sprays(), 4);
}

TEST_F(WeatherTest, ALevelKeepsItsOwnWeatherToItself) {
    DriveOff();
    AddLevel("first", "Bakery");
    AddContent("Levels/first.scene.xml", R"(<scene><object name="Weather"><LevelWeather/></object></scene>)");
    // Runs at each level load below, the restart included, and checks the materials at that
    // moment. The level's own weather must be there from the first frame, and must not be carried
    // into level00.
    Subscription firstFrame = GameplayEvents::LevelLoaded.Add([&] {
        bool isOwn = LevelName() == "first";
        EXPECT_EQ(ValueOf("Materials/Main", "_Gloss"), isOwn ? 1 : 0);
        EXPECT_EQ(ValueOf("Materials/Sky", "_Blend"), isOwn ? 0 : 1);
    });
    Play("first");
    Loader().RestartLevelNew();
    WaitForLevel();
    EXPECT_EQ(Sprays(), 4);
    Play("level00");
    EXPECT_EQ(Sprays(), 0);

    // Leaves the stormy level once more, this time for the start screen and not for another level.
    // The materials outlive the level, so they have to be put back on this way too.
    Play("first");
    Core::States()->SwitchState("start");
    player.WaitUntil("the start", [] { return !Core::States()->IsSwitchingState(); });
    EXPECT_EQ(ValueOf("Materials/Sky", "_Blend"), 1);
    EXPECT_EQ(ValueOf("Materials/Sky", "_Clouds") + ValueOf("Materials/Main", "_Gloss"), 0);
}

TEST_F(WeatherTest, SnowFollowsTheRemoteValues) {
    DriveOff();
    Send(" True ", "2");
    // Together with the line before: capitals and spaces around the word still switch the snow on,
    // and an intensity that is no number does no harm to it.
    Send("true", "abc");
    EXPECT_TRUE(Shader::IsGlobalKeyword("SNOW_FEATURE"));
    EXPECT_FLOAT_EQ(ValueOf("Materials/Main", "_Snow"), 0.25f);
    // Another word than true switches the snow off, even with a proper intensity beside it.
    Send("yes", "0.5");
    EXPECT_FALSE(Shader::IsGlobalKeyword("SNOW_FEATURE"));
    EXPECT_EQ(ValueOf("Materials/Main", "_Snow"), 1);
}

using LongWeather = WeatherTest;

TEST_F(LongWeather, TheThirdDayIsLikeTheFirstAndStormsKeepTheirTime) {
    DriveOffAlone();
    const double start = GameTime();
    const Quaternion morning = Day().sunLight->Transform().Rotation();
    std::vector<double> rainChanges, nightChanges;
    // Both handlers write to one list, so beginnings and ends alternate: the first entry is a
    // beginning, the second its end.
    Subscription began = Rain().RainBegan.Add([&] { rainChanges.push_back(GameTime() - start); });
    Subscription stopped = Rain().RainStopped.Add([&] { rainChanges.push_back(GameTime() - start); });
    // Two whole days, after which the third morning can be compared with the first.
    while (GameTime() - start < 2 * 1440) {
        RunFrames(1, 1 / 12.0);
        // An odd number of entries means that night was noted last; if the sky disagrees, a change
        // has come. The entries are thus nightfall and dawn in turn, near 730, 1210, 2170 and 2650
        // s.
        if ((Day().timeOfDay == TimeOfDay::NIGHT) != (nightChanges.size() % 2 == 1))
            nightChanges.push_back(GameTime() - start);
    }
    EXPECT_LT(Angle(Day().sunLight->Transform().Rotation(), morning), 1);
    // Asserted, because the lines below read the lists by index.
    ASSERT_TRUE(nightChanges.size() == 4 && rainChanges.size() >= 2);
    EXPECT_NEAR(nightChanges[0], 730, 5);
    EXPECT_NEAR(nightChanges[1] - nightChanges[0], 480, 5);
    EXPECT_TRUE(rainChanges[0] > 255 && rainChanges[0] < 602) << rainChanges[0];
    EXPECT_NEAR(rainChanges[1] - rainChanges[0], 120, 2);
}

using LongWaitRoomWeather = RoomTest;

TEST_F(LongWaitRoomWeather, AStormStaysInItsLevel) {
    JoinAndDriveOff();
    // The second round shows that neither level keeps something of the other's weather after a
    // first visit.
    for (int visit = 0; visit < 2; ++visit) {
        for (auto [level, power] : {std::pair{"night-fare", 1}, {"level00", 0}}) {
            Play(level);
            WaitForRoom(player);
            EXPECT_EQ(Weather::RainSystem::Instance()->stormPower, power) << level << " " << visit;
        }
    }
}

TEST_F(LongWaitRoomWeather, WhoComesLaterHasTheSameHourAndTheSameStorm) {
    namespace Networking = Nembrio::Networking;
    JoinAndDriveOff();
    // Moves the room's start into the past, in milliseconds: 720 s take 720000 off. The hour is
    // derived from that start, so it jumps ahead for everybody in the room.
    auto makeRoomOlder = [](double seconds) {
        const int start = Networking::connection()->gameTime().startGameTime();
        Networking::SetRoomProperty(Networking::StartGameTimeKey, start - int(seconds * 1000));
    };
    // Twelve minutes are 720 s, shortly before the night that falls at 730.
    makeRoomOlder(12 * 60);
    player.Wait(2);
    auto roomHour = [] { // ours glides there
        const Weather::DayNightCycle& day = *Weather::WeatherManager::Instance()->dayNightCycle;
        return Weather::RoomSky::Hour(day.startingTime, day.cycleTime, day.updateTimeNightMultiplier);
    };
    auto isStormyNight = [&] {
        return Weather::RainSystem::Instance()->stormPower > 0.5f && roomHour() > 0.6;
    };
    // Moves the room on by 15 s a round until night and storm meet. The limit of 600 rounds spans
    // 9000 s, a little more than six days, so the search ends even if they never do.
    for (int i = 0; i < 600 && !isStormyNight(); ++i) {
        makeRoomOlder(15);
        player.Wait(0.15);
    }
    ASSERT_TRUE(isStormyNight());

    SecondPlayer other(player, Address());
    other.DriveOff();
    player.Wait(2); // not enough for another hour to glide to ours
    // Plain numbers, so that the other player's game can hand them over to this one.
    struct Sky {
        float hour, storm, power;
    };
    auto look = [] {
        const auto& sky = *Weather::WeatherManager::Instance();
        return Sky{sky.dayNightCycle->CurrentTime(), Weather::RainSystem::Instance()->CurrentStormTime(),
                   Weather::RainSystem::Instance()->stormPower};
    };
    // His are read first and ours right after; the second allowed for the storm covers the time
    // between.
    const Sky his = other.Do([look](Guest&) { return look(); }), ours = look();
    // Compared with the room's hour and not with ours, which may still be gliding after the jumps.
    EXPECT_NEAR(his.hour, roomHour(), 0.005);
    EXPECT_NEAR(his.storm, ours.storm, 1);
    EXPECT_NEAR(his.power, ours.power, 0.05);
    // Two clear skies would agree as well, so there must be a storm.
    EXPECT_GT(ours.power, 0);
    // His car as it stands in our game; its wipers have to move here too, not just on his own
    // screen.
    const auto hisCar =
        std::ranges::find_if(Multiplayer::RoomCars::Cars(), [](const auto& car) { return !car->IsMine(); });
    ASSERT_NE(hisCar, Multiplayer::RoomCars::Cars().end());
    player.WaitUntil(
        "his wipers", [&] { return IsWiping(**hisCar); }, 3);
}

using LongLifePictures = WeatherTest;

TEST_F(LongLifePictures, ShowHoursWeatherAndFunfair) {
    DriveOffInto("TownSquare");
    // Sets the hour anew for each picture, since it runs on during the drives between. The short
    // wait lets the light follow.
    auto at = [&](float time, const std::string& name) {
        Day().SetCurrentTime(time);
        player.Wait(0.4);
        player.Picture("life/" + name);
    };
    GoTo("TownSquare.pigeons", {0, 0.1f, -16}, 20);
    player.Wait(25);
    at(0.12f, "square");
    GoTo("TownSquare", {0, 0, -30});
    player.Wait(10);
    at(0.47f, "dusk");
    at(0.7f, "night");
    // This storm serves the next two pictures, from outside and from the cabin.
    Rain().StartRain(0.4f);
    Roll(30, 2);
    at(0.2f, "storm");
    View("cabin");
    player.Wait(3);
    at(0.2f, "cabin");
    View("back");
    // Ends the storm, so that the snow is shown without rain.
    Rain().StartRain(1);
    Send("true", "1");
    at(0.25f, "snow");
    // The snow is a global switch and would lie in the pictures of the fair as well.
    Send("false", "0");
    GoTo("Funfair", {-3, 0, -60}, 50);
    player.Wait(2);
    Quality::Set("High");
    at(0.25f, "fair");
    at(0.7f, "fair-night");
    GoTo("CarPark.yard", {37, 0, -42});
    at(0.02f, "barrier");
}

} // namespace
} // namespace Lotmark
