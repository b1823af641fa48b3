#pragma once

#include "game/vehicles/setup/VehicleSettingsProfile.h"

namespace Kordyn {

class InstalledParts;

// Fills the physics of the vehicle on its object from a profile, between their creation and their start.
// Setup.cpp chooses the blocks, SetupBlocks.cpp copies them.
class Setup : public engine::Component {
    DESCRIBED(Setup)

public:
    engine::Ref<VehicleSettingsProfile> settingsProfile;
    int difficultyIndex = 0;

    // Parts replace blocks in a copy of the profile. One that does not suit the vehicle is an error in the
    // log, and changes nothing.
    void LoadSetup(const InstalledParts& parts);
    void LoadSetup();

private:
    std::string Refusal() const; // empty when the profile suits
    void Install(const InstalledParts& parts);
    void LoadBlocks();

    void LoadBodyData();
    void LoadEngineData();
    void LoadTransmissionData();
    void LoadAxlesData();
    void LoadWingsData();
    void LoadControllersData();
    void LoadArcaderData();
    void LoadFuelTanksData();
    void LoadForceFeedBackData();
    void LoadJointData();
    void LoadBikeData();

    VehicleSettingsProfile::Data data;
    engine::Handle<CarDynamics> cardynamics;
    engine::Handle<Axles> axles;
    engine::Handle<Drivetrain> drivetrain; // a trailer has none
};

} // namespace Kordyn
