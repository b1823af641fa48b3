/*
 * Listens for objects created over the network and, when one is the player's own car, publishes
 * its saved look as a player property. Initialize and Deinitialize add and remove the same
 * handler. CarCustomizer reads the property under the same key to dress the cars of other players.
 */
#include "game/garage/customizing/CarCustomizationModule.h"

#include "engine/scene/SceneObject.h"
#include "framework/core/logging/Log.h"
#include "framework/networking/Networking.h"
#include "framework/networking/NetworkingView.h"
#include "game/garage/customizing/CarCustomizer.h"

namespace Lotmark::Customization {

using namespace engine;

DESCRIBE(CarCustomizationModule) {
    c.Base<Nembrio::CoreService>();
}

namespace {

void LogOfModule(const std::string& message) {
    Nembrio::Log::InfoFormat("<color=#10ff10>[CarCustomizationModule] {0} </color>", message);
}

} // namespace

void CarCustomizationModule::Initialize() {
    Nembrio::Networking::ObjectInstantiatedEvent.Add(this, &CarCustomizationModule::PublishIfOwnCar);
}

void CarCustomizationModule::Deinitialize() {
    Nembrio::Networking::ObjectInstantiatedEvent.Remove(this, &CarCustomizationModule::PublishIfOwnCar);
}

void CarCustomizationModule::UpdateCustomizationString(const std::string& text) {
    auto me = Nembrio::Networking::myPlayer();
    // Without a player, or with an empty text, the property keeps its earlier value.
    if (me && !text.empty()) me->SetPlayerProperty(propertyKey, text);
}

void CarCustomizationModule::PublishIfOwnCar(Handle<Nembrio::Networking::INetworkingView> created) {
    LogOfModule("Networking_ObjectInstantiatedEvent " + std::to_string(created->ownerID()));
    auto* view = dynamic_cast<Nembrio::Networking::NetworkingView*>(created.Get());
    Handle<CarCustomizer> customizer = view ? view->GetBelow<CarCustomizer>() : nullptr;
    // Objects without a car, and cars without settings, drop out here before anything is read from
    // them.
    if (!customizer || !customizer->customCarSettings) return;
    LogOfModule(" has CarCustomizer");
    if (!view->isMine()) return;

    // The saved look is loaded into a copy, so that publishing does not change the settings the
    // car is wearing.
    Ref<CarSettings> saved = customizer->customCarSettings->Copy();
    saved->Load();
    UpdateCustomizationString(saved->ToString());
    LogOfModule("send customization\n" + saved->ToString());
}

} // namespace Lotmark::Customization
