#pragma once

#include "engine/base/Vector2.h"

#include <cstdint>
#include <string>
#include <vector>

namespace Lotmark {

// When an obstacle gets its rigid body.
enum class PhysicsInitTime : std::int32_t {
    START = 0,
    LEVEL_LOADED = 1,
    ONTRIGGER = 2,
    MANUAL = 3,
    NEVER = 4
};

// How one kind of obstacle gives way to a car.
struct PhysicalObstacleSettings {
    std::string id;
    std::string obstaclesTransparentMaterial;
    bool fadeOutOnTriggerExit = true;
    float objectMassMultiplier = 0; // mass for each cubic metre of its bounds, times massFactor
    float dragMultiplier = 0;
    float thresholdImpactMultiplier = 0; // for each unit of its mass; 0: any touch moves it
};

// What holds for all obstacles.
struct GlobalPhysicalObstacleSettings {
    float massFactor = 0;
    engine::Vector2 triggerSizeRange; // metres: the shortest and the longest side of a trigger
    engine::Vector2 dragFactors;      // linear, angular
    std::vector<std::string> layers;  // of what ends the contact by leaving
    std::string tagToTrigger;         // the same by tag
    std::string obstaclesTransparentShader;
    float timeToStartFadeOut = 0; // seconds
    float fadingTime = 0;         // seconds
    PhysicsInitTime initTime = {};
    float constTriggerOffset = 0; // metres around the obstacle
};

} // namespace Lotmark
