#pragma once

#include "engine/base/Answer.h"

#include <string>

namespace PM {

// The ids by which partners may know the player and his machine. Both are empty when he has not agreed to
// that, or when the system doesn't tell them.
struct KnownIds {
    std::string advertising;
    std::string device;

    static engine::Answer<KnownIds> Ask(); // never fails
    static std::string OfAttribution();    // empty unless he has agreed to statistics
};

} // namespace PM
