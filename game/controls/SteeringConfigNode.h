#pragma once

#include "framework/core/config/ConfigNode.h"
#include "game/controls/SteeringSetup.h"

namespace Steering {

// All control setups with their layouts, and the keys under which the player's choices are saved.
class SteeringConfigNode : public Nembrio::Config::ConfigNode {
    DESCRIBED(SteeringConfigNode)

public:
    static constexpr std::string_view configKey = "lotmark_steeringConfig";
    std::string Key() const override { return std::string(configKey); }

    std::string hudWindowKey;
    std::string hudWindowTemplate;

    SteeringSetups setup;
    std::string setupKey = "steeringSetup";
    std::string defaultSetup = "Car";
    std::string steeringTypeKey;
    std::string defaultSteeringType = "Buttons";
    std::string tiltSteeringType = "Tilt";      // offered only where there is a sensor
    std::string mouseSteeringType = "Joystick"; // a mouse holds one control at a time
    std::string steeringHandKey = "SteeringHand";
    bool usePersolanSetup = false; // the player's edited layouts win over these

    std::vector<std::string> steeringPropertyKeys = {"Throttle", "Brakes",      "Steer",      "HandBrake",
                                                     "Clutch",   "StartEngine", "TargetGear", "SteeringHand"};
    std::string throttleKey;
    std::string steerKey;
    std::string brakesKey;
    std::string handBrakeKey;
};

// Texts of the steering configuration; empty while there is none.
class SteeringModuleDefaults {
public:
    inline static engine::Ref<SteeringConfigNode> Config;

    static std::string DefaultSteeringSetup() { return Config ? Config->defaultSetup : ""; }
    static std::string ThrottleKey() { return Config ? Config->throttleKey : ""; }
    static std::string BrakesKey() { return Config ? Config->brakesKey : ""; }
    static std::string HandBrakeKey() { return Config ? Config->handBrakeKey : ""; }
    static std::string SteerKey() { return Config ? Config->steerKey : ""; }
};

} // namespace Steering
