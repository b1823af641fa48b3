/*
 * Keeps, as plain public fields, what is needed to lay out a dashboard: a rev counter and a
 * speedometer with their needles, a digital speed and gear readout, pictures for the pedals and
 * for three lights, and handles to objects in the cabin. The two dials have matching sets of
 * fields, apart from the speedometer's extra speedoMeterType. Nothing here checks the values, so
 * the code that reads them has to cope with empty pictures and handles.
 */
#pragma once

#include "engine/render/Texture.h"
#include "engine/scene/Component.h"
#include "engine/ui/GuiStyle.h"

namespace Kordyn {

// The settings of a dashboard that lies over the picture. It draws nothing itself. Positions are pixels from
// the side at which a part is docked, angles degrees.
class DashBoard final : public engine::Component {
    DESCRIBED(DashBoard)

public:
    // The numbers are written out in this enum and the next two, so reordering the names does not
    // change their values.
    enum class Docking : std::int32_t { Left = 0, Right = 1 };
    enum class Unit : std::int32_t { Kmh = 0, Mph = 1 };
    enum class SpeedoMeterType : std::int32_t { RigidBody = 0, Wheel = 1 }; // what it measures

    using Picture = engine::Ref<engine::Texture>;

    int depth = 2;

    Picture tachoMeter;
    bool tachoMeterDisabled = false;
    engine::Vector2 tachoMeterPosition;
    Docking tachoMeterDocking = Docking::Left;
    float tachoMeterDimension = 1;
    Picture tachoMeterNeedle;
    engine::Vector2 tachoMeterNeedleSize;
    float tachoMeterNeedleAngle = 0;
    float actualtachoMeterNeedleAngle = 0;
    float RPMFactor = 3.5714f;

    Picture speedoMeter;
    bool speedoMeterDisabled = false;
    engine::Vector2 speedoMeterPosition;
    // By default the two dials sit at opposite sides, the rev counter on the left.
    Docking speedoMeterDocking = Docking::Right;
    float speedoMeterDimension = 1;
    Picture speedoMeterNeedle;
    engine::Vector2 speedoMeterNeedleSize;
    float speedoMeterNeedleAngle = 0;
    float actualspeedoMeterNeedleAngle = 0;
    float speedoMeterFactor = 0;
    SpeedoMeterType speedoMeterType = SpeedoMeterType::RigidBody;

    Unit digitalSpeedoUnit = Unit::Kmh;
    engine::GuiStyle digitalSpeedoStyle;
    engine::Vector2 digitalSpeedoPosition;
    Docking digitalSpeedoDocking = Docking::Left;
    engine::GuiStyle gearMonitorStyle;
    engine::Vector2 gearMonitorPosition;
    Docking gearMonitorDocking = Docking::Left;

    Picture clutchMonitor;
    Picture throttleMonitor;
    Picture brakeMonitor;
    engine::Vector2 pedalsMonitorPosition;

    Picture ABS;
    Picture TCS;
    Picture ESP;
    engine::Vector2 dashboardLightsPosition;
    Docking dashboardLightsDocking = Docking::Left;
    float dashboardLightsDimension = 1;

    // In the cabin.
    engine::Handle<engine::SceneObject> digitalSpeedoOnBoard;
    engine::Handle<engine::SceneObject> digitalGearOnBoard;
    engine::Handle<engine::SceneObject> tachoMeterNeedleOnBoard;
    engine::Handle<engine::SceneObject> speedoMeterNeedleOnBoard;
};

} // namespace Kordyn
