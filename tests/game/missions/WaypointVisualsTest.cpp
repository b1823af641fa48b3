/*
 * Loads waypoint visuals by kind and holds each to the contract of the common base type: what size
 * it reports after a request, how colour and visibility reach its renderer, and when a slim one
 * turns towards the viewer. The tests share no state beyond the loading helper.
 */
#include "engine/render/ParticleSystem.h"
#include "engine/render/Renderer.h"
#include "game/missions/waypoints/ModelWaypointVisuals.h"
#include "game/missions/waypoints/ParticleWaypointVisual.h"
#include "tests/support/CoreTest.h"

namespace Lotmark {

namespace {

using namespace engine;

class WaypointVisualsTest : public Nembrio::CoreTest {
protected:
    Handle<WaypointVisual> Visual(const std::string& kind) {
        return Load("Missions/Visuals/" + kind)->Get<WaypointVisual>();
    }
};

TEST_F(WaypointVisualsTest, EachKindMakesItsOwnOfASize) {
    const std::pair<const char*, Vector3> sizes[] = {
        {"Particle", {4, 2, 6}},      {"Simple", {4, 2.6f, 6}},
        {"Sphere", {8, 1, 12}},       {"Animated", {4, 2, 6}},
        {"Frame", {4, 0, 6}},         {"Circle", {1, 1, 1}},
        {"Model", {4, 2, 6}},         {"Column", {3.58f, 1.79f, 5.37f}},
        {"Letter", {1.33f, 0.4f, 6}}, {"Slim", {4, 5.2f, 0}},
        {"Empty", {4, 0, 6}},
    };
    for (const auto& [kind, expected] : sizes) {
        Handle<WaypointVisual> visual = Visual(kind);
        // Each kind gets the same request and fits it in its own way: the sphere doubles 4 and 6
        // to 8 and 12 and halves the height to 1, while the circle stays at 1.
        visual->SetSize({4, 2, 6});
        EXPECT_LT(Distance(visual->Size(), expected), 0.02f) << kind;
    }
}

TEST_F(WaypointVisualsTest, ColourAndVisibilityLeaveTheMaterialShared) {
    for (const char* kind : {"Gate", "Column", "Letter"}) {
        Handle<WaypointVisual> visual = Visual(kind);
        visual->SetVisibility(0.5f);
        // The colour comes after the visibility and must keep its alpha, so green ends as (0, 1,
        // 0, 0.5).
        visual->SetColor(Color::Green());
        Handle<Renderer> renderer = visual->GetBelow<Renderer>();
        EXPECT_EQ(renderer->Overrides().GetColor(PropertyId::Of("_TintColor")), Color(0, 1, 0, 0.5f)) << kind;
        // A tint written into a private copy of the material would make these two differ.
        EXPECT_EQ(renderer->SharedMaterial(), Visual(kind)->GetBelow<Renderer>()->SharedMaterial()) << kind;
    }
}

TEST_F(WaypointVisualsTest, ASlimOneTurnsOnlyWhenSeenEdgeOn) {
    StartCore();
    Handle<SlimWaypointVisual> slim = As<SlimWaypointVisual>(Visual("Slim"));
    RunFrames();
    slim->UpdateRotation({10, 3, 0});
    EXPECT_NEAR(Angle(slim->Rotation(), Quaternion::Euler(0, 165, 0)), 0, 0.1);
    slim->UpdateRotation({0, 3, 10});
    EXPECT_NEAR(Angle(slim->Rotation(), Quaternion::Identity()), 0, 0.1);
}

} // namespace

} // namespace Lotmark
