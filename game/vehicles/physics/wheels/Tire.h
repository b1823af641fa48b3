#pragma once

#include "game/vehicles/physics/wheels/TireParameters.h"

namespace Kordyn {

// Near the arc tangent, and much cheaper. The coefficients of the tyres are tuned to it.
float PseudoAtan(float x);

// The slip at which a tyre grips best.
struct IdealSlip {
    float ratio = 0;
    float angle = 0; // degrees
};

// The curves of a tyre: which force it makes of load and slip. Loads are kN, forces N, angles degrees; `grip`
// scales the peak.
class Tire {
public:
    struct Response {
        float force = 0;
        float stiffness = 0; // slope of the curve at no slip
    };

    TireParameters::Lateral a = TireParameters::Standard().a;
    TireParameters::Longitudinal b = TireParameters::Standard().b;
    TireParameters::Aligning c = *TireParameters::Standard().c;

    void Load(const TireParameters& parameters); // keeps the coefficients that they lack

    Response CalcLongitudinalForce(float load, float slipRatio, float grip) const;
    // Inclination pushes sideways only while the tyre rolls, so it takes the speed over the road in m/s.
    Response CalcLateralForce(float load, float slipAngle, float inclination, float roadSpeed,
                              float grip) const;
    float CalcAligningForce(float load, float slipAngle, float inclination, float grip) const; // N·m

    // Searches the peaks of the curves for all loads, unless an equal tyre has done so before.
    void CalculateIdealSlipRatioIdealSlipAngle(float forwardGrip, float sidewaysGrip);
    IdealSlip LookupIdealSlipRatioIdealSlipAngle(float load) const;

private:
    using Table = std::array<IdealSlip, 20>; // for 0.5, 1 ... 10 kN

    IdealSlip FindIdealSlipRatioIdealSlipAngle(float load, float forwardGrip, float sidewaysGrip) const;

    Table idealSlips;
};

} // namespace Kordyn
