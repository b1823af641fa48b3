#pragma once

#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "tools/debug/window/Form.h"

namespace Lotmark::Performance {

// The part of the rendering panel that shows and sets the camera and the size of the picture.
class CameraDebugPanel final : public engine::Component {
    DESCRIBED(CameraDebugPanel)

public:
    std::vector<engine::Vector2> resolutions43; // pixels
    std::vector<engine::Vector2> resolutions169;
    std::string shader1; // the material's own
    std::string shader2;

    static engine::Handle<engine::Camera> GameplayCamera(); // none outside of the driving

    void Init(const Form& form);
    void SetCameraDistance(float metres); // the distances of single layers end with that
    void ToggleShader(engine::Material& atlas);

private:
    void AddFacts(const Form& form) const;
    void AddSwitches(const Form& form);
    void AddResolutions(const Form& form) const;

    engine::Handle<engine::Camera> camera;
    bool altShader = false;
};

} // namespace Lotmark::Performance
