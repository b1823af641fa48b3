#pragma once

#include "tests/support/player/CarMeasures.h"

namespace Lotmark {

// The cars and people that move near a driver, and where they will be if they go on as they do.
class Movers {
public:
    // Who goes his way stays behind him, unless he means to turn round.
    explicit Movers(const CarMeasures& car, bool turnsRound = false);

    // Whether one of them will be at this point of his way about when he is.
    bool Cross(const WayPoint& point, float inSeconds) const;

private:
    struct Mover {
        engine::Vector3 place;
        engine::Vector3 velocity;
        bool isPerson = false;
    };
    std::vector<Mover> movers;
};

} // namespace Lotmark
