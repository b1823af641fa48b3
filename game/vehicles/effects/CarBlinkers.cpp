/*
 * Runs one blink cycle for both sides and turns its brightness into lamp colours and flares in
 * each frame. With a Car on its object, the switches are read as a cycle ends, so that a blink
 * under way can finish; Switch sets them at once instead. The flares use the level that ShowLamps
 * last noted, so the lamps come first in a frame. The front lights follow their switch smoothly,
 * apart from the cycle.
 */
#include "game/vehicles/effects/CarBlinkers.h"

#include "engine/render/CommonProperties.h"
#include "engine/render/LensFlare.h"
#include "engine/render/Renderer.h"
#include "framework/core/Core.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/CameraBehaviour.h"
#include "game/vehicles/cameras/LotmarkCamera.h"
#include "game/vehicles/effects/LampProperties.h"
#include "game/vehicles/entities/Car.h"
#include "game/vehicles/physics/controllers/ISteeringSettings.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(CarBlinkers) {
    c.Base<Component>().FIELD(leftLamps).FIELD(rightLamps);
    c.FIELD(leftFlares).FIELD(rightFlares).FIELD(frontFlares);
}

namespace {

// Seconds. A cycle rests dark, brightens, rests bright and darkens.
constexpr float blinkRest = 0.1f;
constexpr float blinkRamp = 0.5f;
constexpr float blinkCycle = 2 * (blinkRest + blinkRamp);
constexpr float headLightSmoothing = 0.1f;

constexpr Color litIndicator = {1, 235 / 255.0f, 4 / 255.0f, 1};

float FirstBrightness(const CarBlinkers::Flares& flares) {
    return flares.empty() || !flares.front() ? 0 : flares.front()->brightness;
}

void SetBrightness(const CarBlinkers::Flares& flares, float brightness) {
    for (const Handle<LensFlare>& flare : flares) {
        if (flare) flare->brightness = brightness;
    }
}

// Flares fade as the camera draws back from 5 to 60 metres.
float CameraNearness() {
    if (!Lotmark::PlayersCar::Camera()) return 1;
    Handle<OrbitingFollowCamera::CameraBehaviour> rig = Lotmark::PlayersCar::Camera()->CameraBehaviour();
    return rig ? 1 - InverseLerp(5, 60, rig->Distance()) : 1;
}

} // namespace

void CarBlinkers::OnCreated() {
    car = Get<Lotmark::Car>();
    cycleTime = blinkRest;
    // The full brightness must be read before the flares are set to 0 below, or there would be
    // nothing left to scale.
    left.fullFlare = FirstBrightness(leftFlares);
    right.fullFlare = FirstBrightness(rightFlares);
    fullFrontFlare = FirstBrightness(frontFlares);
    for (const Flares* flares : {&leftFlares, &rightFlares, &frontFlares}) SetBrightness(*flares, 0);
    // A side starts with -1 as its shown level, so this 0 counts as a change and reaches the
    // lamps.
    ShowLamps(left, leftLamps, 0);
    ShowLamps(right, rightLamps, 0);
}

void CarBlinkers::OnStarted() {
    Ref<ISteeringSettings> settings =
        car && car->IsPlayers() ? Core::GetService<ISteeringSettings>() : nullptr;
    if (!settings) return;
    settings->ReverseSteering()->ValueChanged.Add(this, &CarBlinkers::HandleSteeringChange);
    reverseSteering = settings->ReverseSteering()->Value();
}

void CarBlinkers::OnFrame() {
    float level = AdvanceCycle();
    ShowLamps(left, leftLamps, left.isOn ? level : 0);
    ShowLamps(right, rightLamps, right.isOn ? level : 0);
    if (car) frontLevel = car->FrontLights->Value();
    frontStrength =
        SmoothDamp(frontStrength, 0.5f * float(frontLevel), frontVelo, headLightSmoothing, FrameTime());

    float nearness = CameraNearness();
    SetBrightness(leftFlares, left.fullFlare * left.shown * nearness);
    SetBrightness(rightFlares, right.fullFlare * right.shown * nearness);
    SetBrightness(frontFlares, fullFrontFlare * frontStrength * nearness);
}

// Answers how bright a blinking lamp is now, 0 to 1.
float CarBlinkers::AdvanceCycle() {
    cycleTime += FrameTime();
    if (cycleTime >= blinkCycle) {
        // The surplus carries over, 1.23 s becoming 0.03 s, so the rhythm doesn't drift with the
        // frame rate.
        cycleTime = std::fmod(cycleTime, blinkCycle);
        if (car) ReadSwitches();
    }
    // The lesser of rise and fall counts: at 0.35 s it is 0.25 / 0.5 = 0.5, from 0.6 to 0.7 s it
    // reaches 1 or more and is clamped, and at 0.95 s it is 0.5 again.
    return Clamp01(std::min(cycleTime - blinkRest, blinkCycle - cycleTime) / blinkRamp);
}

void CarBlinkers::Switch(bool blinksLeft, bool blinksRight, int frontLights) {
    // Starting after the dark rest lets the lamps brighten from the next frame on. A call that
    // changes neither side leaves the rhythm alone.
    if (blinksLeft != left.isOn || blinksRight != right.isOn) cycleTime = blinkRest;
    left.isOn = blinksLeft;
    right.isOn = blinksRight;
    frontLevel = frontLights;
}

void CarBlinkers::ReadSwitches() {
    left.isOn = car->LeftBlinkers->Value() || car->EmergencyLights->Value();
    right.isOn = car->RightBlinkers->Value() || car->EmergencyLights->Value();
    if (reverseSteering) std::swap(left.isOn, right.isOn);
}

// On the renderer, because all cars of a model share their materials.
void CarBlinkers::ShowLamps(Side& side, const Lamps& lamps, float level) {
    // During the rests the level stays the same, and the renderers are not written to.
    if (std::exchange(side.shown, level) == level) return;
    for (const Handle<Renderer>& lamp : lamps) {
        if (!lamp) continue;
        // Starts from the overrides that the lamp already has, so that other values set on it are
        // kept.
        side.values = lamp->Overrides();
        side.values.Set(colorId, Lerp(Color::White(), litIndicator, level));
        side.values.Set(Lotmark::lampIntensityId, level);
        lamp->SetOverrides(side.values);
    }
}

} // namespace Kordyn
