#pragma once

namespace Lotmark {

// The loading window, as those see it who load levels.
struct LoadingCover {
    static bool IsUp();
    static void Raise(); // at once, so that nothing is seen to go
    static void Lift();
};

} // namespace Lotmark
