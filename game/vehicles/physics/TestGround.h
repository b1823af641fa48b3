#pragma once

#include "engine/scene/Template.h"
#include "game/vehicles/physics/PhysicsMaterialData.h"

namespace Kordyn {

// Puts the default car where its object stands, and gives it a body to look at and the grounds of the scene.
//
//     engine::Handle<engine::SceneObject> car = engine::scenes.Find<Kordyn::TestGround>()->Car();
class TestGround : public engine::Component {
    DESCRIBED(TestGround)

public:
    engine::Ref<engine::Template> carModel; // with wheels named as those of the car models
    std::vector<PhysicsMaterialData> physicMaterials;

    // There once the scene is loaded, and gone with it.
    engine::Handle<engine::SceneObject> Car() const { return car; }

    void OnCreated() override;

private:
    void Dress();

    engine::Handle<engine::SceneObject> car;
};

} // namespace Kordyn
