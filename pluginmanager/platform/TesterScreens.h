#pragma once

#include "engine/scene/SceneObject.h"

namespace PM {

// The screens for testers, each a template of this name in content/PluginManager. Players never get one.
class TesterScreens {
public:
    // Does nothing if it is there.
    static void Open(const std::string& name, engine::Handle<engine::SceneObject> parent);
};

} // namespace PM
