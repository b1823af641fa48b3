/*
 * Gives the car and the rest of the game named access to the values they share. Each getter passes
 * a fixed key and a value type to one helper, which asks the data service anew at every call, so
 * nothing is stored here.
 */
#include "game/vehicles/physics/DrivingProperties.h"

#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"

namespace Kordyn {

using namespace engine;
using Nembrio::SmartProperty;

namespace {

template <class T>
Ref<SmartProperty<T>> SharedProperty(std::string_view key) {
    // A property made without the service is new at each call, so a caller has to keep the one it
    // got. It does not join the shared one when a service appears later.
    return Core::Data() ? Core::Data()->GetTemporaryProperty<T>(key) : Make<SmartProperty<T>>();
}

} // namespace

Ref<SmartProperty<bool>> DrivingProperties::CanDrive() {
    return SharedProperty<bool>("canDrive");
}

Ref<SmartProperty<bool>> DrivingProperties::Tempomat() {
    return SharedProperty<bool>("tempomat");
}

Ref<SmartProperty<float>> DrivingProperties::Tachometer() {
    return SharedProperty<float>("tachometer");
}

Ref<SmartProperty<bool>> DrivingProperties::Seatbelts() {
    return SharedProperty<bool>("seatbelts");
}

Ref<SmartProperty<bool>> DrivingProperties::LeftBlinkers() {
    return SharedProperty<bool>("leftBlinkers");
}

Ref<SmartProperty<bool>> DrivingProperties::RightBlinkers() {
    return SharedProperty<bool>("rightBlinkers");
}

Ref<SmartProperty<bool>> DrivingProperties::EmergencyLights() {
    return SharedProperty<bool>("emergencyLights");
}

Ref<SmartProperty<bool>> DrivingProperties::Wipers() {
    return SharedProperty<bool>("wipers");
}

Ref<SmartProperty<bool>> DrivingProperties::SportMode() {
    return SharedProperty<bool>("sportMode");
}

// A number rather than a switch, so the lights can have more states than on and off.
Ref<SmartProperty<int>> DrivingProperties::HeadLights() {
    return SharedProperty<int>("headLights");
}

} // namespace Kordyn
