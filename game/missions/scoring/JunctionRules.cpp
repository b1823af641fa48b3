/*
 * Scores verdicts that were reached elsewhere: signs report obedience and violation, the player's
 * GPS car reports blinkers and crossings. Each rule subscribes when it is enabled. Most verdicts
 * go to Judge, which is told of good and bad conduct alike; a no-entry sign knows only the
 * violation and leads straight to DecreasePoints.
 */
#include "game/missions/scoring/JunctionRules.h"

#include "game/common/properties/SharedProperties.h"
#include "game/world/gps/GPSPlayerCar.h"
#include "game/world/roads/Sign.h"

namespace Lotmark {

using namespace engine;

using TrafficSystem::Sign;
using TrafficSystem::GPS::GPSPlayerCar;

DESCRIBE(SignStopPoints) {
    c.Name("ComfortPoints.SignStopPoints").Base<BasePoints>();
}
DESCRIBE(SignNoEntryPoints) {
    c.Name("ComfortPoints.SignNoEntryPoints").Base<BasePoints>();
}
DESCRIBE(BlinkerPoints) {
    c.Name("ComfortPoints.BlinkerPoints").Base<BasePoints>();
}
DESCRIBE(CrossingPoints) {
    c.Name("ComfortPoints.CrossingPoints").Base<BasePoints>();
}

void SignStopPoints::OnEnabled() {
    for (bool isObeyed : {true, false}) {
        // Captures isObeyed by value, as the loop variable is gone by the time an event comes.
        auto judge = [this, isObeyed](const Class& sign) {
            // The events carry the class of the sign, and only this exact class is let through.
            if (&sign == &ClassOf<TrafficSystem::SignStop>()) Judge(isObeyed);
        };
        listening.push_back((isObeyed ? Sign::SignObedience : Sign::SignViolation).Add({this, judge}));
    }
}

void SignNoEntryPoints::OnEnabled() {
    auto judge = [this](const Class& sign) {
        if (&sign == &ClassOf<TrafficSystem::SignNoEntry>()) DecreasePoints();
    };
    listening.push_back(Sign::SignViolation.Add({this, judge}));
}

void BlinkerPoints::OnEnabled() {
    listening.push_back(GPSPlayerCar::BlinkersJudged.Add({this, [this](bool isRight) { Judge(isRight); }}));
}

void CrossingPoints::OnEnabled() {
    auto judge = [this](bool isRight, bool atRed) {
        // Stored before Judge, so that a praise text asked for during that call already speaks of
        // this crossing.
        wasRed = atRed;
        Judge(isRight);
    };
    listening.push_back(GPSPlayerCar::CrossingJudged.Add({this, judge}));
}

std::string CrossingPoints::PraiseTextKey() const {
    if (!wasRed) return BasePoints::PraiseTextKey();
    return SharedProperties::InvertCamera()->Value() ? "comfort.light.turnLeft" : "comfort.light.turn";
}

} // namespace Lotmark
