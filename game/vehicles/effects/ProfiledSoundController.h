#pragma once

#include "game/vehicles/effects/SoundController.h"

namespace Kordyn {

class VehicleAudioProfile;

// A sound controller that takes its keys and levels from an audio profile. Without one it keeps its own.
class ProfiledSoundController : public SoundController {
    DESCRIBED(ProfiledSoundController)

public:
    std::string VehicleAudioProfileKey;

    const engine::Ref<VehicleAudioProfile>& AudioProfile() const { return audioProfile; } // may be none
    void GetDataFromAudioProfile();

    void OnCreated() override { GetDataFromAudioProfile(); }

private:
    void SetSoundKeys(const VehicleAudioProfile& profile);
    void SetSoundProperties(const VehicleAudioProfile& profile);

    engine::Ref<VehicleAudioProfile> audioProfile;
};

} // namespace Kordyn
