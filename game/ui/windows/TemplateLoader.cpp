/*
 * Creates an object from a template and hands back one component of it, or logs why it could not.
 * It also cuts the path that resources are loaded by out of a longer file path.
 */
#include "game/ui/windows/TemplateLoader.h"

#include "engine/scene/Template.h"
#include "framework/core/logging/Log.h"

namespace Lotmark {

using namespace engine;

namespace {

Handle<Component> FailToLoad(const std::string& reason) {
    Nembrio::Log::Error("[TemplateLoader] " + reason);
    return nullptr;
}

} // namespace

Handle<Component> TemplateLoader::LoadObject(const Class& type, std::string_view templatePath,
                                             Handle<SceneObject> parent) {
    if (templatePath.empty()) return FailToLoad("template path is empty");
    Ref<Template> loaded = resources.Load<Template>(templatePath);
    if (!loaded) return FailToLoad("couldn't load template from " + std::string(templatePath));
    Handle<SceneObject> instance = loaded->Create(parent);
    if (!instance) return FailToLoad("instanced object is null");
    if (Component* found = instance->Get(type)) return found;
    // The object already exists at this point, so it has to go before the failure is reported.
    instance->DestroyNow();
    return FailToLoad("object does't have MessageLabel component");
}

std::string TemplatePath::ExtractResourcePath(std::string_view path) {
    constexpr std::string_view folder = "Resources/";
    constexpr std::string_view ending = ".template";
    std::vector<std::string_view> pieces;
    while (!path.empty()) {
        // Cuts at the nearer marker, or at the end when neither is left.
        // "UI/Resources/Messages/Label.template" is cut at 3, which gives "UI/", and the rest at
        // 14, which gives "Messages/Label".
        std::size_t cut = std::min({path.find(folder), path.find(ending), path.size()});
        if (cut > 0) pieces.push_back(path.substr(0, cut));
        path.remove_prefix(cut);
        if (!path.empty()) path.remove_prefix(path.starts_with(folder) ? folder.size() : ending.size());
    }
    // "Resources/Label.template" stores nothing for its cut at 0, so it leaves one piece and the
    // result is empty.
    return pieces.size() > 1 ? std::string(pieces.back()) : "";
}

} // namespace Lotmark
