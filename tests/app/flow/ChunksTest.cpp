/*
 * Checks which scenes are loaded around the car as it is set down at one place after another, and
 * that modules are joined into one mesh. The first tests use the town and its ChunksLoader, the
 * next builds a small row of triggers whose neighbours are loaded by name, and the last needs no
 * level at all. The car is moved by hand and the player then steps on, since loading and unloading
 * take some frames.
 */
#include "engine/render/MeshHolder.h"
#include "engine/render/MeshRenderer.h"
#include "game/flow/levels/Chunk.h"
#include "game/spare/ChunksManager.h"
#include "game/spare/ModularObject.h"
#include "tests/app/flow/FlowTest.h"

#include <set>

namespace Lotmark {

namespace {

using namespace engine;

class ChunksTest : public FlowTest {
protected:
    // The car is locked first, or physics would carry it away from the place it is given. It must
    // exist already, so DriveOff comes before this.
    void HoldCarAt(const Vector3& place) {
        GameplayCommands::LockPhysicsInMyCar(GameplayState::Instance());
        Car()->Transform().SetPosition(place);
        player.Step(3);
    }
    // A multiset keeps a scene that is loaded twice as two entries, which a set would hide.
    static std::multiset<std::string> LoadedScenes() {
        std::multiset<std::string> paths;
        for (const Handle<Scene>& scene : scenes.Loaded()) paths.insert(scene->Path());
        return paths;
    }
};

TEST_F(ChunksTest, ComeNearestFirstAndGoATenthFurtherOut) {
    DriveOff();
    Handle<ChunksLoader> loader = scenes.Find<ChunksLoader>();
    loader->SetViewDistance(200);
    Handle<Chunk> chunk = loader->chunks.back();
    std::vector<float> distances;
    for (const Handle<Chunk>& any : loader->chunks)
        subscriptions.push_back(
            any->ChunkLoaded.Add([&](Handle<Chunk> come) { distances.push_back(come->lastDistance); }));
    // With a view distance of 200, a chunk comes below 200 m and goes beyond 220 m. So 215 m keeps
    // it when coming from 199 m, but does not bring it back when coming from 221 m.
    for (auto [metres, isThere] :
         {std::pair{201.f, false}, {199.f, true}, {215.f, true}, {221.f, false}, {215.f, false}}) {
        HoldCarAt(chunk->position + Vector3::Right() * -metres);
        player.Step(100);
        EXPECT_EQ(bool(scenes.Find(chunk->scenePath)), isThere) << metres;
        // The list is emptied at each stop, because the order holds only within one stop: a later
        // stop may well load something nearer than the last one did.
        EXPECT_TRUE(std::ranges::is_sorted(std::exchange(distances, {}))) << metres;
    }
}

TEST_F(ChunksTest, EachRoundOfTheTownLeavesTheSameScenes) {
    DriveOff();
    scenes.Find<ChunksLoader>()->SetViewDistance(200);
    auto round = [&] {
        // 72 stops on an ellipse of 550 by 400 m, at most about 48 m apart, well within the view
        // distance.
        for (int degrees = 0; degrees < 360; degrees += 5) {
            Vector3 way = Quaternion::Euler(0, float(degrees), 0) * Vector3::Forward();
            HoldCarAt({way.x * 550, 0, way.z * 400});
        }
        player.Step(20);
        return LoadedScenes();
    };
    std::multiset<std::string> first = round();
    // A scene left behind or loaded twice in the second round would make the two differ.
    EXPECT_EQ(round(), first);
    EXPECT_LT(first.size(), 40u);
}

TEST_F(ChunksTest, NeighboursComeWithTheChunkThatTheCarEnters) {
    // Added before the core starts, because the scene files are listed once. Each chunk has two
    // scenes, its letter followed by b and by s.
    for (std::string name : {"Ab", "As", "Bb", "Bs", "Cb", "Cs", "Db", "Ds"})
        AddContent("Row/" + name + ".scene.xml", "<scene/>");
    application.Load();
    StartCore();
    // The triggers are 8 m wide and 20 m apart, A from -4 to 4 and B from 16 to 24, so the car is
    // never in two at once. D has no trigger and can come only as a neighbour of C.
    Handle<SceneObject> row = FromText(R"(<template><object name="Row"><ChunksManager/>
        <object name="A" position="0 0 0"><BoxCollider size="8 8 8" isTrigger="true"/>
          <NeighborChunk sceneName="A"><neighbors><item value="../B"/></neighbors></NeighborChunk></object>
        <object name="B" position="20 0 0"><BoxCollider size="8 8 8" isTrigger="true"/>
          <NeighborChunk sceneName="B"><neighbors><item value="../A"/><item value="../C"/></neighbors></NeighborChunk></object>
        <object name="C" position="40 0 0"><BoxCollider size="8 8 8" isTrigger="true"/>
          <NeighborChunk sceneName="C"><neighbors><item value="../B"/><item value="../D"/></neighbors></NeighborChunk></object>
        <object name="D" position="60 0 0"><NeighborChunk sceneName="D"/></object>
        <object name="Car" layer="Vehicle"><RigidBody isKinematic="true"/><BoxCollider/></object>
        </object></template>)");
    for (auto [x, expected] : {std::pair{0.f, "AbAsBbBs"}, {20.f, "AbAsBbBsCbCs"}, {40.f, "BbBsCbCsDbDs"}}) {
        row->Child("Car")->Transform().SetPosition({x, 0, 0});
        player.Step(10);
        // The multiset is sorted, so the names follow in a fixed order: "Row/Ab" adds "Ab", and
        // scenes from elsewhere add nothing.
        std::string loaded;
        for (const std::string& path : LoadedScenes())
            loaded += path.starts_with("Row/") ? path.substr(4) : "";
        EXPECT_EQ(loaded, expected);
    }
}

TEST_F(ChunksTest, ModulesBecomeOneMeshWhereTheyStood) {
    Handle<SceneObject> wall = Create("Wall");
    wall->Transform().SetPosition({100, 0, 0});
    for (float x : {0.f, 3.f, 3.f}) { // the third is welded into the second
        Handle<SceneObject> module = wall->CreateChild("Module");
        module->Transform().SetLocalPosition({x, 0, 0});
        module->Add<MeshHolder>()->SetMesh(Mesh::Cube());
        module->Add<MeshRenderer>()->SetMaterial(resources.Load<Material>("Materials/Main"));
    }
    wall->Add<Chunk>()->Combine();
    // Both components combine the same wall, and a single child must be left after the two.
    wall->Add<ModularObject>()->Combine();
    ASSERT_EQ(wall->Children().size(), 1u);
    Ref<Mesh> mesh = wall->Child("combined")->Get<MeshHolder>()->SharedMesh();
    // Three cubes go in, but the two at the same spot count as one.
    EXPECT_EQ(mesh->VertexCount(), 2 * Mesh::Cube()->VertexCount());
    Box bounds = mesh->Bounds();
    // Cubes at 0 and 3 reach from -0.5 to 3.5, which gives the centre 1.5 and the length 4. The
    // wall's own 100 m stay out of it, as the mesh is in local space.
    EXPECT_EQ(bounds.centre, Vector3(1.5f, 0, 0));
    EXPECT_EQ(bounds.size, Vector3(4, 1, 1));
}

} // namespace

} // namespace Lotmark
