#pragma once

#include "engine/base/Described.h"

#include <string>

namespace engine {

// Where the time of the main thread goes: to which hook of which class, and to which room. It costs next to
// nothing until it is asked to measure.
class Times {
public:
    static void Measure();       // from now on
    static std::string Report(); // milliseconds per frame, the dearest first

    // While it lives, the time goes to a hook or to the work of a source file, less what others claim
    // meanwhile.
    class Stretch {
    public:
        Stretch(const Described& object, const char* hook) : isTimed(isMeasuring) {
            if (isTimed) Begin(&object.GetClass(), hook);
        }
        explicit Stretch(const char* file) : isTimed(isMeasuring) {
            if (isTimed) Begin(nullptr, file);
        }
        Stretch(const Stretch&) = delete;
        ~Stretch() {
            if (isTimed) End();
        }

    private:
        bool isTimed;
    };

private:
    static void Begin(const Class* type, const char* name);
    static void End();

    static inline bool isMeasuring = false;
};

} // namespace engine
