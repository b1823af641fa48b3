#pragma once

namespace PM {

// What a gamepad does at one moment. Sticks and triggers go from -1 or 0 to 1.
struct ControllerPacket {
    float leftStickX = 0;
    float leftStickY = 0;
    float rightStickX = 0;
    float rightStickY = 0;
    bool leftAsDown = false; // the sticks as buttons
    bool rightAsDown = false;
    bool butX = false;
    bool butY = false;
    bool butA = false;
    bool butB = false;
    bool up = false;
    bool down = false;
    bool left = false;
    bool right = false;
    bool leftTop = false; // the shoulder buttons
    float leftTrigger = 0;
    bool rightTop = false;
    float rightTrigger = 0;
    bool pause = false;
};

} // namespace PM
