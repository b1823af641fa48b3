#pragma once

#include "engine/render/Texture.h"
#include "pluginmanager/common/AbstractManager.h"

#include <map>
#include <set>

namespace PM {

// In which of the two tables a picture stands.
enum class PMResourceType : std::int32_t { Bubbles = 0, Resources = 1 };

// Pictures by tag for this run of the game only: nothing is kept on the disk, tried again or given back.
// PMNewResourceManager does all that.
class PMResourcesManager : public AbstractManager {
    DESCRIBED(PMResourcesManager)

public:
    using Picture = engine::Ref<engine::Texture>;
    using ResourceLoaded = engine::Event<PMResourceType, const std::string&>; // with the tag

    inline static ResourceLoaded PMResourcesLoadedEvent;
    inline static ResourceLoaded FailToLoadUrlPMResourceEvent;
    inline static ResourceLoaded FailToLoadPMResourceEvent;

    static engine::Handle<PMResourcesManager> Instance() { return Shared<PMResourcesManager>(); }

    static Picture GetResource(const std::string& tag) { return GetResource(usual, tag); }
    static Picture GetResource(PMResourceType type, const std::string& tag); // none when it isn't there
    static bool HaveResource(const std::string& tag) { return HaveResource(usual, tag); }
    static bool HaveResource(PMResourceType type, const std::string& tag);

    // Who still shows one of them keeps it.
    static void ClearResource(const std::string& tag) { ClearResource(usual, tag); }
    static void ClearResource(PMResourceType type, const std::string& tag);
    static void ClearResources(PMResourceType type);
    static void ClearResources();

    // The answer is an event, inside the call when the picture is there already.
    static void TryLoadResourceFromUrl(const std::string& tag, const std::string& url) {
        TryLoadResourceFromUrl(usual, tag, url);
    }
    static void TryLoadResourceFromUrl(PMResourceType type, const std::string& tag, const std::string& url);
    static void TryLoadResourceFromPath(const std::string& tag, const std::string& path) {
        TryLoadResourceFromPath(usual, tag, path);
    }
    static void TryLoadResourceFromPath(PMResourceType type, const std::string& tag, const std::string& path);

private:
    using Key = std::pair<PMResourceType, std::string>;
    static constexpr PMResourceType usual = PMResourceType::Resources;

    engine::Routine Download(Key key, std::string url);

    std::map<Key, Picture> pictures;
    std::set<Key> downloading;
};

} // namespace PM
