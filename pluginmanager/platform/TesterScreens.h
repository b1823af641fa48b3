#pragma once

#include "engine/scene/SceneObject.h"

namespace PM {

// The screens for testers, each a template of this name in content/PluginManager. Players never get one.
class TesterScreens {
public:
    static void Open(const std::string& name,
                     engine::Handle<engine::SceneObject> parent); // unless it is there
};

} // namespace PM
