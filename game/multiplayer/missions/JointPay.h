#pragma once

#include "engine/base/Handle.h"

namespace Lotmark {

class LotmarkMission;

// The pay of a joint mission grows with its winner's time, so that ending it early is no way to earn. It is
// whole after half a minute, or once somebody was hit. Who gives up himself gets nothing.
class JointPay {
public:
    JointPay();
    ~JointPay();

    static void Multiply(const LotmarkMission& mission, float factor); // all that it may pay

    void Weigh(const LotmarkMission& mission); // at its end, before it pays
    void Restore();                            // the whole amounts, for the next run

private:
    struct Reduced;
    std::vector<Reduced> reduced;
};

} // namespace Lotmark
