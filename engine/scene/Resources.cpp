#include "engine/scene/Resources.h"

namespace engine {

Resources& resources = *new Resources;

DESCRIBE(Resource) {
    c.Name("Resource");
}
DESCRIBE(TextResource) {
    c.Name("TextResource").Base<Resource>();
}
DESCRIBE(BytesResource) {
    c.Name("BytesResource").Base<Resource>();
}

Ref<Resource> Resources::Load(std::string_view, const Class&) {
    return nullptr;
}

void Resources::LoadLater(std::string_view path, const Class& type,
                          std::function<void(Ref<Resource>)> loaded) {
    Post([=, this, path = std::string(path), &type] { loaded(Load(path, type)); });
}

std::vector<std::string> Resources::Names(std::string_view) const {
    return {};
}

void Resources::Add(std::string, Ref<Resource>) {}

Answer<> Resources::FreeUnused() {
    return Answer<>::Given();
}

} // namespace engine
