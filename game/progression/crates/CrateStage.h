#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Animator;
class Camera;
class Material;
class Texture;
} // namespace engine

namespace Lotmark {

// A place out of the town's sight, with a light and a camera of its own, on which a crate opens.
class CrateStage final : public engine::Component {
    DESCRIBED(CrateStage)

public:
    engine::Handle<engine::Camera> camera;
    engine::Handle<engine::SceneObject> chestParent;
    engine::Ref<engine::Material> material; // in place of the town's, which follows night and weather
    int pictureSize = 768;                  // pixels

    engine::Ref<engine::Texture> Picture() const;
    void Open(const std::string& crateTemplate); // once
    void SkipToOpen();

    void OnCreated() override;

private:
    engine::Handle<engine::Animator> crateAnimation;
};

} // namespace Lotmark
