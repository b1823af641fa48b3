/*
 * Creates a screen from its template, only in builds for testers that contain it.
 */
#include "pluginmanager/platform/TesterScreens.h"

#include "engine/base/Files.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "pluginmanager/common/Surroundings.h"

namespace PM {

using namespace engine;

void TesterScreens::Open(const std::string& name, Handle<SceneObject> parent) {
    std::string path = "PluginManager/" + name;
    bool isThere = Surroundings::isForTesters && folders.FindContent(path + ".template.xml");
    if (!isThere || scenes.FindObject(name)) return;
    // The object gets the name that FindObject looks for, which is what prevents a second one.
    resources.Load<Template>(path)->Create(parent)->SetName(name);
}

} // namespace PM
