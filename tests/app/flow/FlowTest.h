/*
 * Brings a test into the running game, adds levels to it and writes down the order in which the
 * state and the chunk loader raise their events. DriveOff goes through the start screen into the
 * open world and empties the record; only then can AddLevel be used, as it asks the loaded town
 * for places. Play loads a level and returns when it is ready, after which the car, the level's
 * name and the events can be checked.
 */
#pragma once

#include "engine/audio/AudioSource.h"
#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/IUIService.h"
#include "game/flow/levels/ChunksLoader.h"
#include "game/flow/levels/LevelLoader.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/flow/states/GameplayState.h"
#include "game/missions/model/LevelSettings.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/world/town/Places.h"
#include "tests/support/player/PlayerTest.h"

namespace Lotmark {

// The whole game with levels of the test's own, and a record of the gameplay state's events.
class FlowTest : public PlayerTest {
protected:
    // Both scenes are empty at first, just to be on the list; AddLevel later writes their real
    // content under the same name.
    FlowTest() {
        // The engine lists the scene files once.
        for (std::string name : {"first", "second"}) AddContent("Levels/" + name + ".scene.xml", "<scene/>");
// The name is taken from the event alone, so ChunksLoader::LoadingFinished is recorded as
// "LoadingFinished".
#define RECORD(owner, event) Record(owner::event, #event)
        RECORD(GameplayState, Entered);
        RECORD(GameplayState, GameWillRestart);
        RECORD(GameplayState, LevelWillUnload);
        RECORD(GameplayState, LevelUnloaded);
        RECORD(GameplayState, LevelPreload);
        RECORD(GameplayState, VehicleInfoLoaded);
        RECORD(GameplayState, VehicleDestroyed);
        RECORD(GameplayState, VehicleLoaded);
        RECORD(GameplayState, LevelLoaded);
        RECORD(GameplayState, GameRestart);
        RECORD(GameplayState, ReturnedFromMission);
        RECORD(GameplayState, GameStateChanged);
        RECORD(GameplayState, GameStarted);
        RECORD(ChunksLoader, LoadingFinished);
#undef RECORD
    }

    void PressDrive() {
        player.WaitFor("UIStartScreen");
        player.Press("Play");
    }
    void DriveOff() {
        Begin();
        PressDrive();
        WaitForLevel();
        // The events of the first loading are dropped, so that a test sees only those it causes
        // itself.
        events.clear();
    }
    void WaitForLevel() {
        player.WaitUntil("the level", [] {
            // The state is asked for first because Loader() goes through it, and there is none
            // before the game is entered. The window is the last to go, after the loader has
            // finished.
            return GameplayState::Instance() && !Core::States()->IsSwitchingState() &&
                   !Loader().IsLoading() && Core::UI()->GetWindow("LoadingWindow")->IsHidden();
        });
    }
    void Play(const std::string& level) {
        GameplayState::LoadLevel(level);
        WaitForLevel();
    }

    // "first" or "second" starts at a spot of the town; any other has a scene that is missing.
    engine::Ref<LotmarkMission> AddLevel(const std::string& name, std::string_view spot,
                                         const std::string& defaultVehicle = "hatch") {
        // Needs the town to be loaded and the spot to exist in it.
        engine::Vector3 at = PlaceOf(spot);
        AddContent(
            "Levels/" + name + ".scene.xml",
            engine::Format(R"(<scene><object name="Start" position="{0} {1} {2}"><CarPlacement/></object>
                                     <object name="Settings"><LevelSettings/></object></scene>)",
                           at.x, at.y, at.z));
        auto level = engine::Make<LotmarkMission>(name, true);
        level->defaultVehicle = defaultVehicle;
        // The town is merely required, so it stays loaded from level to level, whereas the level's
        // own scene is loaded anew at each restart.
        level->levelData.requiredScenes.emplace_back().sceneName = "Scenes/Town";
        level->levelData.scenesToReload.emplace_back().sceneName = "Levels/" + name;
        level->Initialize();
        // The order in which levels are added is the order in which LoadNextLevel goes through
        // them.
        LevelsConfigHelper::GetAllMissions().push_back(level);
        return level;
    }

    static LevelLoader& Loader() {
        return *GameplayState::Instance()->levelLoader;
    }
    static std::string LevelName() {
        return Loader().LoadedLevel()->Identifier();
    }
    // The handle turns false once its car is destroyed, so a test can keep one to see whether the
    // car was replaced.
    static engine::Handle<CompoundVehicle> Car() {
        return PlayersCar::Vehicle();
    }
    // Counts what stands in the scenes instead of asking PlayersCar, so a second car left behind
    // is noticed.
    static std::size_t CountCars() {
        return engine::scenes.FindAll<CompoundVehicle>(true).size();
    }
    static engine::Vector3 PlaceOf(std::string_view spot) {
        return Places::Find(spot)->Transform().Position();
    }
    // Metres on the map.
    static float CarDistanceTo(const engine::Vector3& place) {
        // The height is left out, since the car's origin need not be level with the place.
        engine::Vector3 way = Car()->Transform().Position() - place;
        return std::hypot(way.x, way.z);
    }
    // One of the interface's sounds, by the name of its file.
    static bool Sounds(const std::string& name) {
        auto clip = engine::resources.Load<engine::AudioClip>("Sounds/Interface/" + name);
        return std::ranges::any_of(engine::scenes.FindAll<engine::AudioSource>(), [&](const auto& source) {
            return source->IsPlaying() && source->Clip() == clip;
        });
    }
    // Emptying the record here lets the next comparison start from nothing.
    std::string TakeEvents() {
        return std::exchange(events, "");
    }

    std::string events;
    // Declared after the record, so it is destroyed before the string that the handlers write to.
    std::vector<engine::Subscription> subscriptions;

private:
    // Takes an event with whatever arguments and ignores them. The name is captured by copy,
    // because the handler outlives this call; a space goes in front of each name but the first, as
    // in "Entered LevelPreload".
    template <class... A>
    void Record(engine::Event<A...>& event, std::string name) {
        subscriptions.push_back(
            event.Add([this, name](A...) { events += (events.empty() ? "" : " ") + name; }));
    }
};

} // namespace Lotmark
