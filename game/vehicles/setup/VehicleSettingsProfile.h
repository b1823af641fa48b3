/*
 * Holds the tuning of a vehicle as plain data, with no behaviour beyond two getters. A profile has
 * a list of Data, one for each difficulty, and every Data carries a full set of blocks, so nothing
 * is inherited from one difficulty to the next. The blocks for body, engine and other parts come
 * from PartData.h, and those defined here exist only in a profile. Blocks are held by value, so
 * copying a Data copies its blocks along with it.
 */
#pragma once

#include "game/vehicles/physics/CarDynamics.h"
#include "game/vehicles/setup/PartData.h"

namespace Kordyn {

// Of the blocks that only a profile has.
struct BaseData {
    bool available = false; // needed by all but controllers and tanks
};

// The whole tuning of one kind of vehicle, once for each difficulty.
class VehicleSettingsProfile : public engine::Described {
    DESCRIBED(VehicleSettingsProfile)

public:
    // One axle: suspension, brakes and tires are set once for both sides, but each wheel has its
    // own block.
    struct AxlesData {
        std::string name;
        SuspensionsData suspensionsData;
        // Not the same type as Data::brakeData: this one is the WheelBrakesData of a single axle,
        // the other the BrakesData of the whole vehicle.
        WheelBrakesData brakeData;
        TiresData tiresData;
        WheelData leftWheelData;
        WheelData rightWheelData;
    };

    struct ControllerTypeData : BaseData {
        // A block that leaves this unset asks for the axis controller.
        CarDynamics::Controller controller = CarDynamics::Controller::axis;
    };

    // The numbers here start at 0 and the switches at false, so a block made in code has to be
    // filled in before it is of use.
    struct ControllersData : BaseData {
        bool smoothInput = false;
        float throttleTime = 0;
        float throttleReleaseTime = 0;
        float maxThrottleInReverse = 0;
        float topSpeedInReverse = 0;
        float brakesTime = 0;
        float brakesReleaseTime = 0;
        float steerTime = 0;
        float steerReleaseTime = 0;
        float veloSteerTime = 0;
        float veloSteerReleaseTime = 0;
        float steerCorrectionFactor = 0;
        bool steerAssistance = false;
        float steerAssistanceMinVelocity = 0;
        bool TCS = false;
        float TCSThreshold = 0;
        float TCSMinVelocity = 0;
        bool ABS = false;
        float ABSThreshold = 0;
        float ABSMinVelocity = 0;
        bool ESP = false;
        float ESPStrength = 0;
        float ESPMinVelocity = 0;
    };

    struct ArcaderData : BaseData {
        float minVelocity = 0;
        float overallStrength = 0;
        float COGHelperStrength = 0;
        float torqueHelperStrength = 0;
        float gripHelperStrength = 0;
    };

    // One tank. A vehicle with two tanks has two of these in fuelTanksData.
    struct FuelTanksData : BaseData {
        float tankCapacity = 0;
        float currentFuel = 0;
        float tankWeight = 0;
        float fuelDensity = 0;
    };

    struct ForceFeedbackData : BaseData {
        // Separate from the inherited available. Both start as false, and setting one does not set
        // the other.
        bool enabled = false;
        int factor = 0;
        float multiplier = 0;
        float smoothingFactor = 0;
        int clampValue = 0;
        bool invertForceFeedback = false;
    };

    // Twist has a low and a high limit, and swing has limits 1 and 2. The two twist limits share
    // one spring and damper pair, and the two swing limits share another.
    struct JointsData : BaseData {
        engine::Vector3 anchor;
        engine::Vector3 axis;
        bool autoConfigureConnectedAnchor = false;
        engine::Vector3 connectedAnchor;
        engine::Vector3 swingAxis;
        float twistLimitSpringSpring = 0;
        float twistLimitSpringDamper = 0;
        float lowTwistLimitLimit = 0;
        float lowTwistLimitBounciness = 0;
        float lowTwistLimitContactDistance = 0;
        float highTwistLimitLimit = 0;
        float highTwistLimitBounciness = 0;
        float highTwistLimitContactDistance = 0;
        float swingLimitSpringSpring = 0;
        float swingLimitSpringDamper = 0;
        float swing1LimitLimit = 0;
        float swing1LimitBounciness = 0;
        float swing1LimitContactDistance = 0;
        float swing2LimitLimit = 0;
        float swing2LimitBounciness = 0;
        float swing2LimitContactDistance = 0;
        bool enableProjection = false;
        float projectionDistance = 0;
        float projectionAngle = 0;
        bool enableCollision = false;
        bool enablePreprocessing = false;
    };

    // The suspension and fender fields come in twins ending in Front and Rear. They are
    // independent, so both have to be set even where the wheels are alike.
    struct BikeData : BaseData {
        bool useSphereCastFront = false;
        bool staticFenderModelFront = false;
        bool rearFenderRotationFront = false;
        engine::Vector3 rearFenderRotationPositionFront;
        float bumpStopForceFactorFront = 0;
        bool useSphereCastRear = false;
        bool staticFenderModelRear = false;
        bool rearFenderRotationRear = false;
        engine::Vector3 rearFenderRotationPositionRear;
        float bumpStopForceFactorRear = 0;
        bool useWheelie = false;
        bool disableOnSteer = false;
        bool useOnAllGears = false;
        float wheelieStopForce = 0;
        float maxWheelieAngle = 0;
        engine::Vector3 wheelieCenterOfMass;
        bool DoWheelie = false;
        float chassisVerticalLean = 0;
        float chassisForwardHorizontalLean = 0;
        float chassisReverseHorizontalLean = 0;
    };

    // One difficulty.
    struct Data {
        // A placeholder text that stays until a name is set.
        std::string name = "name difficulty";
        BodyData bodyData;
        EngineData engineData;
        TransmissionData transmissionData;
        BrakesData brakeData;
        // The place in the list decides the axle: index 0 is the front, 1 the rear, and 2 the
        // first of the others. Reordering the entries therefore moves their tuning to other axles.
        std::vector<AxlesData> axlesData; // front, rear, others
        std::vector<WingsData> wingsData; // in the order of the vehicle's objects, like the tanks
        ControllerTypeData controllerTypeData;
        ControllersData controllersData;
        ArcaderData arcaderData;
        std::vector<FuelTanksData> fuelTanksData;
        ForceFeedbackData forceFeedbackDara;
        JointsData jointsData;
        BikeData bikeData;
    };

    std::string id;
    std::string displayName;
    // Empty until filled, so check the size before picking a difficulty by its index.
    std::vector<Data> data;

    const std::string& ID() const { return id; }
    const std::string& DisplayName() const { return displayName; }
};

} // namespace Kordyn
