/*
 * Checks how settings profiles and installed parts turn a built vehicle into the one that is
 * driven. Most tests change the shared profile data or make a set of parts first, then take the
 * vehicle, which loads them, and read the result from its components or its driving. The order
 * matters: a profile edited after Take has no effect on the car already there until a profile is
 * loaded again. Other tests spawn a vehicle without Give, to see what the profile does when it
 * does not suit or when no gameplay state is running.
 */
#include "game/vehicles/setup/Setup.h"
#include "engine/physics/CharacterJoint.h"
#include "game/common/GameplayEvents.h"
#include "game/flow/states/GameplayState.h"
#include "game/vehicles/physics/Axles.h"
#include "game/vehicles/physics/drivetrain/FuelTank.h"
#include "game/vehicles/physics/extras/Arcader.h"
#include "game/vehicles/physics/extras/ForceFeedback.h"
#include "game/vehicles/physics/extras/Wing.h"
#include "game/vehicles/physics/wheels/Wheel.h"
#include "game/vehicles/setup/InstalledParts.h"
#include "game/vehicles/setup/KordynToLotmark.h"
#include "game/vehicles/setup/PhysicsMaterialsDatas.h"
#include "game/vehicles/setup/VehiclePartsConfig.h"
#include "game/vehicles/setup/VehicleSettingsProfiles.h"
#include "tests/game/fleet/FleetTest.h"

namespace Lotmark {

namespace {

using Kordyn::InstalledParts;
using Kordyn::VehicleSettingsProfile;

class SetupTest : public FleetTest {
protected:
    // Gives a reference into the catalogue's own data, so a change made through it reaches the
    // vehicles that load this profile afterwards. The id must exist and have at least one record.
    static VehicleSettingsProfile::Data& Profile(std::string_view id) {
        return Kordyn::VehicleSettingsProfiles::GetSettingsProfile(id)->data.front();
    }
    void TakeWith(const std::string& id, const Ref<InstalledParts>& parts) {
        Give(id);
        // Give has already loaded the profile without parts, so this second load is the one that
        // puts them on. It comes before GameStarted, as the parts must be in place when the car
        // begins to run.
        vehicle->Get<Kordyn::KordynToLotmark>()->LoadVehicleSettingsProfile(parts);
        GameplayEvents::GameStarted.Raise();
        RunSeconds(2);
    }
};

TEST_F(SetupTest, APartChangesOnlyTheCarThatHasIt) {
    Enter();
    auto strong = Make<Kordyn::Settings::Parts::Engine>();
    strong->id = "strong";
    strong->partData = Profile("saloon").engineData;
    // The f matters: 4 / 3 in integers would be 1 and leave the engine as it was.
    strong->partData.maxPower *= 4 / 3.f;
    strong->partData.maxTorque *= 4 / 3.f;
    Ref<Kordyn::VehiclePartsConfig> catalogue = Kordyn::VehiclePartsConfig::Read();
    catalogue->engines.push_back(strong);

    auto parts = Make<InstalledParts>();
    parts->engine = "strong";
    parts->rearAxel.tires = "square";
    // An unknown part is reported and passed over. The engine from the same set must still be
    // fitted, which the quicker run below shows.
    Expect("there is no Kordyn.Settings.Parts.Tires \"square\"");
    TakeWith("saloon", parts);
    EXPECT_LT(SpeedUpTo(50), 3.3);

    // The same model without parts needs 3.6 to 4.0 s again, so the stronger engine did not leak
    // into the shared profile.
    Take("saloon");
    EXPECT_NEAR(SpeedUpTo(50), 3.8, 0.2);
}

TEST_F(SetupTest, AProfileThatDoesNotSuitLeavesTheCarAsItWasBuilt) {
    Enter();
    // One set of axle data is too few for the van, so the profile has to be turned down as a whole
    // and not applied in part.
    Profile("van").axlesData.resize(1);
    Expect("settings profile have less axles then vehicle");
    Handle<CompoundVehicle> van = Spawn("van");
    GameplayState::Instance()->OnVehicleLoaded(van);
    Expect("vehicle doesn't have camera profile");
    RunSeconds(1);
    // 1000 is the mass before a profile is applied, as with the bus in the next test. The Setup
    // component is gone, so nothing is left waiting to be tried again.
    EXPECT_EQ(van->Body()->Mass(), 1000);
    EXPECT_FALSE(van->Get<Kordyn::Setup>());
}

TEST_F(SetupTest, OutsideOfGameplayTheProfileWaits) {
    // StartCore without Enter brings up no gameplay state. The Setup component stays on the bus,
    // and the mass is still the built one.
    StartCore();
    Handle<CompoundVehicle> bus = Spawn("bus");
    EXPECT_EQ(bus->Body()->Mass(), 1000);
    EXPECT_TRUE(bus->Get<Kordyn::Setup>());
}

TEST_F(SetupTest, TheInertiaFactorCountsOnce) {
    Enter();
    Take("hatch");
    // The number is copied now, because the next Take replaces body.
    float plain = body->InertiaTensor().y;
    Profile("hatch").bodyData.inertiaFactor = 2;
    Take("hatch");
    // Applied twice, the factor would make this 4.
    EXPECT_NEAR(body->InertiaTensor().y / plain, 2, 0.01);
}

TEST_F(SetupTest, WingsTanksAFurtherAxleAndTheOtherRareBlocksAreLoadedAndRun) {
    Enter(R"("VehiclePartsConfig": {
        "wings": [{"id": "tall", "partData": {"dragCoefficient": 0.2, "angleOfAttack": 3, "area": 1}}],
        "wheels": [{"id": "wide", "partData": {"mass": 70, "width": 0.4}}]},)");
    // This stands in for the coupe's template but is built on the saloon's, which is why the
    // saloon's profile is edited below. It adds a third axle, two wings, a tank and two more
    // components for the profile's blocks to fill.
    AddContent("Cars/Templates/coupe/Normal/Car.template.xml", R"(<template>
      <use template="Cars/Templates/saloon/Normal/Car">
        <at path="Vehicle">
          <Axles><otherAxles><item leftWheel="ML" rightWheel="MR"/></otherAxles></Axles>
          <ForceFeedback/><Arcader/>
        </at>
        <use template="Cars/Templates/Wheel" name="ML" position="-0.75 0.32 0"/>
        <use template="Cars/Templates/Wheel" name="MR" position="0.75 0.32 0"/>
        <object name="FrontWing"><Kordyn.Wing/></object>
        <object name="RearWing"><Kordyn.Wing/></object>
        <object name="Tank" position="0 0.6 -1"><FuelTank/></object>
      </use></template>)");
    VehicleSettingsProfile::Data& data = Profile("saloon");
    // The further axle needs its own data in the profile; a copy of the last one will do.
    data.axlesData.push_back(data.axlesData.back());
    data.wingsData = {{{}, 0.1f, 1, 0.5f}, {{}, 0.1f, 1, 0.5f}};
    data.fuelTanksData = {{{}, 40, 30, 8, 0.8f}};
    data.forceFeedbackDara = {{true}, true, 500, 1, 0.5f, 10, false};
    data.arcaderData = {{true}, 60, 0.25f, 1, 1, 1};
    auto parts = Make<InstalledParts>();
    // One part for two wings: the first is replaced by the tall one, the second keeps the
    // profile's values.
    parts->wings = {"tall"};
    parts->otherAxels.emplace_back().wheels = "wide";

