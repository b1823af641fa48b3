#pragma once

#include "engine/scene/Component.h"

namespace Working {

// Counts the steps of a two-channel signal by the order of its phases, and logs whether a table agrees.
class LinearEncoder final : public engine::Component {
    DESCRIBED(LinearEncoder)

public:
    bool A = false;
    bool B = false;

    std::int64_t Counter() const { return counter; }
    void Calculate(bool a, bool b);
    void Step() { Calculate(A, B); }

private:
    std::int64_t counter = 0;
    int phaO = 0;       // the phase before, 1 to 4; 0 at first
    unsigned phase = 0; // four bits: A and B before, A and B now
};

} // namespace Working
