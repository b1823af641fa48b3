#pragma once

namespace Lotmark {

// The loading window, as those see it who load levels.
struct LoadingCover {
    static bool IsUp();
    static bool IsGone(); // it has faded out too
    static void Raise();  // at once, so that nothing is seen to go
    static void Lift();
};

} // namespace Lotmark
