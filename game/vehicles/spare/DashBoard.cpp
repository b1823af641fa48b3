/*
 * Describes the dashboard component to the engine: first the values of its three enums, then the
 * fields of the component itself. There is no behaviour here, as the class holds nothing but
 * settings. Each entry repeats the identifier of a member, uneven spelling included, so a member
 * that is renamed in the header has to be renamed here too.
 */
#include "game/vehicles/spare/DashBoard.h"

namespace Kordyn {

DESCRIBE(DashBoard::Docking) {
    c.VALUE(Left).VALUE(Right);
}

DESCRIBE(DashBoard::Unit) {
    c.VALUE(Kmh).VALUE(Mph);
}

DESCRIBE(DashBoard::SpeedoMeterType) {
    c.VALUE(RigidBody).VALUE(Wheel);
}

DESCRIBE(DashBoard) {
    c.Base<engine::Component>().FIELD(depth).FIELD(tachoMeter).FIELD(tachoMeterDisabled);
    c.FIELD(tachoMeterPosition).FIELD(tachoMeterDocking).FIELD(tachoMeterDimension).FIELD(tachoMeterNeedle);
    c.FIELD(tachoMeterNeedleSize).FIELD(tachoMeterNeedleAngle).FIELD(actualtachoMeterNeedleAngle);
    c.FIELD(RPMFactor).FIELD(speedoMeter).FIELD(speedoMeterDisabled).FIELD(speedoMeterPosition);
    c.FIELD(speedoMeterDocking).FIELD(speedoMeterDimension).FIELD(speedoMeterNeedle);
    c.FIELD(speedoMeterNeedleSize).FIELD(speedoMeterNeedleAngle).FIELD(actualspeedoMeterNeedleAngle);
    c.FIELD(speedoMeterFactor).FIELD(speedoMeterType).FIELD(digitalSpeedoUnit);
    c.FIELD(digitalSpeedoPosition).FIELD(digitalSpeedoDocking);
    c.FIELD(gearMonitorPosition).FIELD(gearMonitorDocking).FIELD(clutchMonitor).FIELD(throttleMonitor);
    c.FIELD(brakeMonitor).FIELD(pedalsMonitorPosition).FIELD(ABS).FIELD(TCS).FIELD(ESP);
    c.FIELD(dashboardLightsPosition).FIELD(dashboardLightsDocking).FIELD(dashboardLightsDimension);
    c.FIELD(digitalSpeedoOnBoard).FIELD(digitalGearOnBoard).FIELD(tachoMeterNeedleOnBoard);
    c.FIELD(speedoMeterNeedleOnBoard);
}

} // namespace Kordyn
