/*
 * Checks helpers that shape pictures: meshes fitted to a texture, fog that is off for one camera,
 * and textures scaled to a new size. Each test builds its few scene objects itself and reads the
 * result from the mesh, the scene's look or single pixels.
 */
#include "engine/render/MeshHolder.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SceneLook.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/spare/DisableFogPerCamera.h"
#include "pluginmanager/spare/MeshMaster.h"
#include "pluginmanager/spare/TextureOperations.h"
#include "pluginmanager/toolkit/UtilPMGUI.h"
#include "tests/support/EngineTest.h"

namespace PM {
namespace {

using namespace engine;

using MeshesTest = EngineTest;

TEST_F(MeshesTest, ADesignerSeesThePicturePixelByPixel) {
    Surroundings::isInEditor = true;
    Handle<SceneObject> poster = Create();
    poster->Add<MeshHolder>()->SetMesh(Mesh::Quad()); // with fewer corners than the layout
    Ref<Material> material = Make<Material>();
    material->SetMainTexture(Make<Texture>(256, 128));
    poster->Add<MeshRenderer>()->SetMaterial(material);
    Handle<MeshMaster> master = poster->Add<MeshMaster>();
    master->mainCamera = Create("Camera")->Add<Camera>();
    master->mainCamera->isOrthographic = true;
    master->mainCamera->orthographicSize = 384;
    master->pixelPerfect = true;
    RunFrames();
    // The scale equals the texture's size, 256 by 128, while the mesh itself stays one unit wide.
    EXPECT_EQ(poster->Transform().LocalScale(), Vector3(256, 128, 1));
    EXPECT_EQ(poster->Get<MeshHolder>()->SharedMesh()->TextureCoordinates()[2], Vector2(0, 1));
    // The layout is written to a mesh of the object's own. Changing the common quad would turn the
    // picture on every object that uses it.
    EXPECT_NE(Mesh::Quad()->TextureCoordinates()[0], Vector2(1, 0)) << "others keep theirs";
}

TEST_F(MeshesTest, TheUpperPartOfAPictureHasAMeshOnAnObject) {
    Handle<MeshHolder> holder = TextureOperations::CreateMeshFilterOfType(0);
    EXPECT_EQ(holder->SharedMesh()->Bounds().size, Vector3(1, 0.625f, 0));
    // A type without a shape still gives a holder, with an empty mesh.
    EXPECT_EQ(TextureOperations::CreateMeshFilterOfType(1)->SharedMesh()->VertexCount(), 0);
}

TEST_F(MeshesTest, FogComesBackBehindTheCameraWithoutIt) {
    SceneLook::Active().hasFog = true;
    Handle<Camera> camera = Create()->Add<Camera>();
    camera->Object().Add<DisableFogPerCamera>();
    // The drawing events are raised by hand, so the state between them can be read without drawing
    // a frame.
    camera->beforeDrawing.Raise(*camera);
    EXPECT_FALSE(SceneLook::Active().hasFog);
    camera->afterDrawing.Raise(*camera);
    EXPECT_TRUE(SceneLook::Active().hasFog);
}

TEST_F(MeshesTest, ASmallerPictureBlendsItsPixels) {
    Texture texture(4, 1, std::vector<Color32>{{0, 0, 0}, {100, 0, 0}, {200, 0, 0}, {40, 0, 0}});
    Ref<Texture> resized = UtilPMGUI::ResizeTexture(texture, 3, 1);
    // Pixel 1 of 3 lies at 1 × 4/3 = 1.33 in the source, a third of the way from 100 to 200, which
    // gives 133.
    EXPECT_EQ(resized->Pixel(1, 0).r, 133);
    // Pixel 7 of 8 lies at 3.5, beyond the last source pixel, so its 40 is kept and not blended
    // with anything.
    EXPECT_EQ(UtilPMGUI::ResizeTexture(texture, 8, 2)->Pixel(7, 1).r, 40);
    // Ten pixels make one unit.
    EXPECT_EQ(UtilPMGUI::PrepareMesh(100, 50)->Bounds().size, Vector3(10, 5, 0));
}

} // namespace
} // namespace PM
