#pragma once

#include "engine/base/Handle.h"
#include "engine/reflect/Describe.h"

namespace Lotmark {

// The rule by which crashes cost comfort points.
class CrashPoints : public engine::Described {
    DESCRIBED(CrashPoints)

public:
    inline static engine::Handle<CrashPoints> Instance; // may be none

    bool enabled = true;
};

} // namespace Lotmark
