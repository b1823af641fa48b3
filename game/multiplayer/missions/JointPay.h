#pragma once

#include "engine/base/Handle.h"

namespace Lotmark {

class LotmarkMission;

// The pay of a joint mission grows with its winner's time, so that giving up is no way to earn. It is whole
// after half a minute, or once somebody was hit.
class JointPay {
public:
    JointPay();
    ~JointPay();

    void Weigh(const LotmarkMission& mission); // at its end, before it pays
    void Restore();                            // the whole amounts, for the next run

private:
    struct Reduced;
    std::vector<Reduced> reduced;
};

} // namespace Lotmark
