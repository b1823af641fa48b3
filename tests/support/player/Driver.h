#pragma once

#include "tests/support/player/Manoeuvre.h"
#include "tests/support/player/Player.h"

namespace engine {
class Collider;
}

namespace Lotmark {

// The player behind the wheel. He drives with the gamepad's stick and triggers, whatever he presses buttons
// with, and each drive ends at a standstill. Stuck, he backs out and tries twice more, then fails and says
// where.
class Driver {
public:
    explicit Driver(Player& player) : player(player) {}

    float speed = 40; // km/h; he slows for bends by himself
    float haste = 1;  // so many times his usual speed in yards, and his usual pull in bends
    bool keepsRules =
        false;           // limits, lights, stop signs and blinkers, and he waits for whoever is in his way
    bool rushes = false; // then he does no more than wait for those

    std::function<bool()> leavesWheel; // once it holds, he lets go of everything, at whatever speed
    std::function<bool()> isCalledOff; // the same, and the whole errand ends in a PlayerFailure

    // Steers and pushes the pedals in place of his stick and triggers: a share of the lock, and throttle less
    // brake for the direction in which he drives.
    std::function<void(float turn, float pedal, bool isBackwards)> hands;

    void Take(engine::Handle<engine::SceneObject> car) { taken = car; } // in place of the game's own vehicle
    engine::SceneObject& Car() const;

    // Along the lanes, where there are any, and through yards. A spot is a name of the town's Places.
    void DriveTo(std::string_view spot);
    void DriveTo(const GroundPose& goal);
    void StopIn(const engine::Collider& trigger); // in its middle
    // Ends with the middle of the body on the bay's place and the nose along its heading.
    void Park(std::string_view spot, BayEntry entry = BayEntry::AnyWay);
    void Park(const GroundPose& bay, BayEntry entry = BayEntry::AnyWay);
    void Follow(const std::vector<engine::Vector3>& line); // without a look at what stands on it
    void Follow(const Leg& leg);                           // so too; `speed` may be changed on the way
    // Along the lanes through all these. Without a halt, he takes the last at full speed and leaves the wheel
    // a little beyond it.
    void DriveThrough(const std::vector<GroundPose>& poses, bool halts = false);
    void Shunt(const GroundPose& bay, BayEntry entry = BayEntry::AnyWay); // parks without heeding any lane
    // Backs a rig that stands roughly in line, until the cab's object is on this place.
    void BackTrailerTo(const GroundPose& bay);
    // Whether he saves a long way round if he turns in the road there.
    bool IsShorterTurned(const GroundPose& from, const GroundPose& to) const;
    void TurnRound();    // in the road, once nobody comes
    void FollowArrows(); // of the GPS, to the last one
    // In the tracks of something that moves, so many metres behind it, until the condition holds.
    void Chase(engine::Handle<engine::SceneObject> quarry, float gap, const std::function<bool()>& isOver);

    Leg WayThrough(const std::vector<GroundPose>& poses) const; // along the lanes, from the car
    static std::vector<engine::Vector3> Arrows();               // that he sees, the nearest first
    std::vector<std::string> Touched() const; // what the body has met since he first drove it, and where
    engine::Event<> stepped;                  // after each frame that he drives

private:
    void Try(const std::string& errand, const std::function<bool()>& attempt);
    bool Travel(const GroundPose& goal, BayEntry entry);
    bool Manoeuvre(const GroundPose& goal, BayEntry entry);
    bool Drive(const Leg& leg, float topSpeed); // false when he is stuck
    void Turn(float share);
    void Steer(const WayPoint& point, float curvatureAhead, bool isBackwards);
    void Pedal(float wanted, bool isBackwards);
    void Halt();
    void LetGo();
    void Step();
    float Velocity() const; // m/s, negative backwards
    GroundPose SpotOf(std::string_view name) const;

    Player& player;
    engine::Handle<engine::SceneObject> taken;
    std::optional<CarMeasures> measures; // while he is on an errand
    float turn = 0;                      // what his own hands are to do
    float steeringTrim = 0;              // curvature that makes up for sliding tyres
    float pedalTrim = 0;                 // throttle that makes up for slopes and drag
    bool wasBackwards = false;
};

} // namespace Lotmark
