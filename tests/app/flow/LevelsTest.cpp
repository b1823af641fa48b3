/*
 * Drives the loading of levels, cars and chunks through its orderly and its disturbed courses:
 * first entry, missions, restarts, overtaken loads, missing content, a networked car and the
 * loading screen. A test usually drives off, adds levels, starts a load and waits for it, then
 * compares the recorded events, the number of cars and the car's place. Handles taken beforehand
 * tell whether an object was kept or made anew. Where something is meant to fail, the message is
 * announced before the step that causes it.
 */
#include "engine/physics/RigidBody.h"
#include "framework/core/config/ConfigTools.h"
#include "framework/networking/Networking.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/common/properties/SharedProperties.h"
#include "game/flow/levels/Chunk.h"
#include "game/flow/levels/HintsLoader.h"
#include "game/flow/states/GameplaySettings.h"
#include "game/flow/states/GameplayTime.h"
#include "game/flow/states/LoadingCover.h"
#include "game/garage/scene/GarageLoader.h"
#include "game/multiplayer/session/MultiplayerModule.h"
#include "game/spare/CommonCommands.h"
#include "tests/app/flow/FlowTest.h"

namespace Lotmark {

namespace {

using namespace engine;
using LevelsTest = FlowTest;

// Counts the chunks within the view distance whose scene is not loaded; 0 means that everything in
// sight is there. A ChunksLoader must be in the scene.
int ChunksMissingAround(const Vector3& place) {
    Handle<ChunksLoader> loader = scenes.Find<ChunksLoader>();
    return int(std::ranges::count_if(loader->chunks, [&](const Handle<Chunk>& chunk) {
        return Distance(chunk->position, place) < loader->ViewDistance() && !scenes.Find(chunk->scenePath);
    }));
}

TEST_F(LevelsTest, OnePressLeadsHomeAndEscapeDoesNotLiftTheLoadingWindow) {
    Begin();
    // Stays at -1 until LoadingFinished comes, so that a count of 0 can be told from no count yet.
    int missing = -1;
    subscriptions.push_back(
        ChunksLoader::LoadingFinished.Add([&] { missing = ChunksMissingAround(PlaceOf("Home.exit1")); }));
    PressDrive();
    RunUntil(LoadingCover::IsUp);
    // Back is requested again and again while loading goes on, and the cover has to be up each
    // time it is looked at.
    RunUntil([&] {
        if (missing >= 0) return true;
        EXPECT_TRUE(LoadingCover::IsUp()) << events;
        Core::RequestBack();
        return false;
    });
    WaitForLevel();
    // Begin and PressDrive are called here in place of DriveOff, which would have emptied the
    // record, so the first entry is seen whole.
    EXPECT_EQ(events, "Entered LevelPreload VehicleInfoLoaded VehicleLoaded LevelLoaded GameStateChanged "
                      "GameStarted LoadingFinished");
    EXPECT_EQ(missing, 0);
    EXPECT_EQ(Clock::TimeScale(), 1);
    EXPECT_EQ(scenes.Active()->Name(), "Town");
    EXPECT_EQ(Car()->VehicleID(), "hatch");
    // Measured from the middle exit, so any of the three is within 4.5 m.
    EXPECT_LT(CarDistanceTo(PlaceOf("Home.exit2")), 4.5) << "the three exits lie 4 m apart";
    player.Hold("Throttle", 1);
    EXPECT_GT(Car()->Velocity(), 1);

    GameplayCommands::UnloadCurrentMission();
    // With the garage skipped, the menu state passes straight on to driving.
    Garage::GarageLoader::SkipGarage = [] { return true; };
    Core::States()->SwitchState("menu"); // which leads back to the wheel
    Handle<Scene> town = scenes.Find("Town");
    // The old state has to be seen going first; otherwise the wait for a state and a car below
    // would be met at once by the old ones.
    RunUntil([] { return !GameplayState::Instance() || !Car(); });
    EXPECT_TRUE(
        std::ranges::none_of(scenes.Loaded(), [](auto scene) { return Contains(scene->Path(), "Chunks/"); }));
    RunUntil([] { return GameplayState::Instance() && Car(); });
    WaitForLevel();
    // The same handle means that the town stayed loaded throughout, while its chunks went and came
    // back.
    EXPECT_EQ(scenes.Find("Town"), town);
    EXPECT_EQ(ChunksMissingAround(Car()->Transform().Position()), 0);
}

TEST_F(LevelsTest, ALevelMovesTheCarOrLendsOneAndLeavingItGoesOnFromThere) {
    DriveOff();
    AddLevel("first", "Docks.yard");
    AddLevel("second", "SchoolYard.yard", "trainer");
    Handle<CompoundVehicle> own = Car();
    player.Hold("Throttle", 1);
    // Written in capitals on purpose: the level is found whatever the case.
    Play("FIRST");
    // No VehicleDestroyed in between, as the mission takes over the car that is there and moves
    // it.
    EXPECT_EQ(TakeEvents(), "LevelWillUnload LevelUnloaded LevelPreload VehicleInfoLoaded VehicleLoaded "
                            "LevelLoaded LoadingFinished");
    EXPECT_EQ(Car(), own);
    EXPECT_EQ(ChunksMissingAround(PlaceOf("Docks.yard")), 0);
    // The car came with speed from the throttle; a second later it must still stand at the start,
    // so the speed was taken from it.
    player.Wait(1);
    EXPECT_LT(CarDistanceTo(PlaceOf("Docks.yard")), 0.2);
    EXPECT_LT(Car()->Velocity(), 0.1);

    // "second" was added after "first" and brings its own vehicle, so the player's car is
    // destroyed.
    GameplayCommands::LoadNextLevel();
    WaitForLevel();
    EXPECT_EQ(Car()->VehicleID(), "trainer");
    EXPECT_FALSE(own);
    // A mission does not start by itself, as the events of "first" show, so the test gives the
    // start.
    GameplayState::Instance()->OnGameStarted();
    player.Hold("Throttle", 2);
    // Where the lent car has got to is where the player's own car must appear after the mission.
    Vector3 stood = Car()->Transform().Position();
    EXPECT_GT(CarDistanceTo(PlaceOf("SchoolYard.yard")), 2);
    events.clear();
    GameplayCommands::LeaveMissionAndLoadLevel0();
    WaitForLevel();
    // This time the car is exchanged, hence VehicleDestroyed, and the open world starts on its
    // own, hence GameStarted.
    EXPECT_EQ(events,
              "LevelWillUnload LevelUnloaded LevelPreload VehicleInfoLoaded VehicleDestroyed VehicleLoaded "
              "LevelLoaded ReturnedFromMission GameStarted LoadingFinished");
    EXPECT_EQ(Car()->VehicleID(), "hatch");
    EXPECT_LT(CarDistanceTo(stood), 0.5);

    Play("second");
    GameplayCommands::LoadNextLevel(); // after the last
    WaitForLevel();
    EXPECT_EQ(LevelName(), "level00");
}

TEST_F(LevelsTest, RestartsSetTheLevelUpOnceEachAndTheClockWaitsForTheStart) {
    DriveOff();
    AddLevel("first", "Bakery.bay1");
    int settings = 0;
    subscriptions.push_back(LevelSettings::SettingsLoaded.Add([&] { ++settings; }));
    Handle<Scene> town = scenes.Find("Town");
    Play("first");
    player.Wait(1);
    auto elapsed = SharedProperties::ElapsedTime();
    // A second has passed since the level was ready, but the clock counts only from OnGameStarted.
    EXPECT_EQ(elapsed->Value(), 0);
    GameplayState::Instance()->OnGameStarted();
    player.Wait(5);
    EXPECT_NEAR(elapsed->Value(), 5, 0.05);

    for (int i = 0; i < 3; ++i) {
        events.clear();
        Loader().RestartLevelNew();
        // The car is held already when the call returns, so it cannot roll while the level is
        // being set up; two steps after loading it is free again.
        EXPECT_TRUE(Car()->Get<RigidBody>()->IsKinematic());
        WaitForLevel();
        player.Step(2);
        EXPECT_EQ(events, "GameWillRestart LevelWillUnload LevelUnloaded LevelPreload VehicleInfoLoaded "
                          "VehicleLoaded LevelLoaded GameRestart LoadingFinished");
        EXPECT_FALSE(Car()->Get<RigidBody>()->IsKinematic());
    }
    Handle<CompoundVehicle> before = Car();
    Loader().ReloadVehicle();
    WaitForLevel();
    EXPECT_FALSE(before);
    EXPECT_EQ(CountCars(), 1u);
    // One for the first load and one for each of the three restarts; reloading the vehicle adds
    // none, since it leaves the level's scene alone.
    EXPECT_EQ(settings, 4);
    EXPECT_EQ(scenes.Find("Town"), town);

    // With the start suspended, OnGameStarted must not set the clock going.
    GameplayState::Instance()->gameplayTiming->SuspendedGameStart(true);
    GameplayState::Instance()->OnGameStarted();
    player.Wait(1);
    EXPECT_EQ(elapsed->Value(), 0);
}

TEST_F(LevelsTest, TheNewestOfTwoLoadsWinsAtWhateverStepItComes) {
    DriveOff();
    AddLevel("first", "Bakery.bay1", "trainer");
    AddLevel("second", "Home.bay1");
    // The second load comes 0 to 10 frames after the first, so it meets the first at a different
    // step each time.
    for (int frames = 0; frames < 11; ++frames) {
        SCOPED_TRACE(frames);
        GameplayState::LoadLevel("first");
        frames == 1 ? RunFrames() : player.Step(frames); // the former does not wait for the scene
        Play("second");
        EXPECT_EQ(LevelName(), "second");
        EXPECT_EQ(CountCars(), 1u);
        // The overtaken level would have brought the trainer, so its car cannot pass for the right
        // one.
        EXPECT_EQ(Car()->VehicleID(), "hatch");
        EXPECT_FALSE(scenes.Find("first"));
        // Each of the two level scenes holds one LevelSettings, so a second would betray that both
        // are loaded.
        EXPECT_EQ(scenes.FindAll<LevelSettings>().size(), 1u);
        EXPECT_LT(CarDistanceTo(PlaceOf("Home.bay1")), 0.5);
    }
    GameplayCommands::LeaveMissionAndLoadLevel0(); // its placement must not count in another level
    Play("first");
    EXPECT_LT(CarDistanceTo(PlaceOf("Bakery.bay1")), 0.5);
}

TEST_F(LevelsTest, WhatCannotBeLoadedLeavesThePlayerDriving) {
    DriveOff();
    AddLevel("first", "Bakery.bay1");
    AddLevel("sceneless", "Bakery.bay1");
    // After a failure the player must be back in the open world with one car that drives, and the
    // stored level name must agree with the loaded one.
    auto expectDriving = [&] {
        EXPECT_EQ(LevelName(), "level00");
        EXPECT_EQ(GameplaySettings::Current().LevelName->Value(), "level00");
        EXPECT_EQ(CountCars(), 1u);
        EXPECT_EQ(Car()->VehicleID(), "hatch");
        EXPECT_FALSE(scenes.Find("first"));
        player.Hold("Throttle", 1);
        EXPECT_GT(Car()->Velocity(), 1);
    };
    Expect("There is no level 'nowhere'");
    Play("nowhere");
    expectDriving();

    // The fixture put only "first" and "second" on the list of scenes, so this level exists but
    // its scene is not found.
    Expect("there is no scene Levels/sceneless");
    Expect("The scene 'Levels/sceneless' of the level 'sceneless' cannot be loaded");
    Play("sceneless");
    expectDriving();

    Expect("Car instantiating failed: Cars/Templates/van/Normal/Car");
    // The template can be loaded but has no vehicle on it, so the failure comes only when the car
    // is made.
    resources.Add("Cars/Templates/van/Normal/Car",
                  Template::FromText(R"(<template><object name="Car"/></template>)"));
    Ref<Template> carless = resources.Load<Template>("Cars/Templates/van/Normal/Car");
    // Asks for the van in place of the level's default hatch.
    GameplayState::Instance()->SetMissionCarType("van");
    Play("first");
    expectDriving();

    // Without the open world's car nothing is left but the start screen.
    GameplaySettings::Current().Difficulty->SetValue("Missing");
    // The difficulty is part of the path, so no template is found. Two attempts are made before
    // giving up, and each reports both the missing object and the failed car.
    for (int tries = 0; tries < 2; ++tries) {
        Expect("Can't load object at path 'Cars/Templates/hatch/Missing/Car'");
        Expect("Car instantiating failed: Cars/Templates/hatch/Missing/Car");
    }
    Loader().ReloadVehicle();
    player.WaitUntil("the dialog", [&] { return player.Sees("loading.failedText"); });
    player.Press("ok");
    player.WaitFor("UIStartScreen");
}

TEST_F(LevelsTest, WhoseCarAPatchTookOutDrivesAnother) {
    Allow("is left out.");
    Allow("no vehicle");
    Begin([] {
        // The patch removes one vehicle from the configuration while the game begins, before
        // driving is chosen.
        Nembrio::Config::ConfigTools::ApplyPatch(R"({"lotmark_vehiclesInfo":{"items":{"1":null}}})", true);
    });
    PressDrive();
    WaitForLevel();
    EXPECT_EQ(Car()->VehicleID(), "trainer") << "the first of those that are left";
}

TEST_F(LevelsTest, ADamagedChunkIsReportedOnceAndLeftOut) {
    Begin();
    PressDrive();
    // Stops as soon as the list of chunks exists, so that the file can still be spoilt before it
    // is read.
    RunUntil([] { return bool(scenes.Find<ChunksLoader>()); });
    Handle<Chunk> nearest =
        std::ranges::min(scenes.Find<ChunksLoader>()->chunks, {}, [](const Handle<Chunk>& chunk) {
            return Distance(chunk->position, PlaceOf("Home"));
        });
    // The text breaks off inside a tag, so it cannot be parsed, although the file is still on the
    // list.
    AddContent(nearest->scenePath + ".scene.xml", "<scene><object");
    Expect(nearest->scenePath);
    WaitForLevel();
    player.Wait(1);
    // Just the damaged one is missing: its neighbours must have come in spite of it.
    EXPECT_EQ(ChunksMissingAround(Car()->Transform().Position()), 1);
}

TEST_F(LevelsTest, ACarThatWaitsForTheRoomIsMadeLocallyWhenTheSyncFails) {
    namespace Networking = Nembrio::Networking;
    DriveOff();
    // With the service stopped, the test alone raises the connection's events.
    Core::GetService<Multiplayer::MultiplayerModule>()->StopService();
    Networking::Disconnect("the test plays the room", true);
    int made = 0;
    LevelLoader::customInstantiate = [&](const std::string& path, const Vector3& at,
                                         const Quaternion& rotation) {
        // Counts the cars made through the network's way, so that one made locally can be told
        // apart.
        ++made;
        return resources.Load<Template>(path)->Create(at, rotation);
    };
    // Somebody else is the master, and the connection answers no player.
    struct Guest : Networking::IPlayer {
        // The guest carries this player's own number, so its connecting is taken for the player's
        // own.
        int actorID() const override { return Networking::myID(); }
        float ping() const override { return 0; }
        bool isMasterClient() const override { return false; }
        Handle<Networking::IConnection> connection() const override { return nullptr; }
        Networking::INetworkingInput& input() override { throw std::logic_error("a guest has no input"); }
        Networking::Value GetPlayerProperty(std::string_view) const override { return {}; }
        bool SetPlayerProperty(std::string_view, Networking::Value) override { return true; }
    };
    // After the reload there is no car until the room has answered. The count stays at 1 in both
    // calls: the first car comes through the hook, and after the failed sync the second is made
    // without it.
    auto reloadAndSync = [&](bool succeeds) {
        Loader().ReloadVehicle();
        player.Wait(1);
        EXPECT_EQ(CountCars(), 0u);
        Networking::PlayerConnectedEvent.Raise(Make<Guest>());
        Networking::syncFinished.Raise(succeeds);
        WaitForLevel();
        EXPECT_EQ(CountCars(), 1u);
        EXPECT_EQ(made, 1);
    };
    reloadAndSync(true);
    Expect("Attempt to create a car failed!");
    reloadAndSync(false);

    // The player leaves while the car is still awaited; the answer that comes too late must not
    // make one.
    Loader().ReloadVehicle();
    GameplayCommands::UnloadCurrentMission();
    Core::States()->SwitchState("start");
    player.WaitFor("UIStartScreen");
    Networking::PlayerConnectedEvent.Raise(Make<Guest>());
    Networking::syncFinished.Raise(true);
    EXPECT_EQ(made, 1);
}

TEST_F(LevelsTest, TheCarIsHeldUntilItsLastHolderLetsGoOrDies) {
    DriveOff();
    Handle<SceneObject> shop = Create("Shop"), map = Create("Map");
    auto isHeld = [] { return Car()->Get<RigidBody>()->IsKinematic(); };
    // The map locks twice but is one holder, so a single unlock ends its hold and only the shop's
    // is left.
    for (Handle<SceneObject> holder : {shop, map, map}) GameplayCommands::LockPhysicsInMyCar(holder);
    GameplayCommands::UnlockPhysicsInMyCar(map);
    EXPECT_TRUE(isHeld());
    shop->Destroy();
    // The hold of a destroyed object is dropped within the next steps, not by an unlock.
    player.Step(2);
    EXPECT_FALSE(isHeld());
    GameplayCommands::LockPhysicsInMyCar(map);
    // Loading a level also ends a hold that nobody has given up.
    Play("level00");
    EXPECT_FALSE(isHeld());
}

TEST_F(LevelsTest, SetLevelChoosesWhereTheGameBegins) {
    Begin();
    player.WaitFor("UIStartScreen");
    // Created while the start screen is up, because its choice has to be in place before the
    // gameplay state is entered. The unknown level then falls back to the open world.
    FromText(
        R"(<template><object><SetLevel levelName="nowhere" carID="hatch" disableMultiplayer="true"/></object></template>)");
    EXPECT_TRUE(LotmarkMission::overrideRequirements);
    Expect("There is no level 'nowhere'");
    Core::States()->SwitchState("gameplay");
    WaitForLevel();
    EXPECT_EQ(LevelName(), "level00");
    EXPECT_TRUE(Multiplayer::MultiplayerModule::Current().DisableAutoConnecting);
}

TEST_F(LevelsTest, TheStateGameIsEnteredOnlyTheFirstTime) {
    StartCoreWith(R"({"states": {"initialState": "idle", "states": [
        {"identifier": "idle", "type": "Nembrio.States.CoreIdleState"},
        {"identifier": "game", "type": "Nembrio.States.CoreIdleState"}]}})");
    for (bool switches : {true, false}) {
        // Lets the switch in progress end, so that the second call is not judged by what the first
        // one began.
        RunUntil([] { return !Core::States()->IsSwitchingState(); });
        StateCommands::LoadGameStateIfCalledFirstTime();
        EXPECT_EQ(Core::States()->IsSwitchingState(), switches);
    }
}

