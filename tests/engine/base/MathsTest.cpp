/*
 * Checks the maths types against known answers: float functions, rotations, matrices, boxes,
 * colours, curves and gradients. Together the tests pin down the conventions that other code
 * relies on, such as left-handed axes, the order in which angles apply, and what happens at the
 * ends of a range. Where one result can be reached in two ways, as with a quaternion and its
 * matrix, both are held to the same answer.
 */
#include "engine/base/Box.h"
#include "engine/base/Color.h"
#include "engine/base/Curve.h"
#include "engine/base/Gradient.h"
#include "engine/base/IntVector2.h"
#include "engine/base/IntVector3.h"
#include "engine/base/Matrix4.h"
#include "engine/base/Rect.h"

#include <gtest/gtest.h>

namespace engine {

namespace {

// Compares by the distance between the points, so errors on several axes add up instead of being
// judged one by one.
void ExpectNear(const Vector3& a, const Vector3& b, float tolerance = 1e-4f) {
    EXPECT_LT(Distance(a, b), tolerance)
        << a.x << " " << a.y << " " << a.z << " instead of " << b.x << " " << b.y << " " << b.z;
}

} // namespace

TEST(Maths, FloatFunctionsMatchTheExactOnes) {
    for (float x = -30; x < 30; x += 0.37f) {
        // The double versions serve as the exact answer, and the comparison allows four float
        // steps of difference.
        EXPECT_FLOAT_EQ(Sin(x), std::sin(double(x)));
        EXPECT_FLOAT_EQ(Cos(x), std::cos(double(x)));
        EXPECT_FLOAT_EQ(Tan(x), std::tan(double(x)));
        EXPECT_FLOAT_EQ(Atan(x), std::atan(double(x)));
        EXPECT_FLOAT_EQ(Exp(x), std::exp(double(x)));
        EXPECT_FLOAT_EQ(Ln(std::abs(x)), std::log(std::abs(double(x))));
        // A negative base has no real power of 1.7, hence the abs. The exponent goes through float
        // on both sides, so that both raise to the very same number.
        EXPECT_FLOAT_EQ(Pow(std::abs(x), 1.7f), std::pow(std::abs(double(x)), double(1.7f)));
        EXPECT_FLOAT_EQ(Pow(x, 3), std::pow(double(x), 3));
        // Dividing by 30 keeps the argument between -1 and 1, outside of which there is no
        // arcsine.
        EXPECT_FLOAT_EQ(Asin(x / 30), std::asin(double(x / 30)));
        EXPECT_FLOAT_EQ(Acos(x / 30), std::acos(double(x / 30)));
        // The sign of zero matters: for a negative x, a y of 0.0 gives Pi and -0.0 gives -Pi.
        for (float y : {-2.0f, -0.0f, 0.0f, 5.0f}) EXPECT_FLOAT_EQ(Atan2(y, x), std::atan2(y, x));
    }
    constexpr float infinity = std::numeric_limits<float>::infinity();
    // e^100 is about 2.7e43 and exceeds the largest float, about 3.4e38; e^-200 is too small for
    // even the tiniest one.
    EXPECT_EQ(Exp(100), infinity);
    EXPECT_EQ(Exp(-200), 0);
    EXPECT_EQ(Pow(0, 2), 0);
    EXPECT_EQ(Pow(0, 0), 1);
    EXPECT_TRUE(std::isnan(Pow(-2, 0.5f)));
    EXPECT_TRUE(std::isnan(Sin(infinity)));
    EXPECT_FLOAT_EQ(Atan2(0, -1), Pi);
    EXPECT_FLOAT_EQ(Acos(-1), Pi);
    EXPECT_FLOAT_EQ(Atan(infinity), Pi / 2);
}

TEST(Maths, RotationsAreLeftHandedAndApplyZThenXThenY) {
    struct {
        Vector3 angles, from, to;
    } cases[] = {
        {{0, 90, 0}, {0, 0, 1}, {1, 0, 0}},  {{90, 0, 0}, {0, 0, 1}, {0, -1, 0}},
        {{0, 0, 90}, {1, 0, 0}, {0, 1, 0}},  {{90, 90, 0}, {0, 0, 1}, {0, -1, 0}},
        {{90, 90, 0}, {0, 1, 0}, {1, 0, 0}}, {{0, 90, 90}, {1, 0, 0}, {0, 1, 0}},
        {{90, 0, 90}, {1, 0, 0}, {0, 0, 1}},
    };
    // The cases with two angles settle the order. For {90, 90, 0}, X first takes forward to down,
    // where the turn about Y changes nothing; Y first would have ended at right.
    for (auto& c : cases) {
        Quaternion q = Quaternion::Euler(c.angles);
        ExpectNear(q * c.from, c.to);
        ExpectNear(Matrix4::Rotate(q).Direction(c.from), c.to);
    }
}

TEST(Maths, AnglesReadBackWithin360) {
    for (float x : {-90.0f, -60.0f, 0.0f, 30.0f, 90.0f}) {
        for (float y = 0; y < 360; y += 45) {
            for (float z = 0; z < 360; z += 60) {
                Quaternion q = Quaternion::Euler(x, y, z);
                Vector3 angles = q.Angles();
                // Looking straight up or down, the turns about Y and Z share an axis, so many
                // triples describe one rotation. That is why the rotations are compared and not
                // the angles themselves.
                EXPECT_LT(Angle(q, Quaternion::Euler(angles)), 0.05f) << x << " " << y << " " << z;
                for (int axis = 0; axis < 3; axis++) {
                    EXPECT_GE(angles[axis], 0);
                    EXPECT_LT(angles[axis], 360);
                }
            }
        }
    }
    ExpectNear(Quaternion::Euler(-30, 400, 0).Angles(), {330, 40, 0}, 1e-3f);
    EXPECT_EQ(Quaternion().Angles(), Vector3());
}

TEST(Maths, LookRotationAndFromToReachTheirDirections) {
    Vector3 directions[] = {{0, 0, 1}, {0, 0, -1}, {1, 0, 0},      {-1, 2, 3},
                            {0, 1, 0}, {0, -1, 0}, {0, 0.001f, -1}};
    // The list holds the hard cases: straight up and down, where the usual up direction gives no
    // hint, and exact or near opposites, where a turn has no clear axis.
    for (const Vector3& d : directions) {
        Quaternion look = Quaternion::LookRotation(d);
        ExpectNear(look * Vector3::Forward(), d.Normalized());
        // The head may lie level, as it does when looking straight up, but may not hang upside
        // down.
        EXPECT_GE((look * Vector3::Up()).y, -1e-4f);
        for (const Vector3& from : directions) {
            ExpectNear(Quaternion::FromTo(from, d) * from.Normalized(), d.Normalized(), 2e-3f);
        }
    }
    ExpectNear(Quaternion::LookRotation({0, 0, 1}, {1, 0, 0}) * Vector3::Up(), {1, 0, 0});
    // A zero vector points nowhere and gives no rotation.
    EXPECT_EQ(Quaternion::LookRotation({}), Quaternion());
}

TEST(Maths, BlendsAndAngles) {
    Quaternion a = Quaternion::Euler(0, 350, 0);
    Quaternion b = Quaternion::Euler(0, 20, 0);
    // Blending takes the short way of 30 degrees through 0, not the 330 back, so the middle is at
    // 5.
    ExpectNear(Slerp(a, b, 0.5f).Angles(), {0, 5, 0}, 1e-3f);
    EXPECT_NEAR(Angle(a, b), 30, 1e-3f);
    EXPECT_NEAR(Angle(a, RotateTowards(a, b, 10)), 10, 1e-3f);
    EXPECT_EQ(RotateTowards(a, b, 50), b);

    // The result is not wrapped: 350 plus half of the 30 degrees stays 365.
    EXPECT_FLOAT_EQ(LerpAngle(350, 20, 0.5f), 365);
    EXPECT_FLOAT_EQ(DeltaAngle(10, 350), -20);
    EXPECT_FLOAT_EQ(MoveTowardsAngle(350, 20, 10), 360);
    EXPECT_FLOAT_EQ(Lerp(2, 4, 3), 4);
    EXPECT_FLOAT_EQ(LerpUnclamped(2, 4, 3), 8);
    EXPECT_FLOAT_EQ(InverseLerp(4, 2, 3.5f), 0.25f);
    // Equal ends would mean dividing by zero, so the answer is fixed at 0.
    EXPECT_FLOAT_EQ(InverseLerp(4, 4, 5), 0);
    // The value climbs to 2 and comes back by the remaining 0.5.
    EXPECT_FLOAT_EQ(PingPong(2.5f, 2), 1.5f);
    EXPECT_FLOAT_EQ(SignedAngle(Vector3::Forward(), Vector3::Right(), Vector3::Up()), 90);
    EXPECT_FLOAT_EQ(SignedAngle(Vector3::Right(), Vector3::Forward(), Vector3::Up()), -90);
    EXPECT_EQ(MoveTowards(Vector3{1, 0, 0}, {4, 0, 0}, 2), (Vector3{3, 0, 0}));
    EXPECT_EQ(MoveTowards(Vector3{1, 0, 0}, {4, 0, 0}, 9), (Vector3{4, 0, 0}));
    EXPECT_TRUE(Approximately(0.1f + 0.2f, 0.3f));
    EXPECT_FALSE(Approximately(1, 1.00001f));
}

TEST(Maths, SmoothDampArrivesWithoutOvershoot) {
    Vector3 place{0, 10, 0};
    Vector3 velocity;
    float height = 10;
    float speed = 0;
    for (int i = 0; i < 200; i++) {
        // The velocity is handed in again at each step and updated by the call, so every moving
        // value needs one of its own.
        place = SmoothDamp(place, {0, 2, 0}, velocity, 0.3f, 0.02f);
        height = SmoothDamp(height, 2, speed, 0.3f, 0.02f);
        EXPECT_GE(place.y, 2);
        EXPECT_NEAR(place.y, height, 1e-4f);
    }
    EXPECT_NEAR(height, 2, 1e-3f);
    speed = 0;
    // The last argument caps the speed: a step of 0.02 at 5 moves by 0.1 at most, however far away
    // the goal is.
    EXPECT_NEAR(SmoothDamp(0.0f, 1000, speed, 1, 0.02f, 5), 0, 5 * 0.02f);
}

TEST(Maths, MatricesInvertAndReadBackTheirPose) {
    Quaternion turn = Quaternion::Euler(20, 130, 300);
    // The second scale mirrors, which makes the determinant negative. A flip could be read back on
    // any axis; here it has to come back on x.
    for (const Vector3& scale : {Vector3{1, 2, 3}, Vector3{-1, 1, 1}}) {
        Matrix4 pose = Matrix4::Pose({5, -6, 7}, turn, scale);
        ExpectNear(pose.Position(), {5, -6, 7});
        ExpectNear(pose.Scale(), scale);
        EXPECT_LT(Angle(pose.Rotation(), turn), 0.05f);
        EXPECT_NEAR(pose.Determinant(), scale.x * scale.y * scale.z, 1e-4f);
        ExpectNear(pose.Inverse().Point(pose.Point({1, 2, 3})), {1, 2, 3});
    }
    // At 90 degrees the view reaches as far up as it is deep, and twice that sideways. So {200,
    // 100, 100} is the far corner and maps to all ones, while the near plane at 1 maps to -1.
    Matrix4 view = Matrix4::Perspective(90, 2, 1, 100);
    ExpectNear(view.Project({0, 0, 1}), {0, 0, -1});
    ExpectNear(view.Project({200, 100, 100}), {1, 1, 1});
    ExpectNear(view.Inverse().Project(view.Project({3, 2, 10})), {3, 2, 10}, 1e-3f);
    ExpectNear(Matrix4::Orthographic(0, 4, 0, 2, -10, 10).Project({1, 2, 0}), {-0.5f, 1, 0});
}

TEST(Maths, BoxesGrowAndMeetRays) {
    // A box is given by centre and size. This one spans 0 to 2, and taking in x = 4 makes it 0 to
    // 4, hence centre 2 and size 4.
    Box box{{1, 1, 1}, {2, 2, 2}};
    box.Encapsulate(Vector3{4, 1, 1});
    EXPECT_EQ(box, (Box{{2, 1, 1}, {4, 2, 2}}));
    EXPECT_EQ(box.Intersect({{-3, 1, 1}, {1, 0, 0}}), 3);
    // A ray that starts inside the box meets it at distance 0.
    EXPECT_EQ(box.Intersect({{1, 1, 1}, {1, 0, 0}}), 0);
    EXPECT_FALSE(box.Intersect({{-3, 1, 1}, {-1, 0, 0}}));
    EXPECT_FALSE(box.Intersect({{-3, 3, 1}, {1, 0, 0}}));
    // The quarter turn takes x to -z and z to x, so the two sizes change places too.
    Box turned = box.Transformed(Matrix4::Rotate(Quaternion::Euler(0, 90, 0)));
    ExpectNear(turned.centre, {1, 1, -2});
    ExpectNear(turned.size, {2, 2, 4});
}

TEST(Maths, ColorsConvert) {
    // Hue is a fraction of the full circle, as in 30 / 360 for CC6600. Grey and black have no hue
    // and give 0.
    struct {
        const char* hex;
        Vector3 hsv;
    } cases[] = {{"FF0000", {0, 1, 1}},        {"00FF00", {1 / 3.0f, 1, 1}},
                 {"FF00FF", {5 / 6.0f, 1, 1}}, {"808080", {0, 0, 128 / 255.f}},
                 {"000000", {0, 0, 0}},        {"CC6600", {30 / 360.f, 1, 0.8f}}};
    for (auto& c : cases) {
        Color color = Color::FromHex(c.hex).value();
        ExpectNear(color.ToHsv(), c.hsv);
        EXPECT_EQ(Color::FromHsv(c.hsv.x, c.hsv.y, c.hsv.z).ToHex(), c.hex);
    }
    // In the short form each digit stands for two, and a fourth one is the alpha.
    EXPECT_EQ(Color::FromHex("#1af8")->ToHex(true), "11AAFF88");
    for (const char* wrong : {"", "#", "12", "xyz", "12345", "+12345", "112233445"}) {
        EXPECT_FALSE(Color::FromHex(wrong)) << wrong;
    }
}

TEST(Maths, CurvesAndGradients) {
    // A key holds time, value, arriving slope and leaving slope. Halfway, the leaving slope of 4
    // adds 0.125 * 4 = 0.5 to the 0.5 from the values, which gives 1.
    Curve curve{{{0, 0, 0, 4}, {1, 1, 0, 0}}};
    // An infinite slope turns the stretch into a step: the value stays 1 until the key's own time
    // and is 5 from there.
    curve.Add({3, 5, std::numeric_limits<float>::infinity(), 0});
    EXPECT_EQ(curve.Evaluate(-1), 0);
    EXPECT_FLOAT_EQ(curve.Evaluate(0.5f), 1);
    EXPECT_GT(curve.Evaluate(0.7f), 1);
    EXPECT_EQ(curve.Evaluate(2.9f), 1);
    EXPECT_EQ(curve.Evaluate(3), 5);
    EXPECT_FLOAT_EQ(Curve::Linear(1, 2, 3, 6).Evaluate(1.5f), 3);
    EXPECT_EQ(Curve().Evaluate(1), 0);

    // Colour and alpha have separate keys: 0.25 is halfway from red to blue but only a quarter of
    // the way in alpha.
    Gradient gradient{{{0, Color::Red()}, {0.5f, Color::Blue()}}, {{0, 0}, {1, 1}}};
    EXPECT_EQ(gradient.Evaluate(0.25f), (Color{0.5f, 0, 0.5f, 0.25f}));
    gradient.steps = true;
    // With steps nothing is blended, and the next key ahead counts: blue, and alpha 1.
    EXPECT_EQ(gradient.Evaluate(0.25f), Color(0, 0, 1, 1));
}

} // namespace engine
