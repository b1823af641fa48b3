#pragma once

#include "engine/base/Event.h"

#include <string>

namespace Lotmark {

class BaseGameRecorder;
class CarPause;
class GameplayState;
class LevelLoader;
class LevelsConfigHelper;
class MapWindow;
class MissionStartCounter;
class TutorialsHandler;

// Something that is so right now. Only its owner writes it; everybody reads it, and may hear of changes.
template <class T, class Owner>
class Fact {
public:
    Fact() = default;
    explicit Fact(T value) : value(std::move(value)) {}

    operator const T&() const { return value; }

    engine::Event<const T&> Changed;

private:
    friend Owner;

    void operator=(T next) {
        if (value == next) return;
        value = std::move(next);
        Changed.Raise(value);
    }

    T value{};
};

// What goes on in the game now. Who needs more asks the owner of the fact.
//
//     if (Moment::PlayerDrives() && Moment::isOpenWorld) ShowOffer();
class Moment {
public:
    // No window, map, rewind or load has his keys. In a countdown they work, though the car stands.
    static bool IsAtWheel();
    static bool PlayerDrives() { return IsAtWheel() && !isCountingDown; }
    static bool PlaysAlone() { return !isOpenWorld && !isJointMission; } // a mission
    static bool PlaysOffline();                                          // in a room of his own
    static bool IsLesson() { return isNewPlayer && !areLessonsOff; }

    inline static Fact<bool, TutorialsHandler> isNewPlayer;   // until the last lesson, also without them
    inline static Fact<bool, TutorialsHandler> areLessonsOff; // for this run of the program

    // The level; its mission is LevelsConfigHelper's. Between two levels he is still where he was.
    inline static Fact<std::string, LevelsConfigHelper> level; // identifier; empty between levels
    inline static Fact<bool, LevelsConfigHelper> isOpenWorld{true};
    inline static Fact<bool, LevelsConfigHelper> isJointMission; // with the players of a room
    // During LevelLoaded: false when only the car has changed.
    inline static Fact<bool, LevelLoader> isLevelNew;

    // The state of that name, until the next has taken over.
    inline static Fact<bool, GameplayState> isGameplay;
    inline static Fact<bool, GameplayState> isCarReady;     // from LevelLoaded on
    inline static Fact<bool, GameplayState> hasGameStarted; // in this level
    inline static Fact<bool, CarPause> isCarPaused;         // under a window or the map
    inline static Fact<bool, MissionStartCounter> isCountingDown;
    inline static Fact<bool, MapWindow> isMapOpen;
    inline static Fact<bool, BaseGameRecorder> isRewinding; // by itself or by the player's hand
    inline static engine::Event<> WentBack;                 // the game goes on from an earlier moment
};

} // namespace Lotmark
