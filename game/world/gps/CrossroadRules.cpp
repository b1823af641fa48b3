/*
 * Judges how a car took a crossroad from the arms by which it came and went. JudgeBlinkers first
 * corrects the exits by the angle turned, then has DoubleCheckBlinkers weigh the signal at exit
 * and, only if that is a fault, the one at entry.
 */
#include "game/world/gps/CrossroadRules.h"

#include <cmath>

namespace TrafficSystem::GPS::CrossroadRules {

namespace {

// Sines.
constexpr float leastTurn = 0.2f;
constexpr float leastDrivewayTurn = 0.1f;

bool IsFault(BlinkersStatus status) {
    return status == BlinkersStatus::Missing || status == BlinkersStatus::Wrong;
}

} // namespace

std::optional<bool> JudgeLight(const Passage& passage, bool enteredOnRed) {
    if (passage.exitSide == passage.enterSide) return std::nullopt;
    return !enteredOnRed || passage.exitSide == RightOf(passage.enterSide);
}

BlinkersStatus GetBlinkersStatus(CrossroadSide enterSide, CrossroadSide exitSide, Blinkers blinkers) {
    using enum BlinkersStatus;
    if (exitSide == Opposite(enterSide)) return blinkers.left || blinkers.right ? Wrong : NoVerdict;
    // Both blinkers on say nothing about a side, so they bring no verdict; both off are a missing
    // signal.
    if (blinkers.left == blinkers.right) return blinkers.left ? NoVerdict : Missing;
    // One blinker is on here, and an exit other than the right arm asks for the left one.
    return blinkers.right == (exitSide == RightOf(enterSide)) ? Right : Wrong;
}

BlinkersStatus DoubleCheckBlinkers(const Passage& passage, Blinkers blinkers) {
    BlinkersStatus status = GetBlinkersStatus(passage.enterSide, passage.exitSide, blinkers);
    return IsFault(status) ? GetBlinkersStatus(passage.enterSide, passage.exitSide2, blinkers) : status;
}

BlinkersVerdict JudgeBlinkers(Passage passage, float turnedRight, Blinkers atEntry, Blinkers atExit) {
    // A car that only cut a corner leaves by the side that it came from.
    const CrossroadSide from = passage.enterSide, turnedTo = turnedRight > 0 ? RightOf(from) : LeftOf(from);
    if (passage.exitSide == from && passage.exitSide2 == from && std::abs(turnedRight) > leastTurn)
        passage.exitSide = passage.exitSide2 = turnedTo;
    if (passage.exitSide == from) return {};

    // With a sine of 0.15 the second exit becomes the right arm: no signal passes as NoVerdict by
    // the first exit, and a right signal as Right by the second.
    if (passage.isDriveway && passage.exitSide == Opposite(from) && std::abs(turnedRight) > leastDrivewayTurn)
        passage.exitSide2 = turnedTo;

    // A signal that was given on entry and cancelled in the turn counts too.
    BlinkersStatus status = DoubleCheckBlinkers(passage, atExit);
    // He has already changed the signal himself, so the verdict must not cancel it.
    bool hasChanged = IsFault(status) && atExit != atEntry;
    if (IsFault(status)) status = DoubleCheckBlinkers(passage, atEntry);

    BlinkersVerdict verdict;
    if (status != BlinkersStatus::NoVerdict) verdict.isRight = status == BlinkersStatus::Right;
    verdict.cancels = !hasChanged && passage.exitSide != Opposite(from);
    return verdict;
}

} // namespace TrafficSystem::GPS::CrossroadRules
