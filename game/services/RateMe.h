#pragma once

namespace Lotmark {

// Decides when a player who has won enough missions is asked to rate the game.
class RateMe {
public:
    inline static bool RateMeInProgress = false; // he is being asked

    static void TryDisplayRateMePopup();
    static void ResetRateMePoints(); // he has declined, and is asked again unless he has done so too often
    static void SetRateMeToMax();    // he is never asked again
};

} // namespace Lotmark
