#pragma once

#include <array>
#include <optional>

namespace Kordyn {

enum class Tires {
    competition_front = 0,
    competition_rear = 1,
    supersport_front = 2,
    supersport_rear = 3,
    sport_front = 4,
    sport_rear = 5,
    touring_front = 6,
    touring_rear = 7,
    offroad_front = 8,
    offroad_rear = 9,
    truck_front = 10,
    truck_rear = 11,
    superbike_rear = 12,
    superbike_front = 13,
    dirtbike_rear = 14,
    dirtbike_front = 15,
};

// The measured coefficients of one kind of tyre.
struct TireParameters {
    using Lateral = std::array<float, 15>;
    using Longitudinal = std::array<float, 11>;
    using Aligning = std::array<float, 18>;

    Lateral a;
    Longitudinal b;
    std::optional<Aligning> c; // known for competition tyres only

    static const TireParameters& Standard();     // of a wheel that was given no kind
    static const TireParameters* Of(Tires kind); // none for a number that names no kind
};

} // namespace Kordyn
