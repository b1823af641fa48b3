#pragma once

#include "game/vehicles/physics/extras/Modifier.h"

namespace Kordyn {

// Makes a sliding car easy to catch: it lies lower, turns itself straight and gains grip.
class Arcader : public Modifier {
    DESCRIBED(Arcader)

protected:
    void COGHelper(float absLateralSlip, float strength) override;
    void TorqueHelper(float signedLateralSlip, float strength) override;
    void GripHelper(float absLateralSlip, float strength) override;
    void ResetParameters() override;
};

} // namespace Kordyn
