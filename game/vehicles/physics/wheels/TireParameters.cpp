/*
 * Holds the constant coefficients of the tyre kinds and finds the set for a kind. Two helpers fill
 * in what most sets have in common, and all of it is worked out at compile time. Callers get
 * references or pointers to these shared constants, which live as long as the program and are not
 * theirs to free. Just the standard and competition sets carry aligning coefficients; for the
 * others Tire::Load keeps those the tyre already has.
 */
#include "game/vehicles/physics/wheels/TireParameters.h"

#include "engine/reflect/Describe.h"

namespace Kordyn {

DESCRIBE(Tires) {
    c.VALUE(competition_front).VALUE(competition_rear).VALUE(supersport_front).VALUE(supersport_rear);
    c.VALUE(sport_front).VALUE(sport_rear).VALUE(touring_front).VALUE(touring_rear);
    c.VALUE(offroad_front).VALUE(offroad_rear).VALUE(truck_front).VALUE(truck_rear);
    c.VALUE(superbike_rear).VALUE(superbike_front).VALUE(dirtbike_rear).VALUE(dirtbike_front);
}

namespace {

// Nearly all kinds differ only in their first coefficients.
constexpr TireParameters::Lateral Lateral(float a0, float a1, float a2, float a3, float a4, float a10) {
    // Places 5 to 9 and 11 to 14 are common. Places 11 to 13 feed the shift in
    // Tire::CalcLateralForce, so an upright tyre under 4 kN pushes 17.8 - 0.29 * 4 = 16.64 N even
    // without slip.
    return {a0, a1, a2, a3, a4, 0.014f, -0.24f, 1, -0.03f, -0.0013f, a10, -8.5f, -0.29f, 17.8f, -2.4f};
}
constexpr TireParameters::Longitudinal Longitudinal(float b0, float b1, float b2, float b3, float b4,
                                                    float b5) {
    // The common places 6 to 8 set the curvature: under 4 kN it is 0.055 * 4 - 0.024 = 0.196.
    return {b0, b1, b2, b3, b4, b5, 0, 0.055f, -0.024f, 0.014f, 0.26f};
}

constexpr TireParameters::Aligning aligningFront = {2.2f,     -3.9f,  -3.9f,  -1.26f,  -8.2f,  0.025f,
                                                    0,        0.044f, -0.58f, 0.18f,   0.043f, 0.048f,
                                                    -0.0035f, -0.18f, 0.14f,  -1.029f, 0.27f,  -1.1f};
// Differs from the front in places 1, 3 and 4 alone. Under 4 kN with grip 1 the peak is (-4.1 * 4
// - 3.9) * 4 = -81.2, against -78 in front.
constexpr TireParameters::Aligning aligningRear = {2.2f,     -4.1f,  -3.9f,  -1.36f,  -8.1f,  0.025f,
                                                   0,        0.044f, -0.58f, 0.18f,   0.043f, 0.048f,
                                                   -0.0035f, -0.18f, 0.14f,  -1.029f, 0.27f,  -1.1f};

// A new Tire starts from this set and reads its aligning part without asking, so that part must
// stay filled. The negative second coefficient makes grip fade with load: the sideways peak is
// (-40 * 4 + 1600) * 4 = 5760 N under 4 kN, but 10240 N under 8 kN, less than double.
constexpr TireParameters standard = {Lateral(1.5f, -40, 1600, 2600, 8.7f, -0.06f),
                                     Longitudinal(1.5f, -80, 1950, 23.3f, 390, 0.05f), aligningFront};
// With 0 as the second lateral coefficient the sideways peak grows evenly with load: 6400 N under
// 4 kN and 12800 N under 8 kN.
constexpr TireParameters competitionFront = {Lateral(1.5f, 0, 1600, 2600, 8.7f, -0.15f),
                                             Longitudinal(1.5f, -10, 1950, 23.3f, 390, 0.05f), aligningFront};
constexpr TireParameters competitionRear = {Lateral(1.5f, 0, 1800, 2600, 8.7f, -0.06f),
                                            Longitudinal(1.5f, -12, 1700, 23.3f, 370, 0.1f), aligningRear};
// The closing empty braces leave the optional aligning part unset, here and in the sets below.
constexpr TireParameters superSportFront = {
    Lateral(1.5f, -20, 1600, 2600, 8.7f, -0.15f), Longitudinal(1.5f, -40, 1950, 23.3f, 390, 0.05f), {}};
constexpr TireParameters superSportRear = {
    Lateral(1.5f, -27, 1800, 2600, 8.7f, -0.06f), Longitudinal(1.5f, -55, 1700, 23.3f, 370, 0.1f), {}};
// Written out in full, as it shares too little with the helpers. It has no sideways shift, and
// with places 3 and 5 at zero its lengthwise stiffness is simply 229 * load, or 916 under 4 kN.
constexpr TireParameters sport = {
    {1.4f, 0, 1800, 2600, 8.726f, 0, -0.359f, 1, 0, -0.00611f, -0.0322f, 0, 0, 0, 0},
    {1.65f, 0, 1690, 0, 229, 0, 0, 0, -1, 0, 0},
    {}};
constexpr TireParameters touring = {
    Lateral(1.55f, -27, 1750, 1900, 7.2f, -0.15f), Longitudinal(1.65f, -55, 1800, 23.3f, 410, 0.075f), {}};
constexpr TireParameters offRoad = {
    Lateral(1.4f, 0, 1800, 2600, 8.7f, -0.06f), Longitudinal(1.5f, 0, 1700, 23.3f, 370, 0.1f), {}};
constexpr TireParameters truck = {
    Lateral(1.4f, 0, 2000, 2600, 8.7f, -0.06f), Longitudinal(1.5f, 0, 2300, 23.3f, 370, 0.1f), {}};
constexpr TireParameters superBikeFront = {
    Lateral(1.6f, 0, 2400, 4500, 8.7f, -0.06f), Longitudinal(1.3f, 0, 2500, 23.3f, 220, 0.1f), {}};
constexpr TireParameters superBikeRear = {
    Lateral(1.45f, 0, 2400, 4500, 8.7f, -0.06f), Longitudinal(1.45f, 0, 2500, 23.3f, 220, 0.1f), {}};
constexpr TireParameters dirtBikeFront = {
    Lateral(1.2f, 0, 2200, 2500, 8.7f, -0.06f), Longitudinal(1.15f, 0, 2100, 28.3f, 420, 0.1f), {}};
constexpr TireParameters dirtBikeRear = {
    Lateral(1.25f, 0, 2200, 2500, 8.7f, -0.06f), Longitudinal(1.25f, 0, 2100, 28.3f, 420, 0.1f), {}};

} // namespace

const TireParameters& TireParameters::Standard() {
    return standard;
}

const TireParameters* TireParameters::Of(Tires kind) {
    // Without a default case a compiler can warn when a new kind has no set.
    switch (kind) {
    case Tires::competition_front: return &competitionFront;
    case Tires::competition_rear: return &competitionRear;
    case Tires::supersport_front: return &superSportFront;
    case Tires::supersport_rear: return &superSportRear;
    // Front and rear share one set here, as they do for touring, offroad and truck.
    case Tires::sport_front:
    case Tires::sport_rear: return &sport;
    case Tires::touring_front:
    case Tires::touring_rear: return &touring;
    case Tires::offroad_front:
    case Tires::offroad_rear: return &offRoad;
    case Tires::truck_front:
    case Tires::truck_rear: return &truck;
    case Tires::superbike_front: return &superBikeFront;
    case Tires::superbike_rear: return &superBikeRear;
    case Tires::dirtbike_front: return &dirtBikeFront;
    case Tires::dirtbike_rear: return &dirtBikeRear;
    }
    // Reached by a value that is none of the kinds above, so callers have to expect null.
    return nullptr;
}

} // namespace Kordyn
