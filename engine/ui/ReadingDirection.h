#pragma once

namespace engine {

// Whether windows are read from the right, as in Arabic and Hebrew. Layouts then place their children, and
// texts align, as in a mirror; a layout that "keepsOrder" does not.
class ReadingDirection {
public:
    static bool IsFromRight();
    static void Set(bool fromRight);
};

} // namespace engine
