#pragma once

#include "engine/render/Texture.h"
#include "engine/scene/Component.h"
#include "pluginmanager/common/Types.h"

namespace PM {

// Opens the panel in which the player shares a text or a picture.
class AndroidSharingProvider : public engine::Component {
    DESCRIBED(AndroidSharingProvider)

public:
    engine::Event<> FalseBackFromBackgroundEvent;

    void Initialize(engine::Handle<engine::SceneObject> parent);

    void OpenSharePanel(const Texts& items, const std::string& mailTitle = "");
    void OpenSharePanel(const std::string& message, engine::Handle<engine::Texture> picture,
                        const std::string& mailTitle);
};

} // namespace PM
