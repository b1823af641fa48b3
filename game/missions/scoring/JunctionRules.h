#pragma once

#include "game/missions/scoring/ComfortRules.h"

// The rules that score what the signs and the GPS have judged at a junction.

namespace Lotmark {

// Standing still before a stop sign, or rolling past it.
class SignStopPoints final : public ComfortRule<SignStopPoints> {
    DESCRIBED(SignStopPoints)

private:
    void OnEnabled() override;
};

// Driving past a no-entry sign.
class SignNoEntryPoints final : public ComfortRule<SignNoEntryPoints> {
    DESCRIBED(SignNoEntryPoints)

private:
    void OnEnabled() override;
};

// Turning with the right blinker on, or without.
class BlinkerPoints final : public ComfortRule<BlinkerPoints> {
    DESCRIBED(BlinkerPoints)

private:
    void OnEnabled() override;
};

// Crossing at green, or at red, when one may only turn right.
class CrossingPoints final : public ComfortRule<CrossingPoints> {
    DESCRIBED(CrossingPoints)

private:
    void OnEnabled() override;
    std::string PraiseTextKey() const override;

    bool wasRed = false;
};

} // namespace Lotmark
