/*
 * Chooses the data that a vehicle is set up with, then has it copied into the physics components.
 * LoadSetup finds those components, checks that the profile suits them, copies the profile's data
 * for the chosen difficulty, lets the installed parts replace blocks in that copy, and finally
 * loads the blocks one after another. The order matters: the check guards later accesses by index,
 * and the profile's own availability is noted before parts can overwrite it.
 */
#include "game/vehicles/setup/Setup.h"

#include "framework/core/logging/Log.h"
#include "game/vehicles/physics/Axles.h"
#include "game/vehicles/physics/extras/Wing.h"
#include "game/vehicles/setup/InstalledParts.h"
#include "game/vehicles/setup/PhysicsMaterialsDatas.h"
#include "game/vehicles/setup/VehiclePartsConfig.h"

namespace Kordyn {

using namespace engine;
using Nembrio::Log;

namespace {

// Puts the blocks of parts in the place of a profile's. It reads the catalogue only once a part is asked for.
class PartFitter {
public:
    // Where the next parts go, and what they are, for the log.
    std::string place;

    // Replaces the whole block, its available flag included, and tells whether it did. An empty id
    // is logged but leaves the block alone, and so does an unknown one, with a warning. The
    // catalogue is read at the first id that is not empty and kept for the later ones.
    template <class Part, class Block>
    bool Fit(std::string_view what, const std::string& id, std::vector<Ref<Part>> VehiclePartsConfig::*list,
             Block& block) {
        Log::InfoFormat("{0}installed{1}={2}", place, what, id);
        if (id.empty()) return false;
        if (!catalogue) catalogue = VehiclePartsConfig::Read();
        Ref<Part> part = Lotmark::FindByID(*catalogue.*list, id);
        if (part)
            block = part->partData;
        else
            Log::WarningFormat("Kordyn: there is no {0} \"{1}\"", ClassOf<Part>().Name(), id);
        return bool(part);
    }

    void FitAxle(std::string name, const AxelParts& parts, VehicleSettingsProfile::AxlesData& axle) {
        place = std::move(name);
        Fit("Suspension", parts.suspension, &VehiclePartsConfig::suspensions, axle.suspensionsData);
        Fit("WheelBrake", parts.wheelsBrake, &VehiclePartsConfig::wheelBrakes, axle.brakeData);
        // One wheel part serves both sides. Without one the profile's two wheels stay as they are,
        // and these may differ.
        if (Fit("Wheels", parts.wheels, &VehiclePartsConfig::wheels, axle.leftWheelData))
            axle.rightWheelData = axle.leftWheelData;
        Fit("Tires", parts.tires, &VehiclePartsConfig::tires, axle.tiresData);
    }

private:
    Ref<VehiclePartsConfig> catalogue;
};

} // namespace

DESCRIBE(Setup) {
    c.Base<Component>().FIELD(difficultyIndex);
}

// A fresh InstalledParts names no part, so the blocks of the profile are used unchanged.
void Setup::LoadSetup() {
    LoadSetup(*Make<InstalledParts>());
}

void Setup::LoadSetup(const InstalledParts& parts) {
    cardynamics = Get<CarDynamics>();
    axles = Get<Axles>();
    drivetrain = Get<Drivetrain>();
    // The components must be looked up before this, because the check counts the axles of the
    // vehicle.
    if (std::string message = Refusal(); !message.empty())
        return Log::ErrorFormat("Kordyn: error during setup loading {0}", message);

    data = settingsProfile->data.at(std::size_t(difficultyIndex));
    // A part need not say that it is available: the profile's own block decides.
    bool hasBody = data.bodyData.available, hasEngine = data.engineData.available && drivetrain;
    bool hasTransmission = data.transmissionData.available && drivetrain;
    Install(parts);
    if (hasBody) LoadBodyData();
    if (hasEngine) LoadEngineData();
    if (hasTransmission) LoadTransmissionData();
    LoadBlocks();
    Log::Info("Kordyn: setup loaded succesfully from config");
}

// The two extra axles are the front and the rear: a vehicle with one further axle needs three
// blocks, and a profile with two is refused. More blocks than axles are accepted. difficultyIndex
// has to be a valid position in the profile's data, as at() throws for any other.
std::string Setup::Refusal() const {
    if (!settingsProfile || settingsProfile->data.empty()) return "No settings profile or empty profile";
    if (settingsProfile->data.at(std::size_t(difficultyIndex)).axlesData.size() <
        2 + axles->otherAxles.size())
        return "settings profile have less axles then vehicle";
    return {};
}

void Setup::Install(const InstalledParts& parts) {
    PartFitter fitter;
    if (data.bodyData.available) fitter.Fit("Body", parts.body, &VehiclePartsConfig::bodies, data.bodyData);
    if (data.engineData.available)
        fitter.Fit("Engine", parts.engine, &VehiclePartsConfig::engines, data.engineData);
    if (data.transmissionData.available)
        fitter.Fit("Transmission", parts.transmission, &VehiclePartsConfig::transmissions,
                   data.transmissionData);
    fitter.Fit("Brakes", parts.brake, &VehiclePartsConfig::brakes, data.brakeData);

    fitter.FitAxle("Front Axel: ", parts.frontAxel, data.axlesData[0]);
    fitter.FitAxle("Rear Axel: ", parts.rearAxel, data.axlesData[1]);
    // Further axles begin at block 2. With four blocks and parts for one further axle only block 2
    // is fitted, and block 3 keeps the profile's values.
    for (std::size_t i = 2; i < std::min(data.axlesData.size(), 2 + parts.otherAxels.size()); ++i)
        fitter.FitAxle(std::to_string(i) + ". ", parts.otherAxels[i - 2], data.axlesData[i]);

    std::size_t wings = std::min(Object().GetAllBelow<Wing>().size(), data.wingsData.size());
    // Wings are paired by position, as far as both wings and blocks reach. One without an entry in
    // parts.wings gets an empty id and keeps the profile's block.
    for (std::size_t i = 0; i < wings; ++i) {
        fitter.place = std::to_string(i) + ". ";
        fitter.Fit("Wing", i < parts.wings.size() ? parts.wings[i] : "", &VehiclePartsConfig::wings,
                   data.wingsData[i]);
    }
}

void Setup::LoadBlocks() {
    LoadAxlesData();
    LoadWingsData();
    // The controller is chosen before LoadControllersData goes through the controllers on the
    // object, so the values go to those present after the choice.
    if (data.controllerTypeData.available) cardynamics->SetController(data.controllerTypeData.controller);
    LoadControllersData();
    cardynamics->physicMaterials = PhysicsMaterialsDatas::GetPhysicsMaterials();
    if (data.arcaderData.available) LoadArcaderData();
    LoadFuelTanksData();
    if (data.forceFeedbackDara.available) LoadForceFeedBackData();
    if (data.jointsData.available) LoadJointData();
    if (data.bikeData.available) LoadBikeData();
}

} // namespace Kordyn
