#pragma once

#include "engine/scene/SceneObject.h"

namespace Lotmark {

// Makes an object from a template for the sake of one of its components.
class TemplateLoader {
public:
    // None, an error in the log and nothing left behind when the template or the component is missing.
    template <class T>
    static engine::Handle<T> LoadObject(std::string_view templatePath,
                                        engine::Handle<engine::SceneObject> parent = nullptr) {
        return engine::As<T>(LoadObject(engine::ClassOf<T>(), templatePath, parent));
    }

private:
    static engine::Handle<engine::Component> LoadObject(const engine::Class& type,
                                                        std::string_view templatePath,
                                                        engine::Handle<engine::SceneObject> parent);
};

namespace TemplatePath {

// "UI/Resources/Messages/Label.template" gives "Messages/Label"; empty when nothing stands before the folder.
std::string ExtractResourcePath(std::string_view path);

} // namespace TemplatePath

} // namespace Lotmark
