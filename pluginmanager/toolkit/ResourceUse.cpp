#include "pluginmanager/toolkit/ResourceUse.h"

#include "pluginmanager/toolkit/PMNewResourceManager.h"

namespace PM {

using namespace engine;

void ResourceUse::Load(std::string newTag, Answer newAnswer, bool waitsItsTurn) {
    Release();
    tag = std::move(newTag);
    answer = std::move(newAnswer);
    loaded = PMNewResourceManager::ResourceLoadedEvent.Add(
        [this](const PMNewResourceManager::Resource& object, const std::string& of) {
            if (of == tag) Finish(As<Texture>(object));
        });
    failed = PMNewResourceManager::FailToLoadResourceEvent.Add([this](const std::string& of) {
        if (of == tag) Finish(nullptr);
    });
    PMNewResourceManager::LoadResource(std::string(tag), waitsItsTurn); // the answer may ask for another
}

void ResourceUse::Finish(const Ref<Texture>& found) {
    loaded.End();
    failed.End();
    picture = found;
    if (!picture) PMNewResourceManager::ReleaseResource(std::exchange(tag, "")); // it may be no picture
    std::exchange(answer, nullptr)(found);
}

void ResourceUse::Release() {
    loaded.End();
    failed.End();
    answer = nullptr;
    picture = nullptr;
    if (!tag.empty()) PMNewResourceManager::ReleaseResource(std::exchange(tag, ""));
}

} // namespace PM
