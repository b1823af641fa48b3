/*
 * Names the spots from which the town is usually pictured, each with the place of a car in metres
 * and a heading in degrees; the camera itself is put behind that place by whoever uses the table.
 */
#pragma once

#include "engine/base/Vector3.h"

namespace Lotmark {

// What one sees of the town most, from behind a car.
struct TownView {
    const char* name;
    engine::Vector3 place;
    float yaw;
};
inline constexpr TownView usualViews[] = {{"avenue", {-120, 0, -2}, 90},   {"shops", {-120, 0, 128}, 90},
                                          {"lane", {60, 0, 118}, 180},     {"suburb", {-368, 0, 30}, 0},
                                          {"school", {-311, 0, 108}, 180}, {"home", {-250, 0, 281}, 272},
                                          {"docks", {300, 0, -196}, 318},  {"park", {-440, 0, -155}, 200},
                                          {"river", {205, 0, 9}, 25},      {"lookout", {262, 35, 193}, 260}};

} // namespace Lotmark
