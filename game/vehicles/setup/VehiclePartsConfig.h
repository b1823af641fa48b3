#pragma once

#include "framework/core/config/ConfigNode.h"
#include "game/vehicles/setup/VehicleParts.h"

namespace Kordyn {

// The catalogue of the parts that change how a vehicle drives.
class VehiclePartsConfig : public Nembrio::Config::ConfigNode {
    DESCRIBED(VehiclePartsConfig)

public:
    static constexpr std::string_view configKey = "VehiclePartsConfig";
    std::string Key() const override { return std::string(configKey); }
    static engine::Ref<VehiclePartsConfig> Read(); // an empty one when none is configured

    std::vector<engine::Ref<Settings::Parts::Body>> bodies;
    std::vector<engine::Ref<Settings::Parts::Engine>> engines;
    std::vector<engine::Ref<Settings::Parts::Transmission>> transmissions;
    std::vector<engine::Ref<Settings::Parts::Brake>> brakes;
    std::vector<engine::Ref<Settings::Parts::Suspension>> suspensions;
    std::vector<engine::Ref<Settings::Parts::WheelBrake>> wheelBrakes;
    std::vector<engine::Ref<Settings::Parts::Wheel>> wheels;
    std::vector<engine::Ref<Settings::Parts::Tires>> tires;
    std::vector<engine::Ref<Settings::Parts::Wing>> wings;

    // The first with this id, or none.
    auto GetBody(std::string_view id) const { return Lotmark::FindByID(bodies, id); }
    auto GetEngine(std::string_view id) const { return Lotmark::FindByID(engines, id); }
    auto GetTransmission(std::string_view id) const { return Lotmark::FindByID(transmissions, id); }
    auto GetBrake(std::string_view id) const { return Lotmark::FindByID(brakes, id); }
    auto GetSuspension(std::string_view id) const { return Lotmark::FindByID(suspensions, id); }
    auto GetWheelBrake(std::string_view id) const { return Lotmark::FindByID(wheelBrakes, id); }
    auto GetWheel(std::string_view id) const { return Lotmark::FindByID(wheels, id); }
    auto GetTire(std::string_view id) const { return Lotmark::FindByID(tires, id); }
    auto GetWing(std::string_view id) const { return Lotmark::FindByID(wings, id); }

    std::string GetBodyTypeId(std::string_view id) const; // throws for an unknown body
    // Those of a kind that fit there. The kind is the whole name of its class; an unknown one throws.
    std::vector<engine::Ref<VehicleItem>> GetParts(VehicleItem::Axel placement,
                                                   std::string_view partType) const;
};

} // namespace Kordyn
