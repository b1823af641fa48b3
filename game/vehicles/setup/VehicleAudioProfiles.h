/*
 * Declares the node that holds the configured audio profiles and the service that keeps this node
 * and searches it on behalf of static callers.
 */
#pragma once

#include "framework/core/config/ConfigNode.h"
#include "framework/core/services/RunningService.h"

namespace Kordyn {

// Enough for the Refs below. Code that reads a profile's members must include
// VehicleAudioProfile.h too.
class VehicleAudioProfile;

// The audio profiles as they are configured.
class VehicleAudioProfilesConfigNode : public Nembrio::Config::ConfigNode {
    DESCRIBED(VehicleAudioProfilesConfigNode)

public:
    static constexpr std::string_view configKey = "lotmark_vehiclesAudioProfile";
    std::string Key() const override { return std::string(configKey); }

    std::vector<engine::Ref<VehicleAudioProfile>> audioProfiles;

    std::vector<std::string> GetAudioProfileKeys() const;
};

// Hands out the audio profiles.
class VehicleAudioProfiles : public Nembrio::RunningService<VehicleAudioProfiles> {
    DESCRIBED(VehicleAudioProfiles)

public:
    static engine::Ref<VehicleAudioProfile> GetAudioProfile(std::string_view audioProfileKey); // or none

protected:
    void Initialize() override;
    // Leaves config in place, so the service still holds its node afterwards.
    void Deinitialize() override {}

private:
    // Stays null if Initialize finds no node; GetAudioProfile tests for that.
    engine::Ref<VehicleAudioProfilesConfigNode> config;
};

} // namespace Kordyn
