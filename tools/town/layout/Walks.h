#pragma once

#include "tools/town/layout/Site.h"

namespace town {

// A point between which and its neighbours people walk.
struct WalkPoint {
    Pose pose;
    const Origin* origin = nullptr;
    bool isAtDoor = false;
    float stay = 0; // seconds
    std::vector<int> neighbours{};
};

// At every corner and along the pavements. Heights are those of the street beside them.
std::vector<WalkPoint> LayOutWalks(const Streets& streets, const std::deque<Site>& sites);

} // namespace town
