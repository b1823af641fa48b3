#pragma once

#include "framework/core/properties/SmartProperty.h"

namespace Kordyn {

// The temporary properties through which the player's car and the rest of the game share values. Without a
// data service each caller has one to itself.
struct DrivingProperties {
    static engine::Ref<Nembrio::SmartProperty<bool>> CanDrive();
    static engine::Ref<Nembrio::SmartProperty<bool>> Tempomat();    // the car holds its speed
    static engine::Ref<Nembrio::SmartProperty<float>> Tachometer(); // share of the engine's highest speed

    static engine::Ref<Nembrio::SmartProperty<bool>> Seatbelts();
    static engine::Ref<Nembrio::SmartProperty<bool>> LeftBlinkers();
    static engine::Ref<Nembrio::SmartProperty<bool>> RightBlinkers();
    static engine::Ref<Nembrio::SmartProperty<bool>> EmergencyLights();
    static engine::Ref<Nembrio::SmartProperty<bool>> Wipers();
    static engine::Ref<Nembrio::SmartProperty<bool>> SportMode();
    static engine::Ref<Nembrio::SmartProperty<int>> HeadLights(); // 0 is off
};

} // namespace Kordyn
