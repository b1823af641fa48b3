#include "pluginmanager/spare/PMResourcesManager.h"

#include "engine/base/Background.h"
#include "engine/base/Log.h"
#include "engine/net/Web.h"
#include "engine/render/PictureFile.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/config/XmlLoader.h"

namespace PM {

using namespace engine;

DESCRIBE(PMResourcesManager) {
    c.Base<AbstractManager>();
}

PMResourcesManager::Picture PMResourcesManager::GetResource(PMResourceType type, const std::string& tag) {
    const std::map<Key, Picture>& pictures = Instance()->pictures;
    auto found = pictures.find({type, tag});
    return found == pictures.end() ? nullptr : found->second;
}

bool PMResourcesManager::HaveResource(PMResourceType type, const std::string& tag) {
    return Instance()->pictures.contains({type, tag});
}

void PMResourcesManager::ClearResource(PMResourceType type, const std::string& tag) {
    Instance()->pictures.erase({type, tag});
}

void PMResourcesManager::ClearResources(PMResourceType type) {
    std::erase_if(Instance()->pictures, [type](const auto& entry) { return entry.first.first == type; });
}

void PMResourcesManager::ClearResources() {
    Instance()->pictures.clear();
}

void PMResourcesManager::TryLoadResourceFromUrl(PMResourceType type, const std::string& tag,
                                                const std::string& url) {
    if (HaveResource(type, tag)) return PMResourcesLoadedEvent.Raise(type, tag);
    Handle<PMResourcesManager> self = Instance();
    bool isFirst = self->downloading.insert({type, tag}).second;
    if (isFirst) self->Start(self->Download({type, tag}, url));
}

Routine PMResourcesManager::Download(Key key, std::string url) {
    PMLogger::Info([&] { return "DOwnload icon=" + XmlLoader::DeleteUrlParameters(url); });
    Answer<HttpAnswer> download = Web::Get(url);
    HttpAnswer answer = co_await download;
    Ref<Texture> picture;
    if (answer.Ok()) {
        Answer<Ref<Texture>> decoding =
            InBackground([file = std::move(answer.body)] { return ReadPictureNow(file); });
        picture = co_await decoding;
    }
    downloading.erase(key);
    if (picture) {
        pictures[key] = picture;
        PMResourcesLoadedEvent.Raise(key.first, key.second);
    } else {
        LogWarning("WARNING PMResourcesManager : problem with connections");
        FailToLoadUrlPMResourceEvent.Raise(key.first, key.second);
    }
}

void PMResourcesManager::TryLoadResourceFromPath(PMResourceType type, const std::string& tag,
                                                 const std::string& path) {
    if (!HaveResource(type, tag)) {
        Ref<Texture> picture = resources.Load<Texture>(path);
        if (!picture) return FailToLoadPMResourceEvent.Raise(type, tag);
        Instance()->pictures[{type, tag}] = picture;
    }
    PMResourcesLoadedEvent.Raise(type, tag);
}

} // namespace PM
