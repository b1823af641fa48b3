#include "pluginmanager/services/AndroidSharingProvider.h"

namespace PM {

using namespace engine;

DESCRIBE(AndroidSharingProvider) {
    c.Base<Component>();
}

void AndroidSharingProvider::Initialize(Handle<SceneObject> parent) {
    Object().SetParent(parent, false);
}

void AndroidSharingProvider::OpenSharePanel(const Texts&, const std::string&) {}

void AndroidSharingProvider::OpenSharePanel(const std::string&, Handle<Texture>, const std::string&) {}

} // namespace PM