    TakeWith("coupe", parts);
    SpeedUpTo(80);
    driver->wish.steer = 0.2f;
    RunSeconds(1);
    auto wings = car->Object().GetAllBelow<Kordyn::Wing>();
    // The speed is the same for both wings, so the ratio comes from their data: 0.2 / 0.1 for the
    // drag coefficient, 3 / 1 for the angle and 1 / 0.5 for the area, 2 * 3 * 2 = 12.
    EXPECT_NEAR(wings[0]->downForce / wings[1]->downForce, 12, 0.1);
    // The tank starts at 30. The upper bound of 29.999 shows that some fuel was burned, the lower
    // one that it was not much.
    EXPECT_NEAR(car->GetBelow<Kordyn::FuelTank>()->CurrentFuel(), 29.9, 0.099);
    EXPECT_NE(car->Get<Kordyn::ForceFeedback>()->force, 0);
    EXPECT_EQ(car->Get<Kordyn::Arcader>()->minVelocity, 60);
    const Kordyn::Axle& middle = car->Axles()->otherAxles.front();
    EXPECT_EQ(middle.rightWheel->width, 0.4f);
    // The wheel must bear weight, not merely hang beside the car.
    EXPECT_GT(middle.rightWheel->normalForce, 500);
}

TEST_F(SetupTest, AProfileCanSetTheJointOfATrailer) {
    Enter();
    // The trailer comes along with the truck, so its profile has to be changed before the truck is
    // taken.
    VehicleSettingsProfile::JointsData& joint = Profile("trailer").jointsData;
    joint.available = joint.autoConfigureConnectedAnchor = true;
    joint.anchor = {0, 1.26f, 0};
    joint.axis = Vector3::Up();
    joint.swingAxis = Vector3::Right();
    joint.lowTwistLimitLimit = -20;
    joint.highTwistLimitLimit = joint.swing1LimitLimit = joint.swing2LimitLimit = 20;
    Take("truck");
    driver->wish = {.throttle = 0.3f, .steer = 1};
    RunSeconds(8);
    // Eight seconds at full lock fold the two together until the joint's limit of 20 degrees holds
    // them.
    EXPECT_NEAR(Angle(body->Transform().Forward(), vehicle->Trailer()->Transform().Forward()), 20, 4);
}

TEST_F(SetupTest, GrassGripsLessAndAGroundWithoutMaterialIsLeftOut) {
    Enter(R"("PhysicsMaterialsDataConfigNode": {"physicsMaterials": [{}, {}, {"physicMaterialPath": ""}]},)");
    // Three entries go in and two come out.
    EXPECT_EQ(Kordyn::PhysicsMaterialsDatas::GetPhysicsMaterials().size(), 2u);
    // The material has to be on the ground before the car first touches it, as the grip is read
    // from the wheel afterwards.
    ground->Get<Collider>()->SetMaterial(resources.Load<PhysicsMaterial>("Physics/Grass"));
    Take("hatch");
    EXPECT_EQ(car->Axles()->allWheels.front()->gripMaterial, 0.6f);
}

} // namespace

} // namespace Lotmark
