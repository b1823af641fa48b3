/*
 * Loads the street scene for each test and checks three things about it: the ground a ray meets, a
 * route a walker takes across it, and the models of people and cars. The steps run in simulated
 * time through RunUntil and RunSeconds. A walker gets its goal first and is only measured after
 * the time it needs.
 */
#include "engine/navigation/NavigationAgent.h"
#include "engine/physics/BoxCollider.h"
#include "engine/physics/Queries.h"
#include "engine/physics/RoadWheel.h"
#include "engine/render/BlobShadow.h"
#include "engine/render/Renderer.h"
#include "tests/support/EngineTest.h"

namespace {

using namespace engine;

class StreetTest : public EngineTest {
protected:
    void SetUp() override {
        Answer<Handle<Scene>> scene = scenes.Load("Scenes/Street");
        RunUntil([&] { return scene.IsDone(); });
    }
};

TEST_F(StreetTest, ItsRoadCarriesCarsAndItsPavementPeople) {
    RayHit hit;
    // The ray starts 1 above the road and is 2 long, so it would still find ground as low as y =
    // -1. It must hit, because the next lines read the collider.
    ASSERT_TRUE(Raycast({2, 1, 10}, Vector3::Down(), 2, {.layers = LayerMask::Of({"Chanks"})}, hit));
    EXPECT_NEAR(hit.point.y, 0, 0.01f);
    EXPECT_EQ(hit.collider->Material(), resources.Load<PhysicsMaterial>("Physics/Asphalt"));

    Handle<SceneObject> object = scenes.Active()->Create("Walker");
    object->Transform().SetPosition({6, 0.14f, 0});
    Handle<NavigationAgent> walker = object->Add<NavigationAgent>();
    RunUntil([&] {
        return walker->SetDestination({-6, 0.14f, 30});
    }); // over the zebra, once the mesh is read
    // The refusal must leave the accepted goal in force, since the walker is still expected there.
    // As the crow flies that is about 32, so 70 seconds ask for roughly half a unit per second.
    EXPECT_FALSE(walker->SetDestination({0, 0, 20})) << "the middle of the road";
    RunSeconds(70);
    EXPECT_LT(Distance(object->Transform().Position(), {-6, 0.14f, 30}), 0.2f);
}

TEST_F(StreetTest, EveryCarAndPersonBeginsWithItsBodyAndHasASpotOfShadow) {
    std::vector<std::string> models = {"People/Man", "People/Woman", "Cars/taxi/model", "Cars/police/model",
                                       "Cars/trailer/model"};
    // Seven cars with two variants each join the five paths above, which makes 19 models.
    for (std::string car : {"hatch", "saloon", "coupe", "pickup", "van", "bus", "truck"})
        models.insert(models.end(), {"Cars/" + car + "/model", "Cars/" + car + "/traffic"});
    for (const std::string& path : models) {
        Handle<SceneObject> model = Load(path);
        EXPECT_EQ(model->GetBelow<Renderer>()->Object().Name(), "Body") << path;
        EXPECT_EQ(model->GetAllBelow<BlobShadow>().size(), 1u) << path;
    }
}

} // namespace
