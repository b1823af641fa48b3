/*
 * Counts steps by comparing the places of two levels in a ring of four phases, then looks the same
 * change up in a table and logs whether both agree.
 */
#include "tools/debug/spare/LinearEncoder.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"

#include <array>

namespace Working {

using namespace engine;

DESCRIBE(LinearEncoder) {
    c.Base<Component>().FIELD(A).FIELD(B).METHOD(Step);
}

void LinearEncoder::Calculate(bool a, bool b) {
    constexpr std::array phaseOfLevels = {1, 2, 4, 3};
    constexpr std::array phaseLookup = {0, -1, 1, -1, 1, 0, -1, -1, -1, 1, 0, 1, 1, 1, -1, 0};
    A = a;
    B = b;
    unsigned levels = (a ? 2u : 0u) + (b ? 1u : 0u);
    int now = phaseOfLevels[levels], last = std::exchange(phaO, now);
    // A rising phase counts down. Phases 4 and 1 are neighbours in the ring, so from 4 to 1 the
    // change of 1 is turned into -1.
    int change = (now < last) - (now > last);
    bool wraps = std::min(now, last) == 1 && std::max(now, last) == 4;
    std::int64_t before = std::exchange(counter, counter + (wraps ? -change : change));
    // The old low bits move up: levels 1, then 3, give 1 * 4 + 3 = 7.
    phase = phase % 4 * 4 + levels;
    LogInfo(Format("A:{0} B:{1} before: {2}, change: {3}, result: {4} {5}", a, b, before, phaseLookup[phase],
                   counter, before + phaseLookup[phase] == counter));
}

} // namespace Working