TEST_F(LevelsTest, TipsFitTheLevelAndGiveWayToTheWarning) {
    Begin();
    player.WaitFor("UIStartScreen");
    auto config = Core::Config()->GetDeserializedPropertyTree<HintsConfigNode>(HintsConfigNode::configKey);
    SharedProperties::InvertCamera()->SetValue(true);
    // Only the grass tip fits here, so whichever way the tips are drawn, each look has to find it.
    config->hints = {{"loading.tip.ring", {"town", "other"}},
                     {"loading.tip.grass", {"town", ""}},
                     {"loading.tip.right", {}, HintCondition::RightHandTraffic},
                     {"loading.tip.reverseWithStick", {}, HintCondition::GearStick},
                     {"loading.tip.view", {"desert", ""}}};
    GameplaySettings::Current().LevelName->SetValue("first");
    // Raised with no load behind it, so nothing lifts the cover while time passes.
    LoadingCover::Raise();
    for (int change = 0; change < 10; ++change) {
        RunFrames(2);
        EXPECT_TRUE(player.Sees("loading.tip.grass")) << change;
        // 60 frames of 0.2 s make 12 s between looks. The last look comes after about 108 s and
        // still finds a tip; at about 124 s the warning has to be there.
        RunFrames(60, 0.2);
    }
    RunFrames(20, 0.2);
    EXPECT_TRUE(player.Sees("loading.takesLong"));
}

} // namespace

} // namespace Lotmark
