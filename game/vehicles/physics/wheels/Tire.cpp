/*
 * Computes the forces of a tyre from load and slip with one shared curve, fed by the coefficients
 * that Load sets. CalculateIdealSlipRatioIdealSlipAngle searches these curves for their peaks and
 * fills a table over load, from which the lookup interpolates cheaply. The table does not follow
 * later changes, so it has to be calculated again after Load or with another grip.
 */
#include "game/vehicles/physics/wheels/Tire.h"

#include "engine/base/Maths.h"

#include <map>

namespace Kordyn {

using namespace engine;

namespace {

constexpr float loadStep = 0.5f; // kN from one entry of the table to the next

// The form that all three curves share.
float MagicFormula(float slip, float stiffness, float shape, float peak, float curvature) {
    // Dividing by shape and peak makes the slope at zero slip equal to the stiffness, whatever the
    // peak is.
    float x = stiffness / (shape * peak) * slip;
    return peak * Sin(shape * PseudoAtan(x - curvature * (x - PseudoAtan(x))));
}

// Where between -range and range the curve is highest; 0 when it is nowhere positive.
float FindPeak(float range, const auto& curve) {
    constexpr int samples = 400;
    float best = 0, place = 0;
    for (int i = 0; i < samples; ++i) {
        // Steps of range / 200, so 0.01 for a range of 2 and 0.1 for 20; the upper end itself is
        // not sampled.
        float slip = range * (2.0f * float(i) / samples - 1);
        float force = curve(slip);
        if (force > best) {
            best = force;
            place = slip;
        }
    }
    return place;
}

} // namespace

float PseudoAtan(float x) {
    float size = std::abs(x);
    // For large x this nears half of pi, as the arc tangent does, since 1.1 / (2.2 / Pi) = Pi / 2.
    return x * (1 + 1.1f * size) / (1 + 2 * (1.6f * size + 1.1f * x * x) / Pi);
}

void Tire::Load(const TireParameters& parameters) {
    a = parameters.a;
    b = parameters.b;
    c = parameters.c.value_or(c);
}

Tire::Response Tire::CalcLongitudinalForce(float load, float slipRatio, float grip) const {
    float peak = grip * (b[1] * load + b[2]) * load;
    float stiffness = (b[3] * load + b[4]) * load * Exp(-b[5] * load);
    float curvature = (b[6] * load + b[7]) * load + b[8];
    // The curve takes the slip in per cent: a ratio of 0.05 goes in as 5, and the stiffness is per
    // per cent too.
    return {MagicFormula(100 * slipRatio, stiffness, b[0], peak, curvature), stiffness};
}

Tire::Response Tire::CalcLateralForce(float load, float slipAngle, float inclination, float roadSpeed,
                                      float grip) const {
    float peak = grip * (a[1] * load + a[2]) * load;
    float stiffness = a[3] * Sin(2 * PseudoAtan(load / a[4])) * (1 - a[5] * std::abs(inclination));
    float curvature = a[6] * load + a[7];
    // The share of the inclination fades in with speed and is whole from 0.01 m/s, so a leaning
    // wheel at rest is not pushed sideways by it.
    float shift = a[13] + a[12] * load - a[11] * load * std::abs(Clamp01(100 * roadSpeed) * inclination);
    return {MagicFormula(slipAngle, stiffness, a[0], peak, curvature) + shift, stiffness};
}

float Tire::CalcAligningForce(float load, float slipAngle, float inclination, float grip) const {
    float peak = grip * (c[1] * load + c[2]) * load;
    // MagicFormula divides by the peak, so no load or no grip ends here, without the shift.
    if (peak == 0) return 0;
    float stiffness = (c[3] * load + c[4]) * load * Exp(-c[5] * load) * (1 - c[6] * std::abs(inclination));
    float curvature = ((c[7] * load + c[8]) * load + c[9]) * (1 - c[10] * std::abs(inclination));
    float shift = c[17] + (c[14] * load + c[15]) * load * inclination + c[16] * load;
    return MagicFormula(slipAngle, stiffness, c[0], peak, curvature) + shift;
}

void Tire::CalculateIdealSlipRatioIdealSlipAngle(float forwardGrip, float sidewaysGrip) {
    using Key = std::tuple<TireParameters::Lateral, TireParameters::Longitudinal, float, float>;
    // Shared by all tyres and never destroyed. The aligning coefficients are not part of the key,
    // as the search does not use them.
    static auto& known = *new std::map<Key, Table>;
    auto [entry, isNew] = known.try_emplace(Key(a, b, forwardGrip, sidewaysGrip));
    Table& table = entry->second;
    // Entry 0 stands for 0.5 kN and entry 19 for 10 kN; a known key skips the search.
    for (std::size_t i = 0; isNew && i < table.size(); ++i)
        table[i] = FindIdealSlipRatioIdealSlipAngle(float(i + 1) * loadStep, forwardGrip, sidewaysGrip);
    idealSlips = table;
}

IdealSlip Tire::FindIdealSlipRatioIdealSlipAngle(float load, float forwardGrip, float sidewaysGrip) const {
    return {
        FindPeak(2, [&](float ratio) { return CalcLongitudinalForce(load, ratio, forwardGrip).force; }),
        FindPeak(20, [&](float angle) { return CalcLateralForce(load, angle, 0, 0, sidewaysGrip).force; })};
}

IdealSlip Tire::LookupIdealSlipRatioIdealSlipAngle(float load) const {
    // Undoes the numbering of the table: 1.25 kN gives 1.5, halfway between the entries for 1 and
    // 1.5 kN.
    float place = load / loadStep - 1;
    // Written as a negation so that a load that is not a number also ends here, before it is cast
    // to an index.
    if (!(place > 0)) return idealSlips.front();
    // Keeps i + 1 inside the table; heavier loads get the last entry.
    if (place >= float(idealSlips.size() - 1)) return idealSlips.back();
    auto i = std::size_t(place);
    const IdealSlip &low = idealSlips[i], &high = idealSlips[i + 1];
    return {Lerp(low.ratio, high.ratio, place - float(i)), Lerp(low.angle, high.angle, place - float(i))};
}

} // namespace Kordyn
