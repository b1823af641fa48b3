#pragma once

#include "framework/ui/windows/HudWindow.h"

#include <map>

namespace engine {
class Image;
}

namespace Lotmark {

// The traffic light before a mission. It holds the player's input until less than a second is left to the
// start time, and then starts the game. Nothing else does that in a mission.
class MissionStartCounter final : public Nembrio::UI::HudWindow {
    DESCRIBED(MissionStartCounter)

public:
    static constexpr float soloOffset = 4;     // seconds, for a player alone
    static constexpr float farthestStart = 60; // seconds

    std::vector<engine::Handle<engine::Image>> green, yellow; // one of each for a lamp
    std::string soundStart = "TickStart";
    std::string soundEnd = "TickEnd";

    // The offset counts from when the loading window, popups and lessons have gone.
    void RegisterAfterLoading(float timeOffset);
    // On the room's clock. The latest time of a mission holds; one that can't be meant is ignored.
    void RegisterStartTime(double time, const std::string& missionId);
    void WaitForStartTime(); // of a joint mission, whose other players may still be loading

    void OnDestroyed() override;

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    engine::Routine WaitForWindows(float timeOffset);
    static engine::Routine TellOfWait();
    double Now() const;
    void CountTo(double time);
    void Count();
    void UpdateTime(int seconds);
    void StartGame();
    void Stop();
    void HoldCar(bool holds);
    void OnDisconnectedEvent(const std::string& reason);

    std::map<std::string, double> missionStartTimes;
    double startTime = 0;
    double secondsLeft = 0;    // in the last frame
    int cachedSecond = -1;     // that last sounded
    bool usesOwnClock = false; // there is no room, whose clock would run
    engine::RunningRoutine waiting;
    engine::Subscription counting;
    std::vector<engine::Subscription> following;
};

} // namespace Lotmark
