/*
 * Finds or makes the one component of a class that the program shares. One that is already in the
 * scenes wins; otherwise a new one is made on a child of the lasting object.
 */
#include "pluginmanager/common/AbstractManager.h"

#include "engine/scene/Scene.h"
#include "pluginmanager/common/PMLogger.h"

namespace PM {

using namespace engine;

DESCRIBE(AbstractManager) {
    c.Base<Component>();
}

Handle<Component> AbstractManager::Shared(const Class& type) {
    std::vector<Component*> found = scenes.FindAll(type, true);
    if (!found.empty()) return found.front();
    static Handle<SceneObject> home;
    // Static, so that all managers made here share one parent.
    if (!home) {
        home = scenes.Active()->Create("AbstractGO");
        home->KeepForGood();
    }
    PMLogger::Info([&] { return std::string(type.ShortName()) + " Initialize"; });
    return home->CreateChild(std::string(type.ShortName()))->Add(type);
}

} // namespace PM
