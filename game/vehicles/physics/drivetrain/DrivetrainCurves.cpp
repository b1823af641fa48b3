/*
 * Answers what the engine can do at a given speed: its torque, friction and power, and the figures
 * that follow from them. The torque comes from a table or from two parabolas through the peaks.
 * CalcValues measures the curve and has to run before friction, idle throttle and clutch torque
 * are asked for, as they build on its results.
 */
#include "game/vehicles/physics/Axles.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"
#include "game/vehicles/physics/wheels/Wheel.h"

namespace Kordyn {

using namespace engine;

namespace {

float Sqr(float x) {
    return x * x;
}

// From 0 at standstill to 1 at the peak.
float RiseTo(float peakRpm, float rpm) {
    return 1 - Sqr(rpm / peakRpm - 1);
}

// Takes the last whole rpm to which the curve rises. One that never rises changes nothing.
void FindPeak(float from, float to, const auto& curve, float& peak, float& peakRpm) {
    float before = curve(from);
    for (float rpm = from; rpm < to; ++rpm) {
        float value = curve(rpm + 1);
        if (value > before) {
            peak = value;
            peakRpm = rpm + 1;
        }
        before = value;
    }
}

} // namespace

float Drivetrain::CalcEngineTorque(float factor, float atRpm) const {
    return factor * (engineTorqueFromFile ? CalcEngineTorqueExt(atRpm) : CalcEngineTorqueInt(atRpm));
}

// Two parabolas: up to the peak of torque, and from there through the peak of power.
float Drivetrain::CalcEngineTorqueInt(float atRpm) const {
    // With the defaults 1000 rpm gives 360 * 0.64 = 230 N·m. The peak of power has 295 N·m, so
    // 3750 rpm, half way between the peaks, gives 360 - 65 * 0.25 = 344.
    if (atRpm < maxTorqueRPM) return std::max(maxTorque * RiseTo(maxTorqueRPM, atRpm), 0.0f);
    float atMaxPower = maxPower * CV2KW * 1000 / (maxPowerRPM * RPM2angularVelo);
    float beyond = (atRpm - maxTorqueRPM) / (maxPowerRPM - maxTorqueRPM);
    return std::max(maxTorque - (maxTorque - atMaxPower) * Sqr(beyond), 0.0f);
}

// Answers 0 below the first row, from the last row on and for an empty table. The right row lies
// strictly above atRpm and the left one does not, so the two differ in rpm. Rows (1000, 200) and
// (2000, 300) give 225 at 1250 rpm.
float Drivetrain::CalcEngineTorqueExt(float atRpm) const {
    auto right = std::ranges::find_if(torqueRPMValues, [atRpm](const Vector2& row) { return row.x > atRpm; });
    if (right == torqueRPMValues.begin() || right == torqueRPMValues.end()) return 0;
    auto left = right - 1;
    return Lerp(left->y, right->y, InverseLerp(left->x, right->x, atRpm));
}

float Drivetrain::CalcEngineTorqueInt_reference(float factor, float atRpm) const {
    float share = atRpm / maxPowerRPM;
    // Needs maxPowerKW from CalcValues. The bracket is 1 at the peak of power and 1.25 at half
    // that speed.
    float reference = maxPowerKW * 1000 / (maxPowerRPM * RPM2angularVelo) * (1 + share - Sqr(share));
    return factor * reference * (atRpm < maxTorqueRPM ? RiseTo(maxTorqueRPM, atRpm) : 1);
}

// Least at idle: an engine is hard to turn both from standstill and at high revs.
float Drivetrain::CalcEngineFrictionTorque(float factor, float atRpm) const {
    // The base falls from 1 at standstill to 0.1 at idle, and the blend below climbs to 1 at
    // maxRPM. Idle itself gets 0.1 + 0.9 / 6 = 0.25 with the defaults.
    float base = atRpm >= minRPM ? 0.1f : 1 - 0.9f * atRpm / minRPM;
    return factor * maxPowerEngineTorque * engineFrictionFactor * LerpUnclamped(base, 1, atRpm / maxRPM);
}

float Drivetrain::CalcEnginePower(float atRpm, bool total, float factor) const {
    float left = CalcEngineTorque(factor, atRpm) - (total ? CalcEngineFrictionTorque(factor, atRpm) : 0);
    return left * atRpm * RPM2angularVelo * 0.001f * KW2CV;
}

void Drivetrain::CalcValues(float externalFactor, bool setMaxPower) {
    float factor = Handling();
    maxPowerKW = maxPower * CV2KW * externalFactor;
    // Dividing by the factor cancels the one that CalcEngineFrictionTorque multiplies by, so
    // friction does not grow with the handling multiplier.
    maxPowerEngineTorque = CalcEngineTorque(1 / factor, maxPowerRPM);
    auto grossTorque = [&](float at) { return CalcEngineTorque(factor, at); };
    auto torqueLeft = [&](float at) { return grossTorque(at) - CalcEngineFrictionTorque(factor, at); };
    FindPeak(minRPM, maxRPM, torqueLeft, maxNetTorque, maxNetTorqueRPM);
    FindPeak(
        minRPM, maxRPM, [&](float at) { return CalcEnginePower(at, true, factor); }, maxNetPower,
        maxNetPowerRPM);
    if (setMaxPower) {
        // BeginToRun asks for this only with the table. The parabolas read maxTorque and maxPower,
        // the very fields these searches write.
        FindPeak(minRPM, maxRPM, grossTorque, maxTorque, maxTorqueRPM);
        FindPeak(
            minRPM, maxRPM, [&](float at) { return CalcEnginePower(at, false, factor); }, maxPower,
            maxPowerRPM);
    }
    originalMaxPower = maxPower;
}

void Drivetrain::CalcIdleThrottle() {
    constexpr float fineness = 0.0001f;
    float friction = CalcEngineFrictionTorque(Handling(), minRPM);
    float full = CalcEngineTorque(Handling(), minRPM);
    idleNetTorque = full - friction;
    // Rounded up so that the throttle covers the friction: with the defaults and a handling of 1,
    // 18.44 / 230.4 = 0.08005 becomes 0.0801.
    idlethrottle = friction > 0 ? Clamp01(std::ceil(friction / full / fineness) * fineness) : 0;
    idlethrottleMinRPMDown = idlethrottle;
}

void Drivetrain::CalcClutchTorque() {
    clutch.maxTorque = clutchMaxTorque = std::nearbyint(1.6f * maxNetTorque) * Handling();
}

float Drivetrain::KmhPerRpmInLastGear() const {
    // This is 2 pi * 60 / 1000, from turns a minute to kilometres an hour. A wheel of 0.3 m in the
    // default last gear makes 0.0262 km/h per rpm, so 130 km/h need about 4970 rpm.
    constexpr float kmhPerRpmAndMetre = 0.377f; // of radius
    const std::vector<Handle<Wheel>>& wheels = axles->allWheels;
    if (wheels.empty() || gearRatios.empty()) return 0;
    return kmhPerRpmAndMetre * wheels.front()->radius / (std::abs(gearRatios.back()) * finalDriveRatio);
}

float Drivetrain::CalcRPMAtSpeedInLastGear(float kmh) const {
    return kmh > 0 ? kmh / KmhPerRpmInLastGear() : 0;
}

float Drivetrain::CalculateMaxSpeed() const {
    return maxPowerRPM * KmhPerRpmInLastGear();
}

} // namespace Kordyn
