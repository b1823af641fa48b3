/*
 * Checks a single tyre, the settings that axles pass to their wheels, springs and rims, and the
 * marks and smoke of a skid. The tyre test uses a Tire without a scene; the others let a car of
 * the CarTest fixture run, or feed a Skidmarks component directly. Marks are chained by index: a
 * call gets the index of the mark before it and returns the one to pass on, with -1 for a break in
 * the trail.
 */
#include "engine/render/MeshHolder.h"
#include "game/vehicles/physics/wheels/ISkidParticles.h"
#include "game/vehicles/physics/wheels/Skidmarks.h"
#include "tests/game/vehicles/physics/CarTest.h"

namespace Kordyn {

// Remembers the index it was last told to play, or -1 once stopped, so that a test can read it.
class TestSmoke : public Component, public ISkidParticles {
    DESCRIBED(TestSmoke)

public:
    int playing = -1;
    void Play(int index) override { playing = index; }
    void Emit(int, float) override {}
    void Stop() override { playing = -1; }
};

DESCRIBE(TestSmoke) {
    c.Base<Component, ISkidParticles>();
}

using WheelTest = CarTest;

TEST(TireTest, GripsBestAtItsIdealSlip) {
    Tire tire;
    tire.Load(*TireParameters::Of(Tires::competition_front));
    tire.CalculateIdealSlipRatioIdealSlipAngle(1, 1);
    for (float load : {0.5f, 2.5f, 10.0f}) {
        IdealSlip ideal = tire.LookupIdealSlipRatioIdealSlipAngle(load);
        // The greatest force by the tyre's own figures: at a load of 2.5 it is (1950 - 25) * 2.5 =
        // 4812.5.
        float peak = (1950 - 10 * load) * load;
        EXPECT_NEAR(tire.CalcLongitudinalForce(load, ideal.ratio, 1).force, peak, peak * 0.002);
        EXPECT_LT(tire.CalcLongitudinalForce(load, 1, 1).force, peak * 0.9);
        // Half the grip also halves the ideal slip, so half the slip gives half the peak, with the
        // sign turned round.
        EXPECT_NEAR(tire.CalcLongitudinalForce(load, -ideal.ratio / 2, 0.5f).force, -peak / 2, peak * 0.002);
    }
    auto angleAt = [&](float load) { return tire.LookupIdealSlipRatioIdealSlipAngle(load).angle; };
    EXPECT_NEAR(tire.CalcLateralForce(2.5f, angleAt(2.5f), 0, 0, 1).force, 4000 + 17.8 - 0.29 * 2.5, 4);
    // Loads outside 0.5 to 10 take the value at the nearer end; between two entries the angle is
    // interpolated in a straight line.
    EXPECT_EQ(angleAt(0.3f), angleAt(0.5f));
    EXPECT_EQ(angleAt(15), angleAt(10));
    EXPECT_FLOAT_EQ(angleAt(2.25f), (angleAt(2) + angleAt(2.5f)) / 2);

    // A table that is kept for other tyres must not be taken for another grip or kind.
    float ratio = tire.LookupIdealSlipRatioIdealSlipAngle(2.5f).ratio;
    tire.CalculateIdealSlipRatioIdealSlipAngle(0.5f, 1);
    EXPECT_NEAR(tire.LookupIdealSlipRatioIdealSlipAngle(2.5f).ratio, ratio / 2, 0.01);
    Tire sport = tire;
    sport.Load(*TireParameters::Of(Tires::sport_rear));
    sport.CalculateIdealSlipRatioIdealSlipAngle(1, 1);
    EXPECT_NE(sport.LookupIdealSlipRatioIdealSlipAngle(2.5f).angle, angleAt(2.5f));
    EXPECT_EQ(sport.c, tire.c);
}

TEST_F(WheelTest, AxlesHandTheirSettingsOut) {
    AddCar();
    axles->rearAxle.maxSteeringAngle = 5;
    axles->rearAxle.camber = 2;
    axles->rearAxle.tires = Tires::superbike_rear;
    // Announced before the frame in which the axles look up the tyres and log this.
    Expect("Kordyn: Tires \"superbike_rear\" not found. Using standard tires data on rear axle (Kordyn)");
    RunFrames();
    const Wheel &front = *axles->allWheels[0], &rear = *axles->allWheels[3];
    EXPECT_FLOAT_EQ(front.brakeFrictionTorque, 1500);
    EXPECT_NEAR(rear.brakeFrictionTorque, 1050, 0.01);
    EXPECT_EQ(rear.handbrakeFrictionTorque, 1000);
    EXPECT_EQ(rear.maxSteeringAngle, -5);
    EXPECT_EQ(rear.camber, -2);
    EXPECT_EQ(rear.tire.b, TireParameters::Standard().b);

    dynamics->frontRearBrakeBalance = 1.2f;
    dynamics->SetBrakes();
    EXPECT_EQ(rear.brakeFrictionTorque, 0);
    // Halves go to the even digit: 0.125 gives 0.12 and 0.375 gives 0.38. Both inputs are exact in
    // binary, so they are true halves.
    EXPECT_EQ(CarDynamics::RoundTo(0.125f, 2), 0.12f);
    EXPECT_EQ(CarDynamics::RoundTo(0.375f, 2), 0.38f);
}

TEST_F(WheelTest, CamberedSpringsTurnWithTheCar) {
    AddCar();
    axles->frontAxle.camber = axles->rearAxle.camber = 3;
    RunSeconds(2);
    EXPECT_NEAR(Position().y, 0.397, 0.01);
    body->SetPosition({0, 0.76f, 0});
    body->SetRotation(Quaternion::Euler(0, 0, 90));
    RunFrames(2);
    EXPECT_EQ(axles->NumberOfWheelsOnGround(), 0);
}

TEST_F(WheelTest, RunsOnItsRimUntilTheTyreIsMended) {
    AddRestingCar();
    for (bool isFlat : {true, false}) {
        for (const Handle<Wheel>& wheel : axles->allWheels) wheel->tirePuncture = isFlat;
        RunSeconds(2);
        EXPECT_EQ(axles->allWheels[0]->rimScraping, isFlat);
        EXPECT_NEAR(Position().y, isFlat ? 0.281 : 0.397, 0.01);
    }
}

TEST_F(WheelTest, SkidsWithMarksAndSmoke) {
    Handle<MeshHolder> marks = Create()->Add<Skidmarks>()->Get<MeshHolder>();
    AddCar();
    dynamics->physicMaterials.emplace_back().skidmarksIndex = 2;
    Handle<TestSmoke> smoke = axles->rearAxle.leftWheel->Object().CreateChild("Smoke")->Add<TestSmoke>();
    RunSeconds(1);
    EXPECT_EQ(marks->SharedMesh()->VertexCount(), 0);
    SpeedUpTo(60);
    driver->wish.handbrake = 1;
    RunSeconds(0.8);
    EXPECT_GT(marks->SharedMesh()->VertexCount(), 100);
    EXPECT_EQ(smoke->playing, 2);
    RunSeconds(5);
    EXPECT_EQ(smoke->playing, -1);
}

TEST_F(WheelTest, OldestSkidMarksGiveWay) {
    Handle<SceneObject> object =
        FromText(R"(<template><object><Kordyn.Skidmarks maxMarks="8"/></object></template>)");
    Handle<Skidmarks> marks = object->Get<Skidmarks>();
    Ref<Mesh> mesh = object->Get<MeshHolder>()->SharedMesh();
    auto add = [&](float z, int last, float intensity = 2) {
        return marks->AddSkidMark({0, 0, z}, Vector3::Up(), intensity, last, Color::Red());
    };
    auto quads = [&] {
        RunFrames();
        EXPECT_EQ(mesh->Triangles().size() / 6, mesh->Positions().size() / 4);
        return mesh->VertexCount() / 4;
    };
    int last = add(0, -1);
    EXPECT_EQ(quads(), 0);
    // Too close to the last mark: nothing is added and the same index comes back.
    EXPECT_EQ(add(0.05f, last), last);
    EXPECT_EQ(add(1, last, -0.5f), -1);
    last = add(1, last);
    ASSERT_EQ(quads(), 1);
    EXPECT_TRUE(Approximately(mesh->Bounds().size, {0.275f, 0, 1}));
    EXPECT_EQ(mesh->Colors()[3], Color::Red().To32());

    for (int z = 2; z < 20; ++z) last = add(float(z), last);
    // Twenty marks have gone through eight slots. What is left are the six quads that join z = 13
    // to z = 19, the oldest marks having been overwritten.
    EXPECT_EQ(quads(), 6);
    EXPECT_FLOAT_EQ(mesh->Bounds().Min().z, 13);
    // Eight marks with no predecessor fill every slot, so no joined pair remains.
    for (int i = 0; i < 8; ++i) add(50, -1);
    EXPECT_EQ(quads(), 0);
}

} // namespace Kordyn
