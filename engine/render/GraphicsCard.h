#pragma once

#include <string>

namespace engine {

// What is known about the graphics card; empty and 0 without a window.
struct GraphicsCard {
    std::string name;
    std::string maker;
    std::string interface; // "OpenGL 4.6"
    int memory = 0;        // MB; 0 when the driver does not tell
    bool hasShadows = false;
    bool isProcessor = false; // the processor draws

    static const GraphicsCard& Get();
};

} // namespace engine
