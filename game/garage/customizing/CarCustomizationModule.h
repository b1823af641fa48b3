#pragma once

#include "framework/core/services/CoreService.h"

namespace Nembrio::Networking {
class INetworkingView;
}

namespace Lotmark::Customization {

// Tells the room how the player's car looks, whenever he gets one.
class CarCustomizationModule final : public Nembrio::CoreService {
    DESCRIBED(CarCustomizationModule)

public:
    static constexpr std::string_view propertyKey = "Customization"; // of a player; see CarLook

    static void UpdateCustomizationString(const std::string& text); // nothing outside a room

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    void PublishIfOwnCar(engine::Handle<Nembrio::Networking::INetworkingView> created);
};

} // namespace Lotmark::Customization
